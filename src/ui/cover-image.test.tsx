/*
 * Renders a cover under two queries and compares the keys that reach the mocked image.
 */
import { render } from "@testing-library/react-native";
import { CoverImage } from "./cover-image";

const mockDrawn = jest.fn();
// Jest lifts this above the imports, and lets the factory use outer variables only if their names
// begin with "mock".
jest.mock("expo-image", () => ({ Image: (props: object) => mockDrawn(props) }));

test.each([
  ["?X-Amz-Date=1&X-Amz-Signature=a", "?X-Amz-Date=2&X-Amz-Signature=b", true],
  ["?v=1", "?v=2", false],
])("a cover at %s and at %s is the same picture: %s", async (before, after, isSame) => {
  for (const query of [before, after])
    await render(<CoverImage uri={`https://media.test/cover.jpg${query}`} style={{}} />);
  const [first, second] = mockDrawn.mock.calls
    .slice(-2)
    .map(([{ recyclingKey, source }]) => [recyclingKey, source.cacheKey]);
  expect(JSON.stringify(first) === JSON.stringify(second)).toBe(isSame);
});
