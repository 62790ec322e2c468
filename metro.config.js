const { createHash } = require('node:crypto');
const { readFileSync } = require('node:fs');
const { join } = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');
const { withUniwindConfig } = require('uniwind/metro');

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push('wasm'); // the browser's SQLite is a wasm file

// The app's configuration, its public settings and the place of its routes are written into the code, but the cache of
// built files, which all checkouts share, doesn't know of them.
const appConfig = readFileSync(join(__dirname, 'app.config.ts'));
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion = createHash('sha256')
  .update(appConfig)
  .update(JSON.stringify(settings.sort()))
  .update(__dirname)
  .digest('hex');

config.transformer.getTransformOptions = async (_, { dev, platform }) => {
  // An installed app has no service beside it, and Android lets it speak https only. `expo export` installs nothing.
  const isRelease = platform === 'android' && !dev && !process.argv.includes('export');
  if (isRelease && !process.env.EXPO_PUBLIC_SERVICE_HOST?.startsWith('https://')) {
    throw new Error('A release needs the address of its service: set EXPO_PUBLIC_SERVICE_HOST to https://…');
  }
  // A file's code runs when it is first used, so the start doesn't wait for screens that nobody has opened.
  return { transform: { experimentalImportSupport: true, inlineRequires: true } };
};

module.exports = withUniwindConfig(config, {
  cssEntryFile: './src/global.css',
  dtsFile: './src/uniwind-types.d.ts',
});
