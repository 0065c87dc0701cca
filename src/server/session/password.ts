import { trpcClient } from "../transport/procedure-client";
import { authClient } from "./auth-client";

/** Answers whether the current password was right. */
async function replacePassword(currentPassword: string, newPassword: string) {
  const { error } = await authClient.changePassword({ currentPassword, newPassword });
  if (!error) return true;
  if (error.code === "INVALID_PASSWORD" || error.message?.toLowerCase() === "invalid password") return false;
  throw new Error("Could not change the password");
}

/** The answer may get lost after the password was saved, and every further try is refused then. */
const isSaved = (password: string) => replacePassword(password, password).catch(() => false);

/** Answers whether the current password was right. */
export const changePassword = (currentPassword: string, newPassword: string) =>
  replacePassword(currentPassword, newPassword).catch(async (error: unknown) => {
    if (await isSaved(newPassword)) return true;
    throw error;
  });

/** For an account that was made without one. */
export const setFirstPassword = (newPassword: string) =>
  trpcClient.user.setPassword.mutate({ newPassword }).catch(async (error: unknown) => {
    if (!(await isSaved(newPassword))) throw error;
  });
