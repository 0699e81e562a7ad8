/** "…, sio ya Dar", "not the old one from November", "isikatwe HL-0376", up to what it is instead */
const DENIED =
  /(?<!\p{L})(?:sio|siyo|si|wala|not|badala ya|instead of|rather than|(?:i|u|zi|ya)si\p{L}+e)\s+(?:[^,.;]|[,.](?=\d))*?(?=[,.;](?!\d)|\s+(?:ni|iwe|bali|but)\s|$)/giu;

/** What a text says is so, with blanks in place of what it denies: everything else stands where it stood. */
export function withoutDenied(words: string): string {
  return words.replace(DENIED, (denied) => ' '.repeat(denied.length));
}
