// Runs the speech program on a list of words; a thread of its own for each list, because it is slow and uses one core.
import { parentPort, workerData } from "node:worker_threads";
import ESpeakNg from "espeak-ng";

const { words, voice } = workerData;
const program = await ESpeakNg({
  // By itself it takes the path of this file, and stops at letters that English does not have.
  thisProgram: "espeak-ng",
  arguments: ["-q", "--ipa", "--phonout", "spoken", "-v", voice, "-f", "words"],
  preRun: [(module) => module.FS.writeFile("words", words.map((word) => `${word}\n\n`).join(""))],
});
parentPort.postMessage(program.FS.readFile("spoken", { encoding: "utf8" }).trim().split("\n"));
