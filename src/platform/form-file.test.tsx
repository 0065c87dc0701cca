/*
 * Checks the headers that `addFile` gives a file in React Native's own form class, not a
 * browser's.
 */
import { addFile } from "./form-file";

const NativeForm = jest.requireActual("react-native/Libraries/Network/FormData").default;

test("a file keeps its name on the way", async () => {
  const form = new NativeForm();
  await addFile(form, "file", "file:///photo.jpg", '"早餐" 1.jpg', "image/jpeg");
  form.append("id", "1");
  // Only the quotes are encoded, as %22; the Chinese characters and the space stay. The "id" part
  // has no `uri` and keeps its headers.
  expect(form.getParts().map(({ headers }: { headers: object }) => headers)).toEqual([
    {
      "content-disposition": 'form-data; name="file"; filename="%22早餐%22 1.jpg"',
      "content-type": "image/jpeg",
    },
    { "content-disposition": 'form-data; name="id"' },
  ]);
});
