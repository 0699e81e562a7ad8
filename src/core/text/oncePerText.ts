const KEPT_MS = 10_000;

/**
 * Reads a text only once, however many ask for it in a row: each kind of money looks at the same message. It is soon read
 * anew, since "leo" is another day tomorrow.
 */
export function oncePerText<Result>(read: (text: string) => Result): (text: string) => Result {
  let [known, since] = [new Map<string, Result>(), 0];
  return (text) => {
    if (Math.abs(Date.now() - since) > KEPT_MS) [known, since] = [new Map(), Date.now()];
    const before = known.get(text);
    if (before !== undefined) return before;
    const result = read(text);
    known.set(text, result);
    return result;
  };
}
