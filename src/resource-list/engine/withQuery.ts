/** Adds a parameter to the query of a path, unless the path names it already. */
export function withQuery(path: string, name: string, value: string): string {
  if (new RegExp(`[?&]${name}=`, 'i').test(path)) return path;
  return `${path}${path.includes('?') ? '&' : '?'}${name}=${value}`;
}
