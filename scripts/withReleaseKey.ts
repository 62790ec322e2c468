import { CodeGenerator, type ConfigPlugin, withAppBuildGradle } from 'expo/config-plugins';

const signing = `android {
    signingConfigs {
        release {
            def keystore = System.getenv('WRENFOLD_KEYSTORE')
            storeFile = keystore ? rootDir.parentFile.toPath().resolve(keystore).toFile() : null
            storePassword = System.getenv('WRENFOLD_KEYSTORE_PASSWORD')
            keyAlias = System.getenv('WRENFOLD_KEY_ALIAS')
            keyPassword = System.getenv('WRENFOLD_KEYSTORE_PASSWORD')
        }
    }
    buildTypes.release.signingConfig = signingConfigs.release
}`;

/**
 * Signs releases with the key that the environment names. The generated project would take its own one, which everybody
 * has: whoever likes could build an update that reads what people have stored.
 */
const withReleaseKey: ConfigPlugin = (config) =>
  withAppBuildGradle(config, (file) => {
    file.modResults.contents = CodeGenerator.mergeContents({
      src: file.modResults.contents,
      tag: 'release-key',
      anchor: /^dependencies \{/,
      offset: 0,
      comment: '//',
      newSrc: signing,
    }).contents;
    return file;
  });

export default withReleaseKey;
