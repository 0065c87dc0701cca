/*
 * Runs errors through `failureText` and then the localizer, to pin what a learner reads in each
 * language. Each sample error takes another way through `failureReason`: network advice, the
 * error's own words, or the fallback copy.
 */
import { TRPCClientError } from "@trpc/client";
import { z } from "zod";
import { localizeMobileCopy } from "@/i18n/localizer";
import { failureText } from "./failure-text";

/**
 * The wrapped `SyntaxError` marks a stranger's answer, which gets the same advice as a lost
 * network.
 */
const hotelPage = TRPCClientError.from(new SyntaxError("Unexpected token '<', \"<html>\" is not valid JSON"));
const brokenServer = TRPCClientError.from({
  error: { code: -32603, message: "Something broke (500)", data: { code: "INTERNAL_SERVER_ERROR" } },
});
/**
 * Zod's message is a JSON list, recognised by its opening `[{"`. It yields an empty reason, and so
 * the fallback, whether the check failed here or at the server.
 */
const ownCheck = z.string().safeParse(1).error as Error;
const serversCheck = TRPCClientError.from({
  error: { code: -32600, message: ownCheck.message, data: { code: "BAD_REQUEST" } },
});
const unreadableFile = new Error("Selected file size is unavailable.");

test.each([
  ["zh-CN", "检查网络后重试。", hotelPage],
  ["en-US", "Check your connection and try again.", hotelPage],
  ["de-DE", "Prüfe deine Verbindung und versuche es erneut.", hotelPage],
  ["zh-CN", "保存失败，请重试。", brokenServer],
  ["en-US", "Something broke (500)", brokenServer],
  ["de-DE", "Speichern fehlgeschlagen. Versuche es erneut.", brokenServer],
  ["en-US", "Could not save. Retry.", ownCheck],
  ["en-US", "Could not save. Retry.", serversCheck],
  ["en-US", "[视频] 不可用", new Error("[视频] 不可用")],
  ["zh-CN", "无法读取文件大小，请重新选择。", unreadableFile],
  ["en-US", "Could not read the file size. Choose the file again.", unreadableFile],
  ["de-DE", "Die Dateigröße ist nicht lesbar. Wähle die Datei erneut.", unreadableFile],
])("in %s: %s", (language, shown, error) => {
  expect(localizeMobileCopy(failureText(error, "保存失败，请重试。"), language)).toBe(shown);
});
