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
