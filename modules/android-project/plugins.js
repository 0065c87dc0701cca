// @ts-check
const { AndroidConfig, CodeGenerator, withMainActivity } = require("expo/config-plugins");

const names = ["android.content.Intent"];

const additions = [
  {
    // Android wakes an app that it had ended with the intent that first opened it: an old share would come back.
    tag: "plain-start",
    anchor: /super\.onCreate\(/,
    newSrc: `    if (savedInstanceState != null || (intent.flags and Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0) {
      intent = Intent(Intent.ACTION_MAIN)
    }`,
  },
];

/** @type {import("expo/config-plugins").ConfigPlugin} */
exports.withOwnActivity = (config) =>
  withMainActivity(config, (change) => {
    const activity = change.modResults;
    activity.contents = AndroidConfig.CodeMod.addImports(activity.contents, names, false);
    for (const addition of additions) {
      const where = { src: activity.contents, offset: 0, comment: "//" };
      activity.contents = CodeGenerator.mergeContents({ ...addition, ...where }).contents;
    }
    return change;
  });
