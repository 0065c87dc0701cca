const { createRequire } = require("node:module");

// The native projects are made with what Expo finds in .env files, but these libraries are listed without it.
const { parseProjectEnv } = createRequire(require.resolve("expo/package.json"))("@expo/env");
const settings = { ...parseProjectEnv(__dirname, { mode: "development", silent: true }).env, ...process.env };

/** Builds without the assistant never listen, and stores refuse an app that could without saying what for. */
const unused = settings.EXPO_PUBLIC_ZAV_ENABLED === "1" ? [] : ["react-native-audio-api"];

module.exports = {
  dependencies: Object.fromEntries(unused.map((name) => [name, { platforms: { android: null, ios: null } }])),
};
