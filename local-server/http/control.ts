import type { SignInTables } from "../records/accounts";
import { createWorld, replaceWorld, type World } from "../world";
import { type Exchange, readBody, sendJson } from "./exchange";
import type { Trouble, TroubleOrder } from "./trouble";

/** The sign-in library reads the machine's clock: for it, time passes by its records growing older. */
function age(tables: SignInTables, milliseconds: number) {
  for (const row of [...tables.session, ...tables.verification])
    if (row.expiresAt instanceof Date) row.expiresAt = new Date(row.expiresAt.getTime() - milliseconds);
}

export type Control = ReturnType<typeof createControl>;

/** What tests can do to a running server, in its own process or through `/test/`. */
export const createControl = (world: World, codes: Map<string, string>, trouble: Trouble) => ({
  /** Begins anew with a named world; everybody is signed out. */
  world: async ({ name }: { name?: string }) => replaceWorld(world, await createWorld(name)),
  /** The last sign-in code of an e-mail address or phone number. */
  code: ({ address }: { address: string }) => codes.get(address) ?? null,
  trouble: (order: TroubleOrder) => trouble.order(order),
  /** Lets held answers go: those of one procedure or path, or all. */
  release: ({ at }: { at?: string }) => trouble.release(at),
  /** Moves the server's clock on. */
  clock: ({ milliseconds }: { milliseconds: number }) => {
    world.clockOffset += milliseconds;
    age(world.signIn, milliseconds);
  },
  /** Ends every signed address given out so far; the next ones last for so many seconds. */
  expireAddresses: ({ seconds }: { seconds?: number }) => {
    world.signing = { seconds: seconds ?? world.signing.seconds, generation: world.signing.generation + 1 };
  },
  /** The records of a subject, such as "progress". */
  records: ({ subject }: { subject: keyof World }) => world[subject],
});

/** A page from elsewhere could otherwise use the browser on this machine to change the world. */
const isFromHere = ({ request, url }: Exchange) => {
  const { origin } = request.headers;
  return ["localhost", "127.0.0.1"].includes(url.hostname) && (!origin || origin === url.origin);
};

/** `POST /test/<action>` with the action's input as JSON. */
export async function control(exchange: Exchange) {
  const { request, response, url, server } = exchange;
  const name = url.pathname.slice("/test/".length);
  const actions = server.control as Record<string, (input: unknown) => unknown>;
  const action = Object.hasOwn(actions, name) ? actions[name] : undefined;
  if (!server.controlIsOpen || !action || !isFromHere(exchange))
    return sendJson(response, { message: "Not found" }, 404);
  try {
    const text = (await readBody(request)).toString();
    sendJson(response, (await action(text ? JSON.parse(text) : {})) ?? null);
  } catch (error) {
    sendJson(response, { message: error instanceof Error ? error.message : String(error) }, 400);
  }
}
