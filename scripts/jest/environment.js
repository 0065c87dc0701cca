const { randomUUID } = require("node:crypto");
const { runInContext } = require("node:vm");
const { TestEnvironment } = require("jest-environment-node");
const { takeWhatPhonesLack } = require("../phone-engine");

/**
 * Tests speak to the real local server. Inside Jest's sandbox the server halves of the libraries break,
 * so it is loaded out here, in the same process, and handed in as the global `startServer`.
 */
module.exports = class extends TestEnvironment {
  timers = new Set();

  constructor(config, context) {
    super(config, context);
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

  /** As a page that closes does. What the libraries still mean to tidy up would keep the test run waiting. */
  async teardown() {
    for (const timer of this.timers) clearTimeout(timer);
    await super.teardown();
  }
};
