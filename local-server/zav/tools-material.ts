/*
 * Finds materials in the catalogue, reports how far the learner got in them, and reads, searches
 * and cites their text. The text tools go through requireSource, which loads the source named by a
 * ref or throws a ZavProblem, and passages are cut by passageOf. Results carry what the next call
 * needs: a ref, a section index and a cursor that readSourceExcerpt takes back. Nothing is kept
 * between calls, so the source is read anew each time.
 */
import { createHash } from "node:crypto";
import type { SourceSummaryOutput } from "../../src/assistant/records/source-summary";
import type {
  ZavGetLearningProgressOutput,
  ZavSearchMaterialsOutput,
} from "../../src/assistant/records/tool-learning";
import type {
  ZavCiteSourcesOutput,
  ZavReadSourceExcerptOutput,
  ZavSearchSourceTextOutput,
  ZavSourceOverviewOutput,
} from "../../src/assistant/records/tool-sources";
import type { Episode, LibraryDocument } from "../records/catalogue";
import { matches } from "../rules/material-filters";
import { coverUrl, findMaterial, progressOf } from "../rules/material-replies";
import { preferencesOf } from "../rules/own-preferences";
import { ZavProblem } from "./problem";
import { passageOf, readSource, type Source, toolMaterial } from "./sources";
import type { ToolContext } from "./tools-notes";

/** How many sentences are read at once. */
const passageLength = 12;

/**
 * Video, audio and book keep their own type; whatever else the catalogue holds is reported as
 * "document".
 */
const kindOf = ({ type }: Episode | LibraryDocument): ZavSearchMaterialsOutput["items"][number]["type"] =>
  type === "video" || type === "audio" || type === "book" ? type : "document";

