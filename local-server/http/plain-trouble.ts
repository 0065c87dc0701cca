import type { ServerResponse } from "node:http";
import { sendJson } from "./exchange";
import type { Trouble } from "./trouble";

/** Breaks the line after some pieces of the answer. */
export function cutLine(response: ServerResponse, pieces = 12) {
  const write = response.write.bind(response) as (...piece: unknown[]) => boolean;
  let left = pieces;
  response.write = (...piece: unknown[]) => {
    if (left-- > 0) return write(...piece);
    response.destroy();
    return false;
  };
}

/** Makes the trouble that was ordered for a path. True when the request must go no further. */
export async function meetTrouble(trouble: ReturnType<Trouble["next"]>, response: ServerResponse) {
  switch (trouble?.kind) {
    case "hold":
      await trouble.released;
      return false;
    case "drop":
      response.destroy();
      return true;
    case "fail": {
      const { kind: _, status = 500, message = "Something went wrong", ...details } = trouble;
      sendJson(response, { message, error: message, ...details }, status);
      return true;
    }
    case "cut":
      cutLine(response);
      return false;
    case "lose":
      response.write = () => true;
      response.end = () => response.destroy();
      return false;
    default:
      return false;
  }
}
