const expo = require("jest-expo/jest-preset");

const shared = {
  testEnvironment: "<rootDir>/scripts/jest/environment.js",
  // Several libraries ship modern modules only. Naming them one by one would break with each new one.
  transformIgnorePatterns: [],
  testPathIgnorePatterns: ["/node_modules/", "/dist/", "/.local/"],
  modulePathIgnorePatterns: ["<rootDir>/dist/", "<rootDir>/.local/"],
};
const [babel, options] = expo.transform["\\.[jt]sx?$"];
// Jest loads plain modules only, so what the app loads on first use is required there and then.
const plugins = ["dynamic-import-node"];
const compile = [babel, { ...options, plugins }];
// The app's own modules pass through the React Compiler, as in the app that ships.
const ownModules = "^(?!.*/node_modules/).*\\.[jt]sx?$";
const caller = { ...options.caller, supportsReactCompiler: true };
const compileOwn = [babel, { ...options, plugins, caller }];

/** @type {import("jest").Config} */
module.exports = {
  // On an empty cache the first test that renders a screen compiles some 1,800 modules.
  testTimeout: 60_000,
  projects: [
    {
      ...shared,
      displayName: "rules",
      // Plain modules: they start in a moment because nothing of React Native is loaded.
      testMatch: ["**/*.test.ts"],
      moduleNameMapper: { "^@/(.*)$": "<rootDir>/src/$1" },
      transform: { [ownModules]: compileOwn, "\\.([cm]?[jt]s|[jt]sx)$": compile },
    },
    {
      ...shared,
      displayName: "screens",
      preset: "jest-expo",
      testMatch: ["**/*.test.tsx"],
      resolver: "react-native-reanimated/jest/resolver",
      setupFiles: ["<rootDir>/scripts/jest/setup.js"],
      setupFilesAfterEnv: ["<rootDir>/scripts/jest/after-env.js"],
      transform: {
        [ownModules]: compileOwn,
        ...expo.transform,
        "\\.[jt]sx?$": compile,
        "\\.mjs$": compile,
      },
    },
  ],
};
