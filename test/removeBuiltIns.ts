/**
 * Removes from Node.js what Hermes, the JavaScript engine of phones, lacks. Otherwise, code that needs it would pass its
 * tests and fail on phones.
 */
const missing: readonly (readonly [owner: object, names: string])[] = [
  [globalThis, 'Atomics Float16Array SharedArrayBuffer Temporal'],
  [Array, 'fromAsync'],
  [Array.prototype, 'toSorted'],
  [Object.getPrototypeOf(Uint8Array.prototype), 'toReversed toSorted with'],
  [Uint8Array, 'fromBase64 fromHex'],
  [Uint8Array.prototype, 'setFromBase64 setFromHex toBase64 toHex'],
  [ArrayBuffer.prototype, 'resize transfer transferToFixedLength'],
  [Map.prototype, 'getOrInsert getOrInsertComputed'],
  [WeakMap.prototype, 'getOrInsert getOrInsertComputed'],
  [RegExp, 'escape'],
  [Intl, 'DisplayNames DurationFormat ListFormat Locale PluralRules RelativeTimeFormat Segmenter supportedValuesOf'],
  [Intl.DateTimeFormat.prototype, 'formatRange formatRangeToParts'],
  [Intl.NumberFormat.prototype, 'formatRange formatRangeToParts'],
];

for (const [owner, names] of missing) {
  for (const name of names.split(' ')) Reflect.deleteProperty(owner, name);
}

// Hermes has it, but its matches have no named groups.
Reflect.deleteProperty(RegExp.prototype, Symbol.matchAll);

/** Hermes reads only ISO dates and those of `toString` and `toUTCString`, and "0000-00-00" is a date for it. */
const { parse } = Date;
function parseLikeHermes(text: string): number {
  if (!/^(?:\d{4}-\d\d-\d\d(?:[T ]\d.*)?|(?:Sun|Mon|Tue|Wed|Thu|Fri|Sat),? .*)$/.test(text)) return Number.NaN;
  const time = parse(text);
  const [, year, month, day, clock] = /^(\d{4})-(\d\d)-(\d\d)(.*)$/.exec(text) ?? [];
  if (!year || !Number.isNaN(time)) return time;
  return new Date(parse(`${year}-01-01${clock}`)).setUTCMonth(Number(month) - 1, Number(day));
}
Date.parse = parseLikeHermes;
globalThis.Date = new Proxy(Date, {
  construct(date, given, target) {
    const [text] = given;
    return Reflect.construct(date, typeof text === 'string' ? [parseLikeHermes(text)] : given, target);
  },
});
