const { hasAssistant } = require("./scripts/assistant-switch");

/** Builds without the assistant never listen, and stores refuse an app that could without saying what for. */
const unused = hasAssistant ? [] : ["react-native-audio-api"];

module.exports = {
  dependencies: Object.fromEntries(unused.map((name) => [name, { platforms: { android: null, ios: null } }])),
};