/** "reference:episode:epi_1", perhaps with the place of a passage behind it. */
async function requireSource(context: ToolContext, sourceRef: string): Promise<Source> {
  // The id ends at "#", so the ref of a passage, such as "reference:episode:epi_1#0.12", leads to
  // the same material as the bare ref. A ref that does not match goes on as a document with an
  // empty id.
  const [, type, id = ""] = /^reference:(episode|document):([^#]+)/.exec(sourceRef) ?? [];
  const source = await readSource(context, { type: type === "episode" ? type : "document", id });
  if (!source)
    throw new ZavProblem("这份资料没有可以读取的文字。", "This material has no text that I can read.");
  return source;
}

/**
 * sectionIndex and cursor count from 0 and are positions in the source's sections and in the
 * section's units. The time is in seconds, like startTime.
 */
type Place = { sourceRef: string; sectionIndex?: number; time?: number; cursor?: number };

/** The units around a place: what is heard at a time, else the beginning of a section. */
function passageAt(source: Source, { sectionIndex = 0, time, cursor = 0 }: Place) {
  // A section index that does not exist falls back to the first section.
  const index = source.sections[sectionIndex] ? sectionIndex : 0;
  const units = source.sections[index]?.units ?? [];
  // This is the last unit that started at or before the time, or -1 when no time is given or none
  // has started yet.
  const heard = units.findLastIndex(({ startTime = 0 }) => time !== undefined && startTime <= time);
  // Reading starts two units before the one heard, unless the cursor is further on. If unit 10 is
  // heard and there is no cursor, units 8 to 12 are read. Without a time the cursor alone decides,
  // and twelve units follow it.
  const from = Math.max(cursor, heard - 2, 0);
  const to = from + (time === undefined ? passageLength : 5);
  // isWhole tells that the range reaches the end of the section, whatever unit it began at.
  return { index, to, isWhole: to >= units.length, passage: passageOf(source, index, from, to) };
}

/** Tools that find materials and read in them. */
export const materialTools = {
  /** For the learner's levels, and first what is not begun yet. */
  searchMaterials(
    context: ToolContext,
    { query, limit = 10 }: { query?: string; limit?: number },
  ): ZavSearchMaterialsOutput {
    const { episodes, documents } = context.world.catalogue;
    const { recommendedCefrLevels: levels, interestTags } = preferencesOf(context);
    // Each shared interest tag adds a point and existing progress takes ten away: two shared tags
    // give 2 for a new item and -8 for one already begun. New items therefore come first as long
    // as fewer than ten tags match.
    const rank = (item: Episode | LibraryDocument) =>
      interestTags.filter((tag) => item.tags.includes(tag)).length -
      (progressOf(context, "name" in item ? "episode" : "document", item.id) ? 10 : 0);
    // The learner's levels narrow the list only when there is no query; a query searches across
    // levels. Items of equal rank keep their order, episodes before documents. The spread makes a
    // new array, so sorting leaves the catalogue alone.
    const found = [...episodes, ...documents]
      .filter((item) => matches(item, { query, language: "english", levels: query ? [] : [...levels] }))
      .sort((a, b) => rank(b) - rank(a));
    return {
      items: found.slice(0, limit).map((item) => {
        const material = toolMaterial(item);
        return {
          ref: `reference:${material.type}:${item.id}`,
          material,
          type: kindOf(item),
          coverUrl: coverUrl(context, item),
          author: item.author,
          level: item.level,
          description: item.description,
          tags: item.tags,
        };
      }),
      total: found.length,
      page: 1,
      limit,
      hasMore: found.length > limit,
    };
  },

  getLearningProgress(context: ToolContext, { limit = 5 }: { limit?: number }): ZavGetLearningProgressOutput {
    // The list is copied first because sort works in place and would reorder the stored progress.
    // Comparing updatedAt as text puts the newest first as long as the timestamps share one
    // sortable format.
    const all = [...(context.world.progress[context.user.id] ?? [])].sort((a, b) =>
      b.updatedAt.localeCompare(a.updatedAt),
    );
    const items = all.flatMap(({ kind, id, percent, updatedAt, positionMs }) => {
      const item = findMaterial[kind](context, id);
      // Progress on a material that can't be found is dropped before the limit applies, so it
      // neither takes a place nor counts towards hasMore.
      if (!item) return [];
      return {
        ref: `reference:${kind}:${id}`,
        material: toolMaterial(item),
        type: kindOf(item),
        coverUrl: coverUrl(context, item),
        historyAt: updatedAt,
        percent,
        status: percent >= 100 ? ("atEnd" as const) : ("inProgress" as const),
        position: positionMs === undefined ? {} : { currentTime: positionMs / 1000 },
      };
    });
    return { items: items.slice(0, limit), page: 1, limit, hasMore: items.length > limit };
  },

  async readSourceExcerpt(context: ToolContext, input: Place): Promise<ZavReadSourceExcerptOutput> {
    const source = await requireSource(context, input.sourceRef);
    const { index, to, isWhole, passage } = passageAt(source, input);
    // While the section goes on, next holds the input for the following call. A section of 30
    // units is read from 0, 12 and 24; the third reading reaches the end and offers no next.
    return {
      status: "ok",
      passages: [passage],
      truncated: !isWhole,
      sectionComplete: isWhole,
      ...(!isWhole && {
        next: { sourceRef: source.ref, sectionIndex: index, cursor: to, direction: "next" as const },
      }),
    };
  },

  async searchSourceText(
    context: ToolContext,
    { sourceRef, query }: { sourceRef: string; query: string },
  ): Promise<ZavSearchSourceTextOutput> {
    const source = await requireSource(context, sourceRef);
    // Upper and lower case are ignored, and each unit is tested by itself, so a phrase spread over
    // two subtitle lines is not found. The positions are kept because the refs and cursors below
    // are built from them.
    const found = source.sections.flatMap(({ units }, index) =>
      units.flatMap(({ text }, unit) =>
        text.toLowerCase().includes(query.toLowerCase()) ? [{ index, unit }] : [],
      ),
    );
    const sections = source.sections.length;
    // Up to five hits are returned, each as a passage of one unit, and complete says whether these
    // were all. readInput starts the reading at the hit itself.
    return {
      status: "ok",
      sourceRef: source.ref,
      query,
      mode: "literal",
      matchMode: "phrase",
      material: source.material,
      version: source.version,
      items: found.slice(0, 5).map(({ index, unit }) => ({
        passage: passageOf(source, index, unit, unit + 1),
        readInput: { sourceRef: source.ref, sectionIndex: index, cursor: unit, direction: "around" as const },
      })),
      scanned: { sections, totalSections: sections },
      complete: found.length <= 5,
      scope: "material",
    };
  },

  async getSourceOverview(
    context: ToolContext,
    { sourceRef }: { sourceRef: string },
  ): Promise<ZavSourceOverviewOutput> {
    const { material, version, sections } = await requireSource(context, sourceRef);
    // At most 30 sections are listed. The cut starts at the beginning, so an entry's sectionIndex
    // can be used directly for reading.
    return {
      readability: "readable",
      summaryStatus: "ready",
      material,
      version,
      entries: sections
        .slice(0, 30)
        .map(({ title = null }, sectionIndex) => ({ title, depth: 0, sectionIndex })),
      total: sections.length,
      page: 1,
      hasMore: sections.length > 30,
    };
  },

  async getSourceSummary(
    context: ToolContext,
    { sourceRef }: { sourceRef: string },
  ): Promise<SourceSummaryOutput> {
    const { ref, material, version, sections } = await requireSource(context, sourceRef);
    const units = sections.flatMap((section) => section.units);
    // The first and the last unit, joined, serve as the summary. readSource has made sure that
    // there is at least one unit; if there is just one, it appears twice.
    const summary = [units[0], units.at(-1)].map((unit) => unit?.text).join(" ");
    // The revision is a hash of the ref and the version, so it stays the same until the material's
    // updatedAt changes.
    return {
      summaryRevision: createHash("sha256")
        .update(ref + version)
        .digest("hex"),
      status: "ready",
      sourceRef: ref,
      sourceVersion: version,
      node: {
        id: "n0",
        title: material.title,
        role: "book",
        children: [],
        ranges: [],
        summary,
        events: [],
        entities: [],
      },
      children: [],
    };
  },

  async citeSources(context: ToolContext, { refs }: { refs: string[] }): Promise<ZavCiteSourcesOutput> {
    // Citations keep the order of the refs and are numbered from 1. If one ref has no readable
    // source, the whole call fails, so a result that does come back has no invalid refs to list.
    const passages = await Promise.all(
      refs.map(async (ref) => {
        // The part behind "#" gives section and unit: "#2.14" cites unit 14 of section 2, and that
        // unit alone. A ref without this part cites the very first unit.
        const [section = 0, from = 0] = (ref.split("#")[1] ?? "").split(".").map(Number);
        return passageOf(await requireSource(context, ref), section, from, from + 1);
      }),
    );
    return { items: passages.map((passage, index) => ({ number: index + 1, passage })), invalidRefs: [] };
  },
};
