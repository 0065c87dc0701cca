/*
 * Turns failures of several kinds into copy with `zavErrorMessage` and compares it, localized by
 * `localizeMobileCopy`, with the sentence expected in each language. The copy tables are
 * registered before the cases run, because the Chinese copy is looked up in them only when a case
 * localizes it.
 */
import { TypeValidationError } from "ai";
import { assistantCopyTables } from "@/i18n/assistant/copy-tables";
import { addCopyTables } from "@/i18n/copy";
import { localizeMobileCopy } from "@/i18n/localizer";
import { zavErrorMessage } from "./error-message";

addCopyTables(assistantCopyTables);

const network = { "zh-CN": "检查网络后重试。", "en-US": "Check your connection and try again." };
const unanswered = {
  "zh-CN": "Zav 暂时无法回答，请重试。",
  "en-US": "Zav can't answer right now. Try again.",
};

test.each([
  ["a lost line", new TypeError("Network request failed"), network],
  ["a hotel's page", new SyntaxError("Unexpected token <"), network],
  ["a piece that is newer than the app", TypeValidationError.wrap({ value: {}, cause: "{}" }), unanswered],
  ["a failure without words", new Error(""), unanswered],
  ["words of a model", "Overloaded", { "zh-CN": unanswered["zh-CN"], "en-US": "Overloaded" }],
  [
    "a call whose line breaks",
    new Error("Voice connection closed unexpectedly"),
    {
      "zh-CN": "语音连接中断，请检查网络后重试。",
      "de-DE": "Die Sprachverbindung ist abgebrochen. Prüfe deine Verbindung und versuche es erneut.",
    },
  ],
  ["stopping", "Reply stopped.", { "zh-CN": "回答已停止。", "en-US": "Reply stopped." }],
])("after %s the learner reads a sentence that helps", (_, error, expected) => {
  const copy = zavErrorMessage(error);
  // A case checks just the languages that it lists: the broken call is compared in Chinese and
  // German, the words of a model in Chinese and English.
  for (const [language, text] of Object.entries(expected))
    expect(localizeMobileCopy(copy, language)).toBe(text);
});
