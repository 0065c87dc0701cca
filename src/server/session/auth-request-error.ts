export type AuthReplyError = {
  message?: string | undefined;
  code?: string | undefined;
  status?: number | undefined;
  retryAfter?: number | string | undefined;
};

/** A call that the sign-in service refused. */
export class AuthRequestError extends Error {
  override name = "AuthRequestError";
  readonly code: string | undefined;
  readonly status: number | undefined;
  /** Seconds until the same request may be repeated. */
  readonly retryAfter: number | string | undefined;

  constructor({ message, code, status, retryAfter }: AuthReplyError) {
    super(message || "Authentication failed");
    this.code = code;
    this.status = status;
    this.retryAfter = retryAfter;
  }
}

export function throwAuthError(error: AuthReplyError | null | undefined) {
  if (error) throw new AuthRequestError(error);
}
