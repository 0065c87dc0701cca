// The local server and the app in the browser, together. `--phone` opens both to the browsers of phones on
// the same network.
import { spawn } from "node:child_process";
import { createServer } from "node:net";
import { bin, buildDictionary, generateRouteTypes, installDependencies, root, stop } from "./setup.mjs";

const serverPort = 4000;
const appPort = 8081;
const phone = process.argv.includes("--phone");

const isFree = (port) =>
  new Promise((resolve) => {
    const probe = createServer();
    probe.once("error", () => resolve(false));
    probe.listen(port, () => probe.close(() => resolve(true)));
  });

for (const port of [serverPort, appPort]) {
  if (!(await isFree(port)))
    stop(
      `Port ${port} is taken: end the program that uses it (an earlier "npm start", perhaps) and try again.`,
    );
}
installDependencies();
generateRouteTypes();
buildDictionary();

const server = spawn(
  "node",
  [
    "--import",
    "tsx",
    "local-server/main.ts",
    "--port",
    String(serverPort),
    ...(phone ? ["--host", "0.0.0.0"] : []),
  ],
  { cwd: root, stdio: ["ignore", "pipe", "inherit"] },
);
const ready = new Promise((resolve) => {
  server.stdout.on("data", (text) => {
    process.stdout.write(text);
    resolve(true);
  });
  server.once("exit", () => resolve(false));
});
if (!(await ready)) stop("The local server did not start; its message stands above.");

// The port alone: the app adds the host that it was loaded from, so a phone finds the server as well.
const app = spawn(bin("expo"), ["start", "--port", String(appPort), phone ? "--lan" : "--localhost"], {
  cwd: root,
  stdio: "inherit",
  env: {
    ...process.env,
    EXPO_PUBLIC_API_URL: `:${serverPort}`,
    // The local server has the ready-made covers as well.
    EXPO_PUBLIC_WEB_APP_ORIGIN: `:${serverPort}`,
  },
});

// Ctrl+C reaches all three processes; whichever ends first takes the other along.
process.on("SIGINT", () => {});
app.once("exit", (code) => {
  server.kill();
  process.exitCode = code ?? 0;
});
server.once("exit", () => app.kill());

const address = `http://localhost:${appPort}`;
while (app.exitCode === null && (await isFree(appPort)))
  await new Promise((resolve) => setTimeout(resolve, 300));
if (app.exitCode === null) {
  console.log(`\nThe app: ${address}`);
  // A machine without a desktop has nothing that opens it; the address stands above.
  const opener = { darwin: "open", win32: "explorer" }[process.platform] ?? "xdg-open";
  spawn(opener, [address], { stdio: "ignore" }).on("error", () => {});
}
