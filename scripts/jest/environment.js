const { randomUUID } = require("node:crypto");
const { runInContext } = require("node:vm");
// Jest's own would touch, once a test is over, what Expo loads on first use only.
const TestEnvironment = require("jest-expo/src/preset/nativeEnvironment");
const { takeWhatPhonesLack } = require("../phone-engine");

/**
 * Tests speak to the real local server. Inside Jest's sandbox the server halves of the libraries break,
 * so it is loaded out here, in the same process, and handed in as the global `startServer`.
 * A file that begins with `@jest-environment-options { "localServer": true }` finds one running, as `localServer`.
 */
module.exports = class extends TestEnvironment {
  timers = new Set();

  constructor(config, context) {
    super(config, context);
    this.needsServer = config.projectConfig.testEnvironmentOptions.localServer;
    runInContext(takeWhatPhonesLack, this.context);
    for (const start of ["setTimeout", "setInterval"])
      this.global[start] = (...values) => {
        const timer = globalThis[start](...values);
        this.timers.add(timer);
        return timer;
      };
    this.global.startServer = (options) =>
      require("tsx/cjs/api").require("../../local-server/app.ts", __filename).startServer(options);
    // A browser's document model, for what has to agree with browsers.
    this.global.parseDocument = (xhtml) =>
      new (require("jsdom").JSDOM)(xhtml, { contentType: "application/xhtml+xml" }).window.document;
    // The React Native preset replaces these by stubs that answer nothing; setup.js puts them back.
    this.global.nodeServices = {
      fetch,
      Headers,
      Request,
      Response,
      FormData,
      AbortController,
      AbortSignal,
      randomUUID,
    };
  }

  async setup() {
    await super.setup();
    if (!this.needsServer) return;
    this.global.localServer = await this.global.startServer({ port: 0 });
    // The app reads its server's address when it is loaded.
    this.global.process.env.EXPO_PUBLIC_API_URL = this.global.localServer.baseURL;
  }

  /** As a page that closes does. What the libraries still mean to tidy up would keep the test run waiting. */
  async teardown() {
    for (const timer of this.timers) clearTimeout(timer);
    await this.global.localServer?.close();
    await super.teardown();
  }
};
