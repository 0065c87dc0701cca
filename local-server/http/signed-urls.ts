import { createHmac, timingSafeEqual } from "node:crypto";

/** How addresses of stored objects are signed. Raising the generation ends all that were given out. */
export type Signing = { seconds: number; generation: number };

type Signer = { origin: string; now: () => number; world: { signing: Signing } };
type Signed = { method: "GET" | "PUT"; path: string; date: string; expires: string; checksum?: string };

const signature = ({ method, path, date, expires, checksum = "" }: Signed, { generation }: Signing) =>
  createHmac("sha256", `local-storage-${generation}`)
    .update([method, path, date, expires, checksum].join("\n"))
    .digest("hex");

const objectPath = (name: string) => `/storage/${name.split("/").map(encodeURIComponent).join("/")}`;

function signedUrl({ origin, now, world }: Signer, request: Pick<Signed, "method" | "path" | "checksum">) {
  const date = new Date(now()).toISOString().replace(/[-:]|\.\d+/g, "");
  const expires = String(world.signing.seconds);
  const query = new URLSearchParams({
    "X-Amz-Date": date,
    "X-Amz-Expires": expires,
    "X-Amz-Signature": signature({ ...request, date, expires }, world.signing),
  });
  return `${origin}${request.path}?${query}`;
}

/** An address under which the object can be read for a while. */
export const signedObjectUrl = (signer: Signer, name: string) =>
  signedUrl(signer, { method: "GET", path: objectPath(name) });

/** An address that takes exactly the file with this checksum (SHA-256, base64). */
export const signedUploadUrl = (signer: Signer, name: string, checksum: string) =>
  signedUrl(signer, { method: "PUT", path: objectPath(name), checksum });

/** When an address runs out, in the form in which replies name it. */
export const signedUntil = ({ now, world }: Omit<Signer, "origin">) =>
  new Date(Math.floor(now() / 1000) * 1000 + world.signing.seconds * 1000).toISOString();

export function isSignedNow(
  url: URL,
  request: Pick<Signed, "method" | "checksum">,
  signer: Omit<Signer, "origin">,
) {
  const value = (name: string) => url.searchParams.get(`X-Amz-${name}`) ?? "";
  const [date, expires] = [value("Date"), value("Expires")];
  const expected = signature({ ...request, path: url.pathname, date, expires }, signer.world.signing);
  const given = Buffer.from(value("Signature"));
  if (given.length !== expected.length || !timingSafeEqual(given, Buffer.from(expected))) return false;
  const signedAt = Date.parse(date.replace(/^(\d{4})(\d\d)(\d\dT\d\d)(\d\d)(\d\dZ)$/, "$1-$2-$3:$4:$5"));
  return signer.now() < signedAt + Number(expires) * 1000;
}
