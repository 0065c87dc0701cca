import { accountLoginLabel } from "./login-label";

test.each([
  [{ email: "ada@example.com", phoneNumber: "+8613800138000" }, "ada@example.com"],
  [
    { email: "Phone.8613800138001@accounts.brimvex.invalid", phoneNumber: "+8613800138001" },
    "+8613800138001",
  ],
  [{ email: "Phone.8613800138001@example.com", phoneNumber: "+8613800138001" }, "+8613800138001"],
  [{ email: "phone.8613800138001@example.com", phoneNumber: null }, "phone.8613800138001@example.com"],
  [{ email: "phone.8613800138001@accounts.brimvex.invalid" }, ""],
])("%j is shown as %s", (account, label) => {
  expect(accountLoginLabel(account)).toBe(label);
});
