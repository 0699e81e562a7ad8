/**
 * Builds the path of a server call. Each value becomes one encoded segment, so that an id with a
 * slash, a question mark or a blank in it can never name another record or add a query:
 * apiPath`/suppliers/${id}/plans`.
 */
export function apiPath(texts: TemplateStringsArray, ...ids: readonly (string | number)[]): string {
  return texts.reduce((path, text, index) => path + pathSegment(ids[index - 1] ?? '') + text);
}

/** One path segment; "." and ".." would otherwise climb out of the path. */
function pathSegment(id: string | number): string {
  const segment = encodeURIComponent(String(id).trim());
  return segment === '.' || segment === '..' ? segment.replaceAll('.', '%2E') : segment;
}
