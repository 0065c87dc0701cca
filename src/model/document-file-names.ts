import {
  type DocumentFormat,
  type DocumentFormatDefinition,
  documentFormatDefinitions,
} from "./document-formats";

export const documentFormatDisplayNames = documentFormatDefinitions.map(({ displayName }) => displayName);

export const documentFormatDefinition = (format: DocumentFormat) =>
  documentFormatDefinitions.find((definition) => definition.format === format);

/** The longest first: "novel.kepub.epub" is a KEPUB, though it ends like an EPUB. */
const knownExtensions = documentFormatDefinitions
  .flatMap((definition) => definition.extensions.map((extension) => ({ definition, extension })))
  .sort((a, b) => b.extension.length - a.extension.length);

/** What a file is by its name, and the extension that says so. */
export function documentFileDefinition(fileName: string) {
  const name = fileName.trim().toLowerCase();
  const known = knownExtensions.find(({ extension }) => name === extension || name.endsWith(`.${extension}`));
  return known ? { ...known.definition, extension: known.extension } : null;
}

export const documentFormatFromFileName = (fileName: string): DocumentFormatDefinition | null => {
  const format = documentFileDefinition(fileName)?.format;
  return (format && documentFormatDefinition(format)) ?? null;
};

/** The file's name without what tells its format. */
export function documentFileStem(fileName: string) {
  const extension = documentFileDefinition(fileName)?.extension;
  return extension ? fileName.slice(0, -(extension.length + 1)) : fileName.replace(/\.[^.]*$/, "");
}

/** Systems that do not know a file's type give a general one, or none. */
export function isDocumentContentTypeAllowed(
  { contentType: expected, contentTypeAliases }: DocumentFormatDefinition,
  contentType: string | null | undefined,
) {
  if (!contentType) return true;
  const type = contentType.split(";")[0]?.trim().toLowerCase() ?? "";
  return type === "application/octet-stream" || type === expected || contentTypeAliases.includes(type);
}

export const isCanonicalDocumentObjectExtension = (extension: string) =>
  documentFormatDefinitions.some(({ canonicalExtension }) => canonicalExtension === extension);

/** The list that a file picker takes. */
const acceptList = (definitions: readonly DocumentFormatDefinition[]) =>
  [
    ...new Set(
      definitions.flatMap(({ extensions, contentType, contentTypeAliases }) => [
        ...extensions.map((extension) => `.${extension}`),
        contentType,
        ...contentTypeAliases,
      ]),
    ),
  ].join(",");

export const documentFileAccept = acceptList(documentFormatDefinitions);
export const bookFileAccept = acceptList(documentFormatDefinitions.filter(({ format }) => format !== "md"));
