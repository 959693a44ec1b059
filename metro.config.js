const { getDefaultConfig } = require('expo/metro-config');
const { watchIcons, writeIcons } = require('./scripts/icons');

writeIcons();
if (process.argv.includes('start')) watchIcons();

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push('wasm');
module.exports = config;
