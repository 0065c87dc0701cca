import { execFileSync } from "node:child_process";
import { cpSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from "node:fs";
import { tmpdir } from "node:os";
import path from "node:path";

// Our settings reach into what libraries write, and a new version of one may write it otherwise.
test("an iPhone's project has scenes, and a word on privacy in the app and in the part that takes shares", () => {
  const project = mkdtempSync(path.join(tmpdir(), "iphone-"));
  const read = (file: string) => readFileSync(path.join(project, "ios", file), "utf8");
  try {
    for (const name of ["app.config.js", "package.json"]) cpSync(name, path.join(project, name));
    for (const name of ["assets", "modules", "node_modules", "scripts"])
      symlinkSync(path.resolve(name), path.join(project, name));
    const cli = path.resolve("node_modules/expo/bin/cli");
    const prebuild = [cli, "prebuild", "--no-install", "--platform", "ios"];
    execFileSync(process.execPath, prebuild, { cwd: project, stdio: "pipe" });

    expect(read("Brimvex/Info.plist")).toContain("<key>UIApplicationSceneManifest</key>");
    expect(read("expo-sharing-extension/Info.plist")).toContain("<string>Brimvex</string>");
    const resources = read("Brimvex.xcodeproj/project.pbxproj").match(
      /isa = PBXResourcesBuildPhase;.*?\);/gs,
    );
    const manifest = expect.stringContaining("PrivacyInfo.xcprivacy in Resources");
    expect(resources).toEqual([manifest, manifest]);
  } finally {
    rmSync(project, { recursive: true });
  }
});
