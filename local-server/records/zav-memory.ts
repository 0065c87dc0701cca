/*
 * Holds the shapes of what the assistant remembers and seeds one learner's share of it. A memory
 * has claims and events, and both carry evidence, whose `eventId` ties each quote to an event by
 * id alone. Nothing here checks that such an event exists, so readers must cope with an id that
 * leads nowhere.
 */
import type { PerUser } from "./per-user";

/** What was said, kept word for word; it may outlive the summary that it was kept for. */
export type MemoryEvidence = {
  id: string;
  role: "user" | "assistant";
  createdAt: string;
  quote: string;
  eventId: string;
};

type MemoryClaim = {
  id: string;
  content: string;
  status: "active" | "invalid";
  expiresAt?: string;
  evidence: MemoryEvidence[];
};

type MemoryEvent = {
  id: string;
  endedAt: string;
  question: string;
  summary: string;
  outcomes?: string;
  evidence: MemoryEvidence[];
};

/** What the assistant remembers of a learner: goals and preferences, and what was talked about. */
export type ZavMemory = { enabled: boolean; claims: MemoryClaim[]; events: MemoryEvent[] };

export const newZavMemory = (): ZavMemory => ({ enabled: true, claims: [], events: [] });

/**
 * Used in turn, so the five talks repeat until all events are filled. Where the third text is left
 * out, the event has no `outcomes` key at all.
 */
const talks: [question: string, summary: string, outcomes?: string][] = [
  [
    "“keep an eye on” 是什么意思？",
    "讨论了 keep an eye on 与 watch 的区别。",
    "能在照看孩子的场景里使用它。",
  ],
  ["为什么这里用现在完成时？", "比较了 has left 和 left 在岛上巴士那一集里的用法。"],
  [
    "How do I order coffee politely?",
    "Practised three ways to ask for a coffee.",
    "Prefers “Could I have…”.",
  ],
  ["帮我复述灯塔那一段。", "用自己的话复述了灯塔看守人的一天。"],
  [
    "What is the difference between “harbour” and “port”?",
    "Compared both words with sentences from the ferry episode.",
  ],
];

export function seedZavMemory({ now }: { now: number }): PerUser<ZavMemory> {
  const daysAgo = (days: number) => new Date(now - days * 86_400_000).toISOString();
  // Newest first, three days apart: the first event ended one day ago and the twenty-fifth 73 days
  // ago. Ids count from 1.
  const events = Array.from({ length: 25 }, (_, index): MemoryEvent => {
    const [question, summary, outcomes] = talks[index % talks.length] as (typeof talks)[number];
    const [id, endedAt] = [`mem_event${index + 1}`, daysAgo(1 + index * 3)];
    return {
      id,
      endedAt,
      question,
      summary,
      ...(outcomes && { outcomes }),
      evidence: [
        { id: `${id}_1`, role: "user", createdAt: endedAt, quote: question, eventId: id },
        { id: `${id}_2`, role: "assistant", createdAt: endedAt, quote: summary, eventId: id },
      ],
    };
  });
  // The claim's text doubles as the user's quote, and `days` sets the age of that quote.
  const claim = (number: number, content: string, days: number, eventId: string): MemoryClaim => ({
    id: `mem_claim${number}`,
    content,
    status: "active",
    evidence: [
      { id: `mem_claim${number}_1`, role: "user", createdAt: daysAgo(days), quote: content, eventId },
    ],
  });
  // The second claim covers an expiry that has passed while the status is still "active": it ran
  // out nine days ago. Its evidence is 40 days old, just like `mem_event14`. The third points at
  // `mem_event0`, an id that no seeded event has, since they begin at 1.
  return {
    usr_learner: {
      enabled: true,
      claims: [
        claim(1, "我想在十月前能听懂没有字幕的播客。", 3, "mem_event1"),
        { ...claim(2, "这个月每天只有十分钟学习。", 40, "mem_event14"), expiresAt: daysAgo(9) },
        // The summary that it was kept for has been deleted.
        { ...claim(3, "I prefer British spelling.", 80, "mem_event0"), status: "invalid" },
      ],
      events,
    },
  };
}
