/** The file as a field of a form. On a phone the request itself reads it from the device. */
export const formFile = async (uri: string, name: string, type: string) =>
  ({ uri, name, type }) as unknown as Blob;
