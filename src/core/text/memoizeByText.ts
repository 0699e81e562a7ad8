const KEPT_MS = 10_000;

/**
 * Caches what `read` returns, because several parts of the chat read the same message. Only for ten seconds, since
 * "leo" (today) soon means another day.
 */
export function memoizeByText<Result>(read: (text: string) => Result): (text: string) => Result {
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
