// Times a reply of 900 words, and typing, in a short and in a long conversation on a slowed-down machine:
// `npm run build:web -- zav`, then `WEB_ROOT=dist/zav npx tsx scripts/bench-assistant.ts`.
import { type BenchmarkTools, runBenchmark, slowDown } from "./benchmark";

/**
 * The order counts: the results are read back by position, the short conversation first, and the
 * ratio divides the second by the first.
 */
const lengths = [4, 200];

/** A conversation of that many messages, made of the long one that the server brings. */
function addConversation({ world }: BenchmarkTools["server"], length: number) {
  const { sessions } = world.conversations;
  const sample = sessions.find(({ id }) => id === "chs_long");
  if (!sample) throw new Error("The server has no long conversation");
  // The sample's messages repeat in order until the length is reached, so a sample of six would
  // give message 7 the content of message 1. Each copy gets an id of its own, which also differs
  // between the two lengths.
  const messages = Array.from({ length }, (_, index) => ({
    ...(sample.messages[index % sample.messages.length] ?? sample.messages[0]),
    id: `msg_${length}_${index}`,
  })) as typeof sample.messages;
  sessions.push({ ...sample, id: `chs_${length}`, messages });
}

async function measure({ server, openWindow }: BenchmarkTools, length: number) {
  addConversation(server, length);
  const context = await openWindow({ width: 390, height: 844 });
  const page = await context.newPage();
  await page.goto(`${server.baseURL}/zav?sessionId=chs_${length}`);
  const composer = page.getByPlaceholder("Ask");
  await composer.waitFor();
  await page.getByRole("button", { name: "Regenerate" }).waitFor();
  // Observing starts only once the conversation stands, so the long tasks of loading it are not
  // counted.
  await page.evaluate(`window.longTasks = [];
    new PerformanceObserver((list) => window.longTasks.push(...list.getEntries().map(({ duration }) => duration)))
      .observe({ type: "longtask" })`);
  const devtools = await context.newCDPSession(page);
  await devtools.send("Emulation.setCPUThrottlingRate", { rate: slowDown });

  await composer.pressSequentially("How do I ask for a table by the window?", { delay: 60 });
  // Emptying the array while reading it keeps the typing apart from whatever the reply adds later.
  const whileTyping = (await page.evaluate("window.longTasks.splice(0)")) as number[];
  // This replaces the typed question in one go, before the clock starts.
  await composer.fill("!long");
  const start = performance.now();
  await page.getByRole("button", { name: "Send" }).click();
  // A chapter has some 100 words.
  await page.getByText("Chapter 10", { exact: true }).waitFor();
  const seconds = (performance.now() - start) / 1000;
  await context.close();
  // The zero covers typing without any long task, where the maximum of nothing would be minus
  // infinity.
  return { seconds, longestWhileTyping: Math.max(0, ...whileTyping) };
}

void runBenchmark(async (tools) => {
  const times: number[] = [];
  for (const length of lengths) {
    const { seconds, longestWhileTyping } = await measure(tools, length);
    times.push(seconds);
    console.log(
      `${String(length).padStart(3)} messages: 900 words after ${seconds.toFixed(1)} s, longest task while typing ${longestWhileTyping.toFixed(0)} ms`,
    );
  }
  const [short = 0, long = 0] = times;
  // With 6.0 s for the short one and 7.5 s for the long one this prints 1.25, which is within the
  // aim.
  console.log(`The long one takes ${(long / short).toFixed(2)} times as long (aim: at most 1.3).`);
});
