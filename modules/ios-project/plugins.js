// @ts-check
const { readFileSync, writeFileSync } = require("node:fs");
const path = require("node:path");
const { CodeGenerator, withFinalizedMod } = require("expo/config-plugins");

const additions = [
  { tag: "window-types", anchor: /import Expo/, newSrc: "import UIKit" },
  {
    tag: "window-buttons",
    anchor: /class SceneDelegate/,
    // An Xcode before 26 doesn't know the type.
    newSrc: `#if compiler(>=6.2)
  @available(iOS 26.0, *)
  func preferredWindowingControlStyle(for windowScene: UIWindowScene) -> UIWindowScene.WindowingControlStyle {
    .minimal
  }
#endif`,
  },
];

/**
 * When an app stands in a window, an iPad lays the window's buttons over its corner, where the way back is. In this style
 * they have a strip of their own, which counts in the safe area.
 * @type {import("expo/config-plugins").ConfigPlugin}
 */
exports.withWindowButtonsApart = (config) =>
  withFinalizedMod(config, [
    "ios",
    (change) => {
      const { platformProjectRoot, projectName = "" } = change.modRequest;
      const file = path.join(platformProjectRoot, projectName, "SceneDelegate.swift");
      let src = readFileSync(file, "utf8");
      for (const addition of additions)
        src = CodeGenerator.mergeContents({ ...addition, src, offset: 1, comment: "//" }).contents;
      writeFileSync(file, src);
      return change;
    },
  ]);
