/*
 * Starts the local server with the options of the command line, prints its address and the test
 * account, and closes it in order when a signal comes.
 */
import { rmSync } from "node:fs";
import path from "node:path";
import { parseArgs } from "node:util";
import { startServer } from "./app";
import { seededPassword } from "./records/accounts";

const stateFolder = path.join(__dirname, "..", ".local");
const stateFile = path.join(stateFolder, "world.bin");

async function main() {
  const { values } = parseArgs({
    options: {
      port: { type: "string", default: "4000" },
      host: { type: "string" },
      /** Forgets the saved world. */
      fresh: { type: "boolean", default: false },
      /** Begins with a named world, which also forgets the saved one. */
      world: { type: "string" },
    },
  });
  // Has to happen before the server starts, since that is given the state file. Files that do not
  // exist are no error here.
  if (values.fresh || values.world)
    for (const name of ["world.bin", "uploads"])
      rmSync(path.join(stateFolder, name), { recursive: true, force: true });
  const server = await startServer({
    port: Number(values.port),
    host: values.host,
    world: values.world,
    stateFile,
    // Other devices on the network must not reach the door for tests.
    control: !values.host,
    generationDelay: 1500,
    log: console.log,
  });
  console.log(`Local server: ${server.baseURL}
Test account: learner@example.com or 138 0013 8000, password ${seededPassword}
Sign-in codes appear here.`);

  const end = () => void server.close().then(() => process.exit(0));
  // Each signal is caught once, so a second Ctrl+C ends the process at once if closing takes too
  // long.
  process.once("SIGINT", end);
  process.once("SIGTERM", end);
}

main().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
});
