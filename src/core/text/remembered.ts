/** Of single words */
const MOST = 5_000;

/** A reader that is asked about the same texts again and again, and reads each of them once. */
export function remembered<T>(read: (text: string) => T, most = MOST): (text: string) => T {
  const known = new Map<string, T>();
  return (text) => {
    const before = known.get(text);
    if (before !== undefined || known.has(text)) return before as T;
    if (known.size >= most) known.clear();
    const told = read(text);
    known.set(text, told);
    return told;
  };
}
