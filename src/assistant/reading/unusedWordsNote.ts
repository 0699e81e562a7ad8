/** Tells the user which words the assistant didn't use: 'Sijachukua: "vipuri".' (I left out "spare parts"). */
export function unusedWordsNote(notDone: 'Sijachukua' | 'Sijazingatia', words: readonly string[]): readonly string[] {
  return words.length > 0 ? [`${notDone}: ${words.map((word) => `"${word}"`).join(', ')}.`] : [];
}
