/*
 * Checks that a section without text survives offline loading only if its HTML holds an image.
 */
import { loadOfflineReaderData } from "./document-reader-data";

const section = (orderIndex: number, contentHtml: string, contentText = "") => ({
  version: 1 as const,
  documentId: "doc",
  sectionId: `s${orderIndex}`,
  orderIndex,
  title: null,
  pageStart: null,
  pageEnd: null,
  sourceLocator: null,
  sourceChecksum: null,
  contentHtml,
  contentText,
});

test("an article may begin with a mere picture, and an empty section is left out", () => {
  const picture = '<p><img src="cover.png" alt=""></p>';
  const sections = [section(0, picture), section(1, "<p> </p>"), section(2, "<p>Text</p>", "Text")];
  // With no place asked for or saved, the search gives -1, which is raised to 0: the picture's
  // section is open and keeps its HTML.
  const data = loadOfflineReaderData({ document: { id: "doc" }, sections }, {}, null);
  expect(data.sections).toMatchObject([{ id: "s0", contentHtml: picture }, { id: "s2" }]);
});
