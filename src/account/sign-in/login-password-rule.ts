const classes = [/[a-z]/, /[A-Z]/, /[0-9]/, /[~!@#$%^&*()\-_=+\\|[\]{};:'",<.>/?\s]/];

/** Why a new password is refused; nothing when it is good. */
export function passwordValidationError(password: string) {
  if (password.length < 8) return "密码至少需要 8 个字符。";
  if (password.length > 128) return "密码不能超过 128 个字符。";
  const present = classes.filter((characters) => characters.test(password)).length;
  return present < 3 ? "密码需包含大小写字母、数字或特殊字符中的至少三类。" : undefined;
}
