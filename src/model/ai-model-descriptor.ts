import { z } from "zod";

const isPlainHttps = (value: string) => {
  if (!URL.canParse(value)) return false;
  const { protocol, username, password } = new URL(value);
  // The text decides about query and fragment: an empty one ("…?") leaves no trace in the parsed address.
  return protocol === "https:" && !username && !password && !/[?#]/.test(value);
};

/** Which model of which platform did a piece of work. */
export const aiModelDescriptor = z.strictObject({
  platform: z.string().min(1).max(128),
  provider: z.enum([
    "openai-responses",
    "openai-compatible",
    "deepseek",
    "bailian-deepseek",
    "volcano-deepseek",
  ]),
  modelName: z.string().min(1).max(256),
  baseURL: z.string().refine(isPlainHttps, "Model endpoint must be HTTPS without embedded credentials"),
});
