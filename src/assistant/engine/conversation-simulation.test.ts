/*
 * Plays random sequences of learner actions, server progress and line failures against the
 * conversation engine, and collects each broken rule as text. A step makes one random move, waits
 * for things to settle and then checks the rules that must hold at that moment. Requests from the
 * phone pass through a simulated device, so moves overlap with requests that are still under way.
 * The finish calms the device, lets the remaining work run out and compares what the phone shows
 * with what the server stores.
 */
import { playSimulations, quiet, type SeededRandom, SimulatedDevice } from "@/progress/simulated-device";
import { isZavRunActive } from "../records/runs";
import { isAnswering, isBusy } from "./conversation-state";
import { settled, setUpConversation, textOf } from "./fake-conversation";

const onTablet = { context: { type: "general" } as const, attachmentIds: [], sessionId: "chs_1" };

/** A learner asks, stops and asks again on a bad line, while a tablet goes on in the same conversation. */
class ConversationSimulation {
  readonly violations: string[] = [];
  private readonly device: SimulatedDevice;
  private readonly phone;
  /**
   * Numbers the questions so that no two share a text, which lets the check find a question and
   * its doubles by text alone.
   */
  private names = 0;
  /** How many replies were asked for, by question. */
  private readonly wishes = new Map<string, number>();
  /** What has been written of each reply. */
  private readonly written = new Map<string, string>();

  constructor(private readonly random: SeededRandom) {
    this.device = new SimulatedDevice(random);
    this.phone = setUpConversation({}, this.device.startApp().request);
    this.phone.server.session("chs_1");
    void this.phone.show({ sessionId: "chs_1" });
  }

  private get stored() {
    return this.phone.server.session("chs_1").messages;
  }

  private newQuestion() {
    const question = `Question ${++this.names}`;
    this.wishes.set(question, 1);
    return question;
  }

  private ask() {
    const { state, send } = this.phone;
    // Not awaited: the request gets on only when later steps move the device.
    if (state().loaded && !isBusy(state())) void send(this.newQuestion());
  }

  private askOnTablet() {
    const { server } = this.phone;
    if (server.runs.some(isZavRunActive)) return;
    // Read before the counter goes up: with `names` at 4, "tablet 4" asks "Question 5". The prefix
    // keeps it apart from the phone's own requests in `stop`.
    const clientRequestId = `tablet ${this.names}`;
    const { runId } = server.start({ ...onTablet, text: this.newQuestion(), clientRequestId });
    // `work` writes only to running runs, and no line opens here that would start this one.
    server.run(runId).status = "running";
  }

  private async stop() {
    const { state, server, stop, reportError } = this.phone;
    if (!isBusy(state())) return;
    const arriving = server.runs.find(({ status }) => status === "running");
    const isOwn = arriving?.clientRequestId.startsWith("request");
    // `arriving` is the server's own run object, so its status is read afresh after the stop. A
    // stop that fails is reported and breaks no rule.
    await stop().then(() => {
      if (isOwn && arriving?.status === "running") this.violations.push(`${arriving.id} was not stopped`);
    }, reportError);
  }

  private retry() {
    const { state, retry, reportError } = this.phone;
    // An unread reply may be retried, which `isBusy` would forbid. No wish is added, so a retry
    // that leads to a second completed run shows up as paid twice.
    if (state().failure && !state().loading && !isAnswering(state())) void retry().catch(reportError);
  }

  private regenerate() {
    const { state, regenerate, reportError } = this.phone;
    const { messages } = state().chat;
    if (isBusy(state()) || messages.at(-1)?.role !== "assistant") return;
    const question = messages.findLast(({ role }) => role === "user");
    const text = question ? textOf(question) : "";
    // Raised before the request goes out, since the count is an upper limit: after one
    // regeneration two completed runs are allowed, and fewer are fine too.
    this.wishes.set(text, (this.wishes.get(text) ?? 0) + 1);
    void regenerate().catch(reportError);
  }

  /** The server goes on with a reply, or gives one up that nobody reads. */
  private work(isLast: boolean) {
    const { server, lines } = this.phone;
    const run = server.runs.find(isZavRunActive);
    if (run?.status === "pending" && isLast) Object.assign(run, { status: "failed", error: "Interrupted" });
    if (run?.status !== "running") return;
    const line = lines.find(({ runId, isOpen }) => runId === run.id && isOpen());
    // The first word is the run's id, so the texts of two replies differ from the start.
    const word = this.written.has(run.id) ? " word" : run.id;
    const text = (this.written.get(run.id) ?? "") + word;
    this.written.set(run.id, text);
    server.write(run.id, text);
    // The server's copy grows even when the line was cut and nobody hears the word.
    line?.say(word);
    if (!isLast) return;
    // Set before the line ends, so that a read prompted by the end finds the run over.
    run.status = "completed";
    line?.end();
  }

  private act() {
    const { phone, random } = this;
    // The limits are cumulative: 0.69 is not below 0.68 but is below 0.7, so it stops the reply, a
    // move with a 2 percent share.
    const dice = random.next();
    if (dice < 0.5) this.device.proceed();
    else if (dice < 0.6) this.ask();
    else if (dice < 0.65) this.retry();
    else if (dice < 0.68) this.regenerate();
    else if (dice < 0.7) void this.stop();
    else if (dice < 0.72) this.askOnTablet();
    else if (dice < 0.74) phone.lines.findLast(({ isOpen }) => isOpen())?.cut(new Error("fetch failed"));
    else if (dice < 0.76) void phone.refresh().catch(() => {});
    else if (dice < 0.9) this.work(random.chance(0.3));
    else phone.waits.shift()?.pass();
  }

  async step() {
    this.act();
    await settled();
    this.check();
  }

  private check() {
    const { phone, violations, stored } = this;
    const line = phone.lines.findLast(({ isOpen, isHeard }) => isHeard && isOpen());
    const arriving = line && this.written.get(line.runId);
    if (arriving && phone.texts().at(-1) !== arriving) violations.push(`"${arriving}" is not in sight`);
    for (const [question, wishes] of this.wishes) {
      const [first, ...doubles] = stored.filter((message) => textOf(message) === question);
      if (doubles.length > 0) violations.push(`${question} is stored twice`);
      const paid = phone.server.runs.filter(
        (run) => run.status === "completed" && run.question === first?.id,
      );
      if (paid.length > wishes)
        violations.push(`${question} was paid for ${paid.length} times, not ${wishes}`);
    }
  }

  /** In calm weather every question gets its reply in the end, and the phone shows what the server has. */
  async finish() {
    const { phone, device, violations } = this;
    device.isCalm = true;
    for (let round = 0; round < 30; round++) {
      while (device.isBusy) {
        device.proceed();
        await quiet();
      }
      // Completes a running reply, or fails a pending one, which the retry below can then ask for
      // again.
      this.work(true);
      await phone.passTime();
      this.retry();
      // The learner comes back to the conversation.
      if (round === 20) void phone.refresh();
    }
    const { reply, failure } = phone.state();
    if (reply.is !== "over" || failure) violations.push(`The phone ends with ${reply.is}, ${failure?.text}`);
    const [shown, kept] = [phone.texts(), this.stored.map(textOf)].map((texts) => texts.join());
    if (shown !== kept) violations.push(`The phone shows ${shown}, the server has ${kept}`);
  }
}

test("no question is lost, doubled or paid for twice, whatever happens to the line and on other devices", () =>
  playSimulations((random) => new ConversationSimulation(random)));
