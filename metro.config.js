const { createHash } = require('node:crypto');
const { readFileSync } = require('node:fs');
const { join } = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');
const { withUniwindConfig } = require('uniwind/metro');

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push('wasm'); // the browser's SQLite is a wasm file

// The app's configuration and the place of its routes are written into the code, but the cache of built files, which
// all checkouts share, doesn't know of them.
const appConfig = readFileSync(join(__dirname, 'app.config.ts'));
config.cacheVersion = createHash('sha256').update(appConfig).update(__dirname).digest('hex');

// A file's code runs when it is first used, so the start doesn't wait for screens that nobody has opened.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
});

module.exports = withUniwindConfig(config, {
  cssEntryFile: './src/global.css',
  dtsFile: './src/uniwind-types.d.ts',
});
