const { execFileSync } = require('node:child_process');
const { join } = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');
const { watchIcons, writeIcons } = require('./scripts/icons');

writeIcons();
execFileSync(process.execPath, [join(__dirname, 'scripts', 'chartLibrary.mjs')]);
// An installed app tells these itself; a browser has them from the build.
const { version, android } = require('./app.config');
Object.assign(process.env, { EXPO_PUBLIC_VERSION: version, EXPO_PUBLIC_BUNDLE_ID: android.package });
if (process.argv.includes('start')) watchIcons();

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push('wasm');
// Animations in browsers bring along two kinds of moving lists. Nobody uses them, and they are large.
const isUnused = (name, platform) => platform === 'web' && /\/Animated(Flat|Section)List$/.test(name);
config.resolver.resolveRequest = (context, name, platform) =>
  isUnused(name, platform) ? { type: 'empty' } : context.resolveRequest(context, name, platform);
// The settings of a build stand in its scripts: those of another build must not come out of the cache.
const isSetting = ([name]) => name.startsWith('EXPO_PUBLIC_');
config.cacheVersion = JSON.stringify(Object.entries(process.env).filter(isSetting).sort());
module.exports = config;
