/*
 * Runs Expo's prebuild on a throwaway copy of the project and looks for our additions in the
 * native files that it writes. The folder is built first, then the tool runs in it, then the
 * generated texts are read, for iOS and then for Android. It is removed at the end, whether or not
 * an expectation fails.
 */
import { execFileSync } from "node:child_process";
import { cpSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from "node:fs";
import { tmpdir } from "node:os";
import path from "node:path";
import { android } from "./app.config";

// Our settings reach into what libraries write, and a new version of one may write it otherwise.
test("the native projects hold what we add to them", () => {
  const project = mkdtempSync(path.join(tmpdir(), "native-"));
  const read = (file: string) => readFileSync(path.join(project, file), "utf8");
  try {
    // These are copies because prebuild may rewrite package.json, while the larger folders are
    // merely linked.
    for (const name of ["app.config.js", "package.json"]) cpSync(name, path.join(project, name));
    for (const name of ["assets", "modules", "node_modules", "scripts"])
      symlinkSync(path.resolve(name), path.join(project, name));
    const cli = path.resolve("node_modules/expo/bin/cli");
    execFileSync(process.execPath, [cli, "prebuild", "--no-install"], { cwd: project, stdio: "pipe" });

    const settings = read("ios/Brimvex/Info.plist");
    expect(settings).toContain("<key>UIApplicationSceneManifest</key>");
    expect(settings).toContain("<key>NSPhotoLibraryAddUsageDescription</key>");
    expect(read("ios/expo-sharing-extension/Info.plist")).toContain("<string>Brimvex</string>");
    const resources = read("ios/Brimvex.xcodeproj/project.pbxproj").match(
      /isa = PBXResourcesBuildPhase;.*?\);/gs,
    );
    const manifest = expect.stringContaining("PrivacyInfo.xcprivacy in Resources");
    // Both resource phases, of the app and of the share extension, must list a privacy manifest.
    expect(resources).toEqual([manifest, manifest]);

    const folder = android?.package?.replaceAll(".", "/");
    const activity = read(`android/app/src/main/java/${folder}/MainActivity.kt`);
    expect(activity).toContain("intent = Intent(Intent.ACTION_MAIN)");
    expect(activity).toContain("isAppearanceLightNavigationBars");
    expect(activity).toMatch(/super\.onCreate\([\s\S]*clearOnExitAnimationListener/);
    expect(read("android/app/src/main/res/values/styles.xml")).toContain("android:useBoundsForWidth");
  } finally {
    // This removes the links, not the folders that they lead to.
    rmSync(project, { recursive: true });
  }
});
