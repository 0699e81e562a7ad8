/**
 * Builds the path of a server call, such as apiPath`/trips/${id}/routes`. Each value is encoded as one segment, so
 * that an id with a slash, a question mark or a space can't lead to another record or add a query.
 */
export function apiPath(texts: TemplateStringsArray, ...ids: readonly (string | number)[]): string {
  return texts.reduce((path, text, index) => path + pathSegment(ids[index - 1] ?? '') + text);
}

/** Encodes one path segment. "." and ".." would otherwise change the path. */
function pathSegment(id: string | number): string {
  const segment = encodeURIComponent(String(id).trim());
  return segment === '.' || segment === '..' ? segment.replaceAll('.', '%2E') : segment;
}
