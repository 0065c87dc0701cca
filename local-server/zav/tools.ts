/*
 * Gathers the assistant's tools and runs them so that each call shows in the reply. The toolbox
 * has three ways in: own tools with typed input, service tools with input that must first be
 * parsed, and a demonstration of either kind. The first two check the learner's switches and
 * connections before anything is written, so a refused call leaves no trace of itself in the
 * reply. The demonstration skips that check.
 */
import type { z } from "zod";
import english from "../../src/i18n/assistant/en-US.json";
import chinese from "../../src/i18n/assistant/zh-CN.json";
import type { Service } from "../records/connections";
import { connectionsOf } from "../rules/outside-services";
import { settingsSoFar } from "../rules/own-language";
import { ZavProblem } from "./problem";
import { materialTools } from "./tools-material";
import { noteTools, type ToolContext } from "./tools-notes";
import { serviceTools } from "./tools-services";
import type { ReplyWriter } from "./writer";

const webPages = [
  {
    title: "Words for harbours",
    url: "https://example.com/harbour-words",
    date: "2026-03-02",
    summary: "Port, harbour, pier and quay: what sailors call them, and why.",
  },
  {
    title: "A history of the ferry",
    url: "https://example.com/ferry",
    date: null,
    summary: "From rafts on a rope to ships that carry trains.",
  },
];

const webTools = {
  // The query plays no part: each search gives the same two pages.
  searchWeb: (_: ToolContext, _input: { query: string }) => ({ results: webPages }),
  fetchWeb: (_: ToolContext, { url }: { url: string }) => {
    // An unknown address is no error: it becomes its own title, and the content is empty.
    const { title, summary } = webPages.find((page) => page.url === url) ?? { title: url, summary: "" };
    return { url, title, content: summary, truncated: false };
  },
};

const ownTools = { ...webTools, ...noteTools, ...materialTools };
type OwnTools = typeof ownTools;
type OwnInput<Name extends keyof OwnTools> = Parameters<OwnTools[Name]>[1];
export type ServiceTool = keyof typeof serviceTools;

/** What each tool can be called with. */
export type ToolInputs = { [Name in keyof OwnTools]: OwnInput<Name> } & {
  /**
   * The type before parsing, so a caller may leave out fields that the schema fills in by default.
   */
  [Name in ServiceTool]: z.input<(typeof serviceTools)[Name]["input"]>;
};

/**
 * Looks at own keys only; an inherited name such as “toString” is not taken for a tool.
 */
export const isServiceTool = (name: string): name is ServiceTool => Object.hasOwn(serviceTools, name);

/**
 * Matched against the tool's name, and the first match counts: sendGmail needs gmail. A tool whose
 * name matches none is called without asking for a connection, so a new service tool needs a
 * fitting name.
 */
const services: [Service, RegExp][] = [
  ["baidu_netdisk", /Baidu/],
  ["notion", /Notion/],
  ["onenote", /OneNote/],
  ["gmail", /Gmail/],
  ["google_drive", /GoogleDrive/],
];

function requireTool(context: ToolContext, name: string) {
  const switches: Record<string, boolean> = settingsSoFar(context).zavTools;
  const label = ({ settings }: { settings: object }) =>
    (settings as Record<string, string>)[`zavTool_${name}`] ?? name;
  // Only an explicit false switches a tool off; one that the settings do not mention is allowed.
  if (switches[name] === false)
    throw new ZavProblem(
      `“${label(chinese)}”在 Zav 设置中关闭了，所以我没有使用它。`,
      `“${label(english)}” is switched off in the Zav settings, so I did not use it.`,
    );
  const [service] = services.find(([, names]) => names.test(name)) ?? [];
  const connection = service && connectionsOf(context).linked[service];
  // An expired connection counts like none at all.
  if (service && (!connection || connection.expired))
    throw new ZavProblem(
      `要“${label(chinese)}”，请先在“外部服务”中连接账号。`,
      `To “${label(english)}”, connect the account among your services first.`,
    );
}

type Run = (context: ToolContext, input: unknown) => unknown;

/** Calls the assistant's tools, each shown in the reply as it goes. */
export class Toolbox {
  constructor(
    private readonly context: ToolContext,
    private readonly reply: ReplyWriter,
  ) {}

  async call<Name extends keyof OwnTools>(name: Name, input: OwnInput<Name>) {
    requireTool(this.context, name);
    const run = ownTools[name] as (...values: [ToolContext, unknown]) => ReturnType<OwnTools[Name]>;
    // The async wrapper turns an error thrown at once into a rejected promise. The writer catches
    // only rejections, and without it the reply would show no error for this call.
    return this.reply.call(name, input, async () => await run(this.context, input));
  }

  /** The input may be the learner's own words: cards write it into a question. */
  async callService(name: ServiceTool, input: unknown) {
    // Comes before parsing, so a tool that is switched off says so even when its parameters are
    // unreadable.
    requireTool(this.context, name);
    const parsed = serviceTools[name].input.safeParse(input);
    if (!parsed.success) throw new ZavProblem("我没看懂这些参数。", "I could not read these parameters.");
    const run = serviceTools[name].run as Run;
    // The reply shows the input as it came, while the tool gets the parsed one with its defaults.
    return this.reply.call(name, input, async () => run(this.context, parsed.data));
  }

  /** Calls any tool, allowed and connected or not. */
  async demonstrate<Name extends keyof ToolInputs>(name: Name, input: ToolInputs[Name]) {
    const run = (isServiceTool(name) ? serviceTools[name].run : ownTools[name as keyof OwnTools]) as Run;
    // Input that does not fit throws the schema's own error here, before the reply shows a call.
    const full = isServiceTool(name) ? serviceTools[name].input.parse(input) : input;
    return this.reply.call(name, input, async () => run(this.context, full));
  }
}
