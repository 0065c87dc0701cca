import { authClient } from "./auth-client";

/** The signed-in learner's id; undefined without a session, and until it is known. */
export const useUserId = () => authClient.useSession().data?.user.id;
