/** What React Native's forms have besides those of browsers. */
type NativeForm = {
  append: (field: string, file: { uri: string; name: string; type: string }) => void;
  getParts: () => { uri?: string; headers: Record<string, string> }[];
};

/** Adds the one file of a form. On a phone the request itself reads it from the device. */
export async function addFile(form: FormData, field: string, uri: string, name: string, type: string) {
  const native = form as unknown as NativeForm;
  native.append(field, { uri, name, type });
  // React Native would send the name percent-encoded, and no server undoes that. Browsers send it like this.
  const filename = name.replace(/["\r\n]/g, encodeURIComponent);
  const disposition = { "content-disposition": `form-data; name="${field}"; filename="${filename}"` };
  const getParts = native.getParts.bind(form);
  native.getParts = () =>
    getParts().map((part) => (part.uri ? { ...part, headers: { ...part.headers, ...disposition } } : part));
}
