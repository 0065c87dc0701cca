/*
 * Checks the length limits and the three-of-four character classes.
 */
import { passwordValidationError } from "./login-password-rule";

const tooPlain = "密码需包含大小写字母、数字或特殊字符中的至少三类。";

// "É" and the backtick belong to no class, so those rows count two. 3 + 125 characters make
// exactly 128.
test.each([
  ["Abc1!xy", "密码至少需要 8 个字符。"],
  [`Aa1${"x".repeat(126)}`, "密码不能超过 128 个字符。"],
  [`Aa1${"x".repeat(125)}`, undefined],
  ["abcdefgh", tooPlain],
  ["abcdefG1", undefined],
  ["abcd 123", undefined],
  ["abcdefg1`", tooPlain],
  ["abcdefg1É", tooPlain],
  ['abcdefg1"', undefined],
])("the new password %j gets the answer %j", (password, answer) => {
  expect(passwordValidationError(password)).toBe(answer);
});
