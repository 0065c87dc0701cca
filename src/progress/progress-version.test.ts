/*
 * Checks how server times become comparable versions, and when a queued position may be shown in
 * place of the server's.
 */
import { pendingMatchesProgressVersion, progressVersion } from "./progress-version";

const run = "3f1c9a52-6a0e-4c1b-9d57-0b8f6f1f2a11";
const otherRun = "7d2e8b90-1b2c-4d3e-8f40-5a6b7c8d9e0f";
const version = "2025-03-01T00:00:00.000Z";

// Midnight UTC is 08:00 at +08:00, so the first row gives the same text as `version`. Month 13
// passes the pattern but makes no valid date, and a number is refused even when it means the same
// moment.
test.each([
  ["2025-03-01T08:00:00+08:00", version],
  [new Date(version), version],
  ["yesterday 5", null],
  ["2025-13-01T00:00:00Z", null],
  [Date.parse(version), null],
  [null, null],
])("the version of %p is %p", (value, expected) => expect(progressVersion(value)).toBe(expected));

// Within one run only the sequence counts: 5 holds against 4 and 5 but not 6, though the versions
// are equal there. For another run only the version counts, so sequence 9 does not matter.
// Sequence 0 fails the schema, which leaves null against the queued base.
test.each([
  ["the same run, further on", { id: run, sequence: 4 }, null, true],
  ["the same run, as far", { id: run, sequence: 5 }, null, true],
  ["the same run, saved further", { id: run, sequence: 6 }, version, false],
  ["another run on the same version", { id: otherRun, sequence: 9 }, version, true],
  ["another run on a newer version", { id: otherRun, sequence: 1 }, "2025-03-02T00:00:00Z", false],
  ["an unreadable run", { id: run, sequence: 0 }, null, false],
])("a queued position against %s", (_, serverCheckpoint, serverVersion, shown) => {
  const queued = { expectedUpdatedAt: version, progressCheckpoint: { id: run, sequence: 5 } };
  expect(pendingMatchesProgressVersion(queued, serverVersion, serverCheckpoint)).toBe(shown);
});

test("a position without a base belongs to material without saved progress", () => {
  expect(pendingMatchesProgressVersion({}, null, null)).toBe(true);
  expect(pendingMatchesProgressVersion({}, version, null)).toBe(false);
});
