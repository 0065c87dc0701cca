const { getDefaultConfig } = require("expo/metro-config");

const config = getDefaultConfig(__dirname);

// Metro's cache knows nothing of these values, which are written into the bundle:
// without this line an export with another server address would silently keep the old one.
const { EXPO_PUBLIC_API_URL, EXPO_PUBLIC_CHINA_API_HOST, APP_ROUTES } = process.env;
config.cacheVersion = [EXPO_PUBLIC_API_URL, EXPO_PUBLIC_CHINA_API_HOST, APP_ROUTES].join("|");
config.resolver.assetExts.push("wasm");

module.exports = config;
