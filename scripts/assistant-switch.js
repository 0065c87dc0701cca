// @ts-check
const { createRequire } = require("node:module");
const path = require("node:path");

/** @type {typeof import("@expo/env")} */
const { getOriginalEnvValue, parseProjectEnv } = createRequire(require.resolve("expo/package.json"))(
  "@expo/env",
);

const name = "EXPO_PUBLIC_ZAV_ENABLED";

/** @param {string} mode */
const isInFiles = (mode) =>
  parseProjectEnv(path.dirname(__dirname), { mode, silent: true }).env[name] === "1";

const given = getOriginalEnvValue(name);

/**
 * Whether the assistant shows in any bundle that the native projects may get: they are made once, and each bundle reads
 * the .env files for development or those for release.
 */
exports.hasAssistant = given === undefined ? ["development", "production"].some(isInFiles) : given === "1";
