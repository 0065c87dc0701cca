import { z } from "zod";

/** The good rows of a list: one bad record must not hide the others, so what does not fit is left out. */
export const listOf = <Row>(row: z.ZodType<Row>) =>
  z.array(z.unknown()).transform((rows) => rows.flatMap((entry) => row.safeParse(entry).data ?? []));
