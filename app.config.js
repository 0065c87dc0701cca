// @ts-check
// The address is written into the bundle: without it the app would start and fail at its first request.
if (process.argv.some((argument) => /^export(:embed)?$/.test(argument)) && !process.env.EXPO_PUBLIC_API_URL) {
  console.error("EXPO_PUBLIC_API_URL is missing: set it to the address of the server, then bundle again.");
  process.exit(1);
}

const { readFileSync, writeFileSync } = require("node:fs");
const path = require("node:path");
const { withEntitlementsPlist, withFinalizedMod, withXcodeProject } = require("expo/config-plugins");
const { withOwnActivity, withWholeTexts } = require("./modules/android-project/plugins");
const { withWindowButtonsApart } = require("./modules/ios-project/plugins");
const { hasAssistant } = require("./scripts/assistant-switch");

/**
 * Phones know the interface languages by names of their own.
 * @typedef {Exclude<import("./src/model/app-language").LanguageCode, "zh"> | "zh-Hans"} PhoneLanguage
 */

/**
 * Why the app wants to see photos, in the language of the phone.
 * @type {Record<PhoneLanguage, string>}
 */
const photosPermissions = {
  en: "Brimvex shows the pictures that you choose as covers and as your profile picture.",
  "zh-Hans": "Brimvex 会把你选择的图片用作封面和头像。",
  ja: "選んだ写真を、表紙やプロフィール画像として表示します。",
  ko: "선택한 사진을 표지와 프로필 사진으로 보여 줍니다.",
  de: "Brimvex zeigt die Bilder, die du auswählst, als Titelbild und als Profilbild.",
  hi: "Brimvex आपकी चुनी हुई तस्वीरों को कवर और प्रोफ़ाइल फ़ोटो के रूप में दिखाता है।",
};

/**
 * Why it wants to add one, likewise: an iPhone offers that for each picture of a book in its original layout.
 * @type {Record<PhoneLanguage, string>}
 */
const savedPicturePermissions = {
  en: "Brimvex adds the pictures that you save from a book to your photos.",
  "zh-Hans": "Brimvex 会把你从书中保存的图片存入相册。",
  ja: "本の中で保存した画像を、写真に追加します。",
  ko: "책에서 저장한 그림을 사진 앱에 추가해요.",
  de: "Brimvex legt Bilder, die du aus einem Buch sicherst, in deinen Fotos ab.",
  hi: "Brimvex किताब से सहेजी गई तस्वीरें आपकी फ़ोटो में जोड़ता है।",
};

/**
 * The app has no use for the camera and never asks for it. But the library that opens the photos could, and Apple takes no
 * app that holds such code without a word about it.
 * @type {Record<PhoneLanguage, string>}
 */
const cameraPermissions = {
  en: "Brimvex takes no pictures. You choose them from your photos.",
  "zh-Hans": "Brimvex 不会拍照，图片由你从相册中选择。",
  ja: "Brimvex は撮影しません。画像は写真の中から選びます。",
  ko: "Brimvex는 사진을 찍지 않아요. 이미지는 사진 앱에서 직접 골라요.",
  de: "Brimvex nimmt keine Bilder auf. Du wählst sie aus deinen Fotos.",
  hi: "Brimvex तस्वीरें नहीं खींचता। आप उन्हें अपनी फ़ोटो में से चुनते हैं।",
};

/**
 * Why the app wants to hear the learner, likewise. Only builds with the assistant may listen: stores refuse an app that asks
 * for what it never uses.
 * @type {Record<PhoneLanguage, string>}
 */
const microphonePermissions = {
  en: "Brimvex listens while you dictate a question or talk with Zav.",
  "zh-Hans": "你口述问题或与 Zav 通话时，Brimvex 会使用麦克风。",
  ja: "質問を音声で入力するときや、Zav と話すときにマイクを使います。",
  ko: "질문을 말로 입력하거나 Zav와 통화할 때 마이크를 사용해요.",
  de: "Brimvex hört zu, während du eine Frage diktierst oder mit Zav sprichst.",
  hi: "जब आप बोलकर सवाल लिखते हैं या Zav से बात करते हैं, तब Brimvex सुनता है।",
};

const phoneLanguages = /** @type {PhoneLanguage[]} */ (Object.keys(photosPermissions));

