const { getDefaultConfig } = require("expo/metro-config");

const config = getDefaultConfig(__dirname);

// Metro's cache knows nothing of these values, which are written into the bundle:
// without these lines an export with another server address would silently keep the old one.
const written = Object.entries(process.env).filter(([name]) => /^(EXPO_PUBLIC_.*|APP_ROUTES)$/.test(name));
config.cacheVersion = JSON.stringify(written.sort());
config.resolver.assetExts.push("wasm");

module.exports = config;
