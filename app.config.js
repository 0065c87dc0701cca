// The address is written into the bundle: without it the app would start and fail at its first request.
if (process.argv.some((argument) => /^export(:embed)?$/.test(argument)) && !process.env.EXPO_PUBLIC_API_URL) {
  console.error("EXPO_PUBLIC_API_URL is missing: set it to the address of the server, then bundle again.");
  process.exit(1);
}

const shareTypes = ["text/*", "video/*", "audio/*", "application/epub+zip", "application/pdf"];

/** @type {import("expo/config").ExpoConfig} */
module.exports = {
  name: "Brimvex",
  slug: "brimvex",
  scheme: "brimvex",
  version: "1.0.0",
  orientation: "default",
  userInterfaceStyle: "automatic",
  icon: "./assets/icon.png",
  ios: { supportsTablet: true, bundleIdentifier: "app.brimvex.mobile" },
  android: {
    package: "app.brimvex.mobile",
    // Development tools ask for it, to draw over other apps. A released app must not.
    blockedPermissions: ["android.permission.SYSTEM_ALERT_WINDOW"],
    adaptiveIcon: { foregroundImage: "./assets/icon-foreground.png", backgroundColor: "#f6f4ee" },
  },
  web: { output: "single", bundler: "metro", favicon: "./assets/favicon.png" },
  experiments: { typedRoutes: true, reactCompiler: true },
  plugins: [
    // Test-only pages are a second export with routes of their own, so the app's bundle stays free of them.
    ["expo-router", { root: process.env.APP_ROUTES ?? "./src/routes", sitemap: false }],
    "expo-localization",
    // Each asks the learner only for what the app does: no camera, no microphone, no face.
    ["expo-secure-store", { faceIDPermission: false }],
    [
      "expo-image-picker",
      {
        photosPermission:
          "$(PRODUCT_NAME) shows the pictures that you choose as covers and as your profile picture.",
        cameraPermission: false,
        microphonePermission: false,
      },
    ],
    "expo-font",
    "expo-web-browser",
    "expo-sqlite",
    [
      "expo-splash-screen",
      {
        image: "./assets/splash.png",
        imageWidth: 160,
        backgroundColor: "#ffffff",
        dark: { image: "./assets/splash-dark.png", backgroundColor: "#191a23" },
      },
    ],
    ["expo-video", { supportsBackgroundPlayback: true, supportsPictureInPicture: true }],
    ["expo-audio", { microphonePermission: false, recordAudioAndroid: false }],
    "expo-notifications",
    [
      "expo-sharing",
      {
        ios: {
          enabled: true,
          activationRule: { supportsText: true, supportsWebUrlWithMaxCount: 1, supportsFileWithMaxCount: 1 },
        },
        // Some apps share a single file as "several".
        android: { enabled: true, singleShareMimeTypes: shareTypes, multipleShareMimeTypes: shareTypes },
      },
    ],
  ],
};
