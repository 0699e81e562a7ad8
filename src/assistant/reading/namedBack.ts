/** "Sijachukua: "vipuri".": the reply names what was said, but isn't in what it tells or does. */
export function namedBack(notDone: 'Sijachukua' | 'Sijazingatia', words: readonly string[]): readonly string[] {
  return words.length > 0 ? [`${notDone}: ${words.map((word) => `"${word}"`).join(', ')}.`] : [];
}
