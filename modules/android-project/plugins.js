// @ts-check
const { AndroidConfig, CodeGenerator, withAndroidStyles, withMainActivity } = require("expo/config-plugins");

const names = [
  "android.content.Intent",
  "android.content.res.Configuration",
  "androidx.core.view.WindowInsetsControllerCompat",
];

const additions = [
  {
    // Android wakes an app that it had ended with the intent that first opened it: an old share would come back.
    tag: "plain-start",
    anchor: /super\.onCreate\(/,
    newSrc: `    if (savedInstanceState != null || (intent.flags and Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0) {
      intent = Intent(Intent.ACTION_MAIN)
    }`,
  },
  {
    // On Android 12 and 13 the system hands the splash screen to whoever waits for its end, and an app that was left while
    // it started ends over that. Where nobody waits, the system clears it away itself.
    tag: "splash-screen-of-its-own",
    anchor: /super\.onCreate\(/,
    offset: 1,
    newSrc: `    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.S && Build.VERSION.SDK_INT <= Build.VERSION_CODES.TIRAMISU) {
      splashScreen.clearOnExitAnimationListener()
    }`,
  },
  {
    // React Native chooses the look of the strip below the app once, and a white one would stay under the dark app. The
    // resources know what is shown, while the new configuration may speak of the system's look. Before Android 10 the
    // strip's colour would stay, and light buttons vanish on it.
    tag: "strip-look",
    anchor: /override fun onCreate\(/,
    newSrc: `  override fun onConfigurationChanged(newConfig: Configuration) {
    super.onConfigurationChanged(newConfig)
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.Q) {
      val night = resources.configuration.uiMode and Configuration.UI_MODE_NIGHT_MASK
      WindowInsetsControllerCompat(window, window.decorView).isAppearanceLightNavigationBars =
        night != Configuration.UI_MODE_NIGHT_YES
    }
  }
`,
  },
];

/** @type {import("expo/config-plugins").ConfigPlugin} */
exports.withOwnActivity = (config) =>
  withMainActivity(config, (change) => {
    const activity = change.modResults;
    activity.contents = AndroidConfig.CodeMod.addImports(activity.contents, names, false);
    for (const addition of additions) {
      const where = { src: activity.contents, offset: 0, comment: "//" };
      activity.contents = CodeGenerator.mergeContents({ ...where, ...addition }).contents;
    }
    return change;
  });

/**
 * Since Android 15 texts break their lines by what the letters cover, but React Native measures how far they reach: the
 * last word of some would find no room.
 * @type {import("expo/config-plugins").ConfigPlugin}
 */
exports.withWholeTexts = (config) =>
  withAndroidStyles(config, (change) => {
    AndroidConfig.Styles.assignStylesValue(change.modResults, {
      add: true,
      parent: AndroidConfig.Styles.getAppThemeGroup(),
      name: "android:useBoundsForWidth",
      value: "false",
      targetApi: "35",
    });
    return change;
  });
