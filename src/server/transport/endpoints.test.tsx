/**
 * Loads the endpoints afresh under the given settings. The addresses are computed once, at import,
 * so the environment must be set and the module registry emptied before `require`; otherwise an
 * earlier test's addresses would come back.
 */
function endpointsWith(settings: Record<string, string>) {
  Object.assign(process.env, settings);
  jest.resetModules();
  return require("./endpoints") as typeof import("./endpoints");
}

test("a release that knows only its server finds the web app there", () => {
  const { webAppOrigin } = endpointsWith({
    EXPO_PUBLIC_API_URL: "https://api.example.com/",
    EXPO_PUBLIC_WEB_APP_ORIGIN: "",
  });
  expect(webAppOrigin).toBe("https://api.example.com");
});

// Hosts are compared without scheme or path, so the bare name and the full address both match.
test.each([
  ["api.example.cn", "cn"],
  ["https://api.example.cn/", "cn"],
  ["https://api.example.com", "global"],
])("an app whose server is api.example.cn, with %s as the China site's, is %s", (chinaHost, site) => {
  const { mobileLearnerSite } = endpointsWith({
    EXPO_PUBLIC_API_URL: "https://api.example.cn",
    EXPO_PUBLIC_CHINA_API_HOST: chinaHost,
  });
  expect(mobileLearnerSite()).toBe(site);
});
