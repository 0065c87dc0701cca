const { getDefaultConfig } = require("expo/metro-config");
const { buildReaderPage } = require("./scripts/build-reader-page");

buildReaderPage();

const config = getDefaultConfig(__dirname);

// Metro's cache knows nothing of these values, which are written into the bundle:
// without these lines an export with another server address would silently keep the old one.
const written = Object.entries(process.env).filter(([name]) => name.startsWith("EXPO_PUBLIC_"));
config.cacheVersion = JSON.stringify(written.sort());
config.resolver.assetExts.push("wasm");

// The app words its errors itself. The record checker would bring its own messages in sixty languages.
config.resolver.resolveRequest = (context, name, platform) =>
  /\/zod\//.test(context.originModulePath) && /\/locales\/index\./.test(name)
    ? { type: "empty" }
    : context.resolveRequest(context, name, platform);

// Modules run when something first uses them, not all of them before the first screen.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
});

module.exports = config;
