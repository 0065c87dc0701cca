/**
 * Holds finished summaries and highlights under the id of their episode, in English with Chinese
 * translations. The helper shapes one highlight and splits its last argument by position: first
 * the translated title, then the translated description. Both are plain strings, so the type
 * checker would not notice a swap. An episode without an entry yields undefined when looked up,
 * which callers must expect.
 */
const moment = (time: number, title: string, description: string, chinese: [string, string]) => ({
  time,
  title,
  description,
  translatedTitles: { chinese: chinese[0] },
  translatedDescriptions: { chinese: chinese[1] },
});

/** What a finished analysis has to say about an episode; the others are still waiting for theirs. */
export const episodeSummaries: Record<string, unknown> = {
  epi_5b0c7a521e0f4c399b516f0d2a7e4c11: {
    summary:
      "Moira Kerr drives the only bus on a small island. Between sunrise and the light of the lighthouse she carries bread, nine schoolchildren and an old man's medicine, and she is never quite on time.",
    translatedSummaries: {
      chinese:
        "莫伊拉·克尔开着小岛上唯一的一辆公交车。从日出到灯塔亮起，她运送面包、九个学生和一位老人的药，却从来不太准点。",
    },
    highlights: [
      moment(20, "Bread on the front seats", "The first passengers are sixty warm loaves from the ferry.", [
        "坐前排的面包",
        "第一批乘客是渡轮送来的六十个热面包。",
      ]),
      moment(
        74,
        "A stop that is not on the map",
        "Moira brings a neighbour his medicine, and everybody waits.",
        ["地图上没有的车站", "莫伊拉给邻居送药，全车人都等着她。"],
      ),
      moment(97, "Why the bus is late", "A visitor asks, and gets the answer of the island.", [
        "车为什么晚点",
        "一位游客问起，得到了小岛式的回答。",
      ]),
    ],
  },
};
