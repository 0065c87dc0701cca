export const formFile = async (uri: string, name: string, type: string) =>
  new File([await (await fetch(uri)).blob()], name, { type });