/**
 * Reminders are made on the phone itself: the right to push, which the library asks for, is never used.
 * @type {import("expo/config-plugins").ConfigPlugin}
 */
const withoutPush = (config) =>
  withEntitlementsPlist(config, (change) => {
    delete change.modResults["aps-environment"];
    return change;
  });

/** The part of the app that takes shared files is a program of its own. */
const shareExtension = "expo-sharing-extension";

/**
 * An iPhone lists what takes shared files by the name of its part. The library calls it after itself.
 * @type {import("expo/config-plugins").ConfigPlugin}
 */
const withOwnNameInShares = (config) =>
  withFinalizedMod(config, [
    "ios",
    (change) => {
      const file = path.join(change.modRequest.platformProjectRoot, shareExtension, "Info.plist");
      const name = /(<key>CFBundleDisplayName<\/key>\s*<string>)[^<]*/;
      writeFileSync(file, readFileSync(file, "utf8").replace(name, `$1${config.name}`));
      return change;
    },
  ]);

/**
 * Apple wants a word from each program that reads settings and the dates of files, as this one does.
 * @type {import("expo/config-plugins").ConfigPlugin}
 */
const withOwnPrivacyInShares = (config) =>
  withXcodeProject(config, (change) => {
    const project = change.modResults;
    const file = project.addFile(
      "../../modules/share-extension/PrivacyInfo.xcprivacy",
      project.findPBXGroupKey({ name: shareExtension }),
      { lastKnownFileType: "text.xml" },
    );
    // It is there already when the project is only renewed.
    if (!file) return change;
    file.uuid = project.generateUuid();
    project.addToPbxBuildFileSection(file);
    const { buildPhases } = project.pbxNativeTargetSection()[project.findTargetKey(shareExtension)];
    const resources = project.hash.project.objects.PBXResourcesBuildPhase;
    /** @param {{ value: string }} phase */
    const holdsResources = ({ value }) => value in resources;
    resources[buildPhases.find(holdsResources).value].files.push({
      value: file.uuid,
      comment: `${file.basename} in Resources`,
    });
    return change;
  });

const voices = [
  "react-native-audio-api",
  {
    // The app neither listens nor speaks while it is out of sight.
    iosBackgroundMode: false,
    androidForegroundService: false,
    androidPermissions: [],
    // Only raw sound is played: without decoders the build need not fetch them.
    disableFFmpeg: true,
    disableStaticExternalLibs: true,
  },
];

/** For numbers on the app's icon, which it never paints: each phone maker has words of their own. */
const badgePermissions = [
  "com.sec.android.provider.badge.permission.READ",
  "com.sec.android.provider.badge.permission.WRITE",
  "com.htc.launcher.permission.READ_SETTINGS",
  "com.htc.launcher.permission.UPDATE_SHORTCUT",
  "com.sonyericsson.home.permission.BROADCAST_BADGE",
  "com.sonymobile.home.permission.PROVIDER_INSERT_BADGE",
  "com.anddoes.launcher.permission.UPDATE_COUNT",
  "com.majeur.launcher.permission.UPDATE_BADGE",
  "com.huawei.android.launcher.permission.CHANGE_BADGE",
  "com.huawei.android.launcher.permission.READ_SETTINGS",
  "com.huawei.android.launcher.permission.WRITE_SETTINGS",
  "android.permission.READ_APP_BADGE",
  "com.oppo.launcher.permission.READ_SETTINGS",
  "com.oppo.launcher.permission.WRITE_SETTINGS",
  "me.everything.badger.permission.BADGE_COUNT_READ",
  "me.everything.badger.permission.BADGE_COUNT_WRITE",
];

const shareTypes = [
  "text/*",
  "video/*",
  "audio/*",
  "application/pdf",
  "application/epub+zip",
  "application/x-kobo-epub+zip",
  "application/x-mobipocket-ebook",
  "application/vnd.amazon.ebook",
  "application/vnd.amazon.mobi8-ebook",
  "application/x-mobi8-ebook",
  "application/x-fictionbook+xml",
  "application/x-fictionbook+zip",
  // What Android says of files that it does not know, FB2 among them.
  "application/octet-stream",
];

