/** Adds a query parameter, unless the path already has it. */
export function withQueryParameter(path: string, name: string, value: string): string {
  if (new RegExp(`[?&]${name}=`, 'i').test(path)) return path;
  return `${path}${path.includes('?') ? '&' : '?'}${name}=${value}`;
}
