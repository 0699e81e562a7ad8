/**
 * Caches what `read` returns for each record or list, because lists are searched and drawn at every keystroke. Data
 * from the server is never changed in place.
 */
export function memoizeByObject<Source extends object, Result extends object | string>(
  read: (source: Source) => Result,
): (source: Source) => Result {
  const known = new WeakMap<Source, Result>();
  return (source) => {
    const before = known.get(source);
    if (before !== undefined) return before;
    const result = read(source);
    known.set(source, result);
    return result;
  };
}
