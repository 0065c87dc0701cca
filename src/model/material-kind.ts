/** What can be learnt from comes as something to play or as something to read. The server keeps the two apart. */
export const materialKinds = ["episode", "document"] as const;
export type MaterialKind = (typeof materialKinds)[number];
export type MaterialRef = { kind: MaterialKind; id: string };

/** The screen that opens it, by its id. */
export const materialScreen = { episode: "/playback", document: "/reader" } as const satisfies Record<
  MaterialKind,
  string
>;