/** @type {import("expo/config").ExpoConfig} */
module.exports = {
  name: "Brimvex",
  slug: "brimvex",
  scheme: "brimvex",
  version: "1.0.0",
  orientation: "default",
  userInterfaceStyle: "automatic",
  icon: "./assets/icon.png",
  ios: {
    supportsTablet: true,
    bundleIdentifier: "app.brimvex.mobile",
    // Encrypted connections and checksums, nothing that a country would want to know of.
    config: { usesNonExemptEncryption: false },
    infoPlist: { NSPhotoLibraryAddUsageDescription: savedPicturePermissions.en },
    // The libraries add what they read themselves. Only the one that takes shared files forgets its settings.
    privacyManifests: {
      NSPrivacyAccessedAPITypes: [
        {
          NSPrivacyAccessedAPIType: "NSPrivacyAccessedAPICategoryUserDefaults",
          NSPrivacyAccessedAPITypeReasons: ["1C8F.1"],
        },
      ],
    },
  },
  locales: Object.fromEntries(
    phoneLanguages.map((language) => [
      language,
      {
        ios: {
          NSPhotoLibraryUsageDescription: photosPermissions[language],
          NSPhotoLibraryAddUsageDescription: savedPicturePermissions[language],
          NSCameraUsageDescription: cameraPermissions[language],
          ...(hasAssistant && { NSMicrophoneUsageDescription: microphonePermissions[language] }),
        },
      },
    ]),
  ),
  android: {
    package: "app.brimvex.mobile",
    blockedPermissions: [
      "android.permission.CAMERA",
      ...badgePermissions,
      // Development tools ask for it, to draw over other apps. A released app must not.
      "android.permission.SYSTEM_ALERT_WINDOW",
      // Libraries ask for them, but what the system's pickers and shares hand over may be read without.
      "android.permission.READ_EXTERNAL_STORAGE",
      "android.permission.WRITE_EXTERNAL_STORAGE",
    ],
    adaptiveIcon: { foregroundImage: "./assets/icon-foreground.png", backgroundColor: "#f6f4ee" },
  },
  web: { output: "single", bundler: "metro", favicon: "./assets/favicon.png" },
  experiments: { typedRoutes: true, reactCompiler: true },
  plugins: [
    // Test-only pages are a second export with routes of their own, so the app's bundle stays free of them.
    // A screen that is opened without a network must have been loaded with the first.
    [
      "expo-router",
      { root: process.env.APP_ROUTES ?? "./src/routes", sitemap: false, asyncRoutes: { web: false } },
    ],
    // Without them iPhones show their own texts within the app in English: menus, pickers, the player's controls.
    ["expo-localization", { supportedLocales: { ios: phoneLanguages } }],
    // Each asks the learner only for what the app does.
    ["expo-secure-store", { faceIDPermission: false }],
    [
      "expo-image-picker",
      {
        photosPermission: photosPermissions.en,
        cameraPermission: cameraPermissions.en,
        // It sets or forbids the microphone for the whole app.
        microphonePermission: hasAssistant && microphonePermissions.en,
      },
    ],
    ...(hasAssistant ? [voices] : []),
    "expo-font",
    "expo-web-browser",
    "expo-sqlite",
    [
      "expo-build-properties",
      {
        ios: {
          // Some libraries would come built, without their word on privacy, and the store turns such an app away.
          usePrecompiledModules: false,
        },
        // Shortening the code would take away what libraries find by name.
        android: { enableMinifyInReleaseBuilds: false },
      },
    ],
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
    withoutPush,
    withOwnNameInShares,
    withOwnPrivacyInShares,
    withWindowButtonsApart,
    withOwnActivity,
    withWholeTexts,
    ["expo-notifications", { icon: "./assets/notification.png", color: "#ff722d" }],
    [
      "expo-sharing",
      {
        ios: {
          enabled: true,
          activationRule: {
            supportsText: true,
            supportsWebUrlWithMaxCount: 1,
            supportsFileWithMaxCount: 1,
            // The Photos app offers films by this word only.
            supportsMovieWithMaxCount: 1,
          },
        },
        // Some apps share a single file as "several".
        android: { enabled: true, singleShareMimeTypes: shareTypes, multipleShareMimeTypes: shareTypes },
      },
    ],
  ],
};
