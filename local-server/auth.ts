import { expo } from "@better-auth/expo";
import { betterAuth } from "better-auth";
import { memoryAdapter } from "better-auth/adapters/memory";
import { APIError, createAuthMiddleware } from "better-auth/api";
import { emailOTP, genericOAuth, phoneNumber } from "better-auth/plugins";
import { googleAccounts } from "./http/google-page";
import { placeholderEmail, type SignInTables } from "./records/accounts";

type Setup = {
  tables: SignInTables;
  /** Host names with port under which this server may be reached. */
  hosts: string[];
  /** Pages of other origins that may sign in, such as the app on its development server. */
  webOrigins: string[];
  googlePage: string;
  now: () => number;
  log: (line: string) => void;
  deliver: (address: string, code: string, locale: string | null) => void;
  /** Somebody has just got an account, perhaps by an invitation. */
  welcome: (userId: string, referralCode: string | null) => void;
};

const registrationClients = ["web", "ios", "android", "chrome_extension", "wechat_miniprogram", "desktop"];
const acquisitionSource = /^[a-z0-9][a-z0-9._-]{0,99}$/;
const referralCode = /^(\d{8}|ref_[0-9a-f]{32})$/;

/** How often one address may be tried, in a span of so many seconds. */
const limits: Record<string, { times: number; seconds: number; code: string } | undefined> = {
  "/email-otp/send-verification-otp": { times: 5, seconds: 600, code: "AUTH_DELIVERY_RATE_LIMITED" },
  "/phone-number/send-otp": { times: 5, seconds: 600, code: "AUTH_DELIVERY_RATE_LIMITED" },
  "/sign-in/email": { times: 20, seconds: 300, code: "TOO_MANY_ATTEMPTS" },
  "/sign-in/phone-number": { times: 20, seconds: 300, code: "TOO_MANY_ATTEMPTS" },
};

function createLimiter(now: () => number) {
  const attempts = new Map<string, number[]>();
  return createAuthMiddleware(async ({ path, body }) => {
    const limit = limits[path];
    if (!limit) return;
    const key = `${path} ${String(body?.email ?? body?.phoneNumber).toLowerCase()}`;
    const recent = (attempts.get(key) ?? []).filter((time) => time > now() - limit.seconds * 1000);
    const [oldest] = recent;
    if (oldest !== undefined && recent.length >= limit.times) {
      const retryAfter = Math.ceil((oldest + limit.seconds * 1000 - now()) / 1000);
      throw new APIError("TOO_MANY_REQUESTS", { code: limit.code, message: "Too many requests", retryAfter });
    }
    attempts.set(key, [...recent, now()]);
  });
}

const matching = (value: string | null | undefined, pattern: RegExp) =>
  value && pattern.test(value) ? value : null;

export function createAuth({ tables, hosts, webOrigins, googlePage, now, log, deliver, welcome }: Setup) {
  const hidden = { type: "string", required: false, input: false, returned: false } as const;
  return betterAuth({
    baseURL: { allowedHosts: hosts, protocol: "http" },
    // Fixed, so that sessions outlive a restart. It guards nothing but development accounts.
    secret: "brimvex-local-server-development-only",
    database: memoryAdapter(tables),
    trustedOrigins: ["brimvex://", "exp://", ...webOrigins],
    telemetry: { enabled: false },
    logger: { level: "error", log: (_level, message) => log(message) },
    // The library counts all callers of one machine together, so one test would lock out the next.
    rateLimit: { enabled: false },
    // In a browser the app looks at the cookie to know whether anybody is signed in.
    advanced: { defaultCookieAttributes: { httpOnly: false } },
    // The phone's system browser finishes a sign-in that the app began, without the app's cookies.
    account: { skipStateCookieCheck: true, accountLinking: { trustedProviders: ["google"] } },
    emailAndPassword: { enabled: true },
    user: {
      additionalFields: {
        isAnonymous: { type: "boolean", required: false, input: false, defaultValue: false },
        registrationClient: hidden,
        acquisitionSource: hidden,
        referredBy: hidden,
      },
    },
    databaseHooks: {
      user: {
        create: {
          before: async (user, context) => {
            const header = (name: string) => context?.headers?.get(`x-brimvex-${name}`);
            const client = header("registration-client");
            return {
              data: {
                ...user,
                registrationClient: client && registrationClients.includes(client) ? client : null,
                acquisitionSource: matching(header("acquisition-source"), acquisitionSource),
                referredBy: matching(header("referral-code"), referralCode),
              },
            };
          },
          after: async ({ id, referredBy }) =>
            welcome(id, typeof referredBy === "string" ? referredBy : null),
        },
      },
    },
    hooks: { before: createLimiter(now) },
    plugins: [
      expo(),
      emailOTP({
        sendVerificationOTP: async ({ email, otp }, context) =>
          deliver(email, otp, context?.headers?.get("x-brimvex-locale") ?? null),
      }),
      phoneNumber({
        sendOTP: ({ phoneNumber, code }) => deliver(phoneNumber, code, null),
        phoneNumberValidator: (number) => /^\+861[3-9]\d{9}$/.test(number),
        signUpOnVerification: { getTempEmail: placeholderEmail, getTempName: () => "" },
      }),
      genericOAuth({
        config: [
          {
            providerId: "google",
            clientId: "local",
            authorizationUrl: googlePage,
            getToken: async ({ code }) => ({ accessToken: code }),
            getUserInfo: async ({ accessToken }) =>
              googleAccounts.find(({ email }) => email === accessToken) ?? null,
          },
        ],
      }),
    ],
  });
}

export type Auth = ReturnType<typeof createAuth>;
