import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { AndroidConfig, type ConfigPlugin, withAndroidManifest, withDangerousMod } from 'expo/config-plugins';

const NAME = 'data_extraction_rules';

const places = ['root', 'file', 'database', 'sharedpref'];
const excluded = [...places, ...places.map((place) => `device_${place}`), 'external']
  .map((place) => `    <exclude domain="${place}" path="."/>\n`)
  .join('');

const rules = `<?xml version="1.0" encoding="utf-8"?>
<data-extraction-rules>
  <cloud-backup>
${excluded}  </cloud-backup>
  <device-transfer>
${excluded}  </device-transfer>
</data-extraction-rules>
`;

/**
 * Keeps the app's data out of what Android copies to a new phone. From Android 12 on, `allowBackup: false` ends only the
 * copies in the cloud.
 */
const withoutBackup: ConfigPlugin = (config) => {
  const named = withAndroidManifest(config, (manifest) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(manifest.modResults);
    application.$['android:dataExtractionRules'] = `@xml/${NAME}`;
    return manifest;
  });
  return withDangerousMod(named, [
    'android',
    (project) => {
      const folder = join(project.modRequest.platformProjectRoot, 'app/src/main/res/xml');
      mkdirSync(folder, { recursive: true });
      writeFileSync(join(folder, `${NAME}.xml`), rules);
      return project;
    },
  ]);
};

export default withoutBackup;
