import type { TRPCError } from "@trpc/server";

/**
 * What tests can order for the next call of a procedure ("review.submit") or path ("/api/media/read-urls"):
 * "fail" refuses it, "drop" breaks the connection before anything happened, "lose" does the work and breaks the
 * connection in place of an answer, "hold" keeps the answer back until it is released (a plain path: the request),
 * "cut" breaks a streamed answer in its middle. The assistant's paths hold ids; `http/zav.ts` has names for them.
 */
export type TroubleOrder = { at: string; times?: number } & (
  | {
      kind: "fail";
      code?: TRPCError["code"];
      /** For plain paths, which know no procedure codes. */
      status?: number;
      message?: string;
      appErrorCode?: string;
      retryAfter?: number;
      creditOperationId?: string;
    }
  | { kind: "drop" | "lose" | "hold" | "cut" }
);

type Held = { at: string; release: () => void };

export class Trouble {
  private orders: TroubleOrder[] = [];
  private held: Held[] = [];

  order(order: TroubleOrder) {
    this.orders.push({ ...order });
  }

  /** Lets held answers go, and the ones that are still ordered pass. */
  release(at?: string) {
    const matches = (item: { at: string }) => at === undefined || item.at === at;
    this.orders = this.orders.filter((order) => !(order.kind === "hold" && matches(order)));
    for (const { release } of this.held.filter(matches)) release();
    this.held = this.held.filter((item) => !matches(item));
  }

  clear() {
    this.orders = [];
    this.release();
  }

  next(at: string) {
    const order = this.orders.find((candidate) => candidate.at === at);
    if (!order) return undefined;
    order.times = (order.times ?? 1) - 1;
    if (order.times <= 0) this.orders.splice(this.orders.indexOf(order), 1);
    const { at: _at, times: _times, ...rest } = order;
    if (rest.kind === "fail") return rest;
    if (rest.kind !== "hold") return { kind: rest.kind };
    const released = new Promise<void>((release) => this.held.push({ at, release }));
    return { kind: rest.kind, released };
  }
}
