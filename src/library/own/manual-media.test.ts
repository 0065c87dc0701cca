import { emptyMediaForm, manualMediaErrors, manualMediaSchema } from "./manual-media";

jest.mock("@/server/transport/procedure-client", () => ({ trpcClient: {} }));

const form = { ...emptyMediaForm, name: " Talk ", downloadUrl: "https://media.test/a.mp4", duration: " 90 " };

test.each([
  [{}, {}],
  [{ name: "  " }, { name: "请填写内容标题。" }],
  [{ duration: "" }, { duration: "时长必须是非负整数秒。" }],
  [{ duration: "1.5" }, { duration: "时长必须是非负整数秒。" }],
  [{ duration: "-3" }, { duration: "时长必须是非负整数秒。" }],
  [{ duration: "9".repeat(20) }, { duration: "时长过大。" }],
])("%j: %j", (changed, errors) => {
  const checked = manualMediaSchema.safeParse({ ...form, ...changed });
  expect(checked.error ? manualMediaErrors(checked.error) : {}).toEqual(errors);
});

test("what is sent is trimmed and in order", () => {
  expect(manualMediaSchema.parse({ ...form, tags: ["news", "ai", "news"] })).toMatchObject({
    name: "Talk",
    duration: 90,
    tags: ["ai", "news"],
  });
});
