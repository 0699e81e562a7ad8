/**
 * Reads each record, or each list of them, only once: lists are searched and drawn again with every
 * keystroke, while what the server sent is never changed in place.
 */
export function oncePer<Source extends object, Result extends object | string>(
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
