export async function putFile(uri: string, address: string, headers: Record<string, string>) {
  const file = await (await fetch(uri)).blob();
  // The browser would name the type of a typed piece in a header that the signature does not cover.
  const { status } = await fetch(address, { method: "PUT", headers, body: file.slice(0, file.size, "") });
  return status;
}
