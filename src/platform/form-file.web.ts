/**
 * Fetches the whole content first, since a browser's form takes a file and not an address.
 */
export async function addFile(form: FormData, field: string, uri: string, name: string, type: string) {
  form.append(field, new File([await (await fetch(uri)).blob()], name, { type }));
}
