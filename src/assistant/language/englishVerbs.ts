/** Each verb that bends by more than an ending: as it is called, what somebody did, and what was done. */
const UNRULY = (
  'begin began begun, break broke broken, bring brought, buy bought, come came, drive drove driven, eat ate eaten, get got gotten, ' +
  'give gave given, go went gone, hold held, keep kept, leave left, lend lent, lose lost, make made, pay paid, ' +
  'run ran, sell sold, send sent, spend spent, take took taken, withdraw withdrew withdrawn, write wrote written'
)
  .split(', ')
  .map((forms) => forms.split(' '));

const formsOfUnruly = (word: string) => UNRULY.find((forms) => forms.includes(word));

/** "Arrive", "arrived", "carry": what was done, in each way in which it may be spelled. */
export function doneForms(word: string): readonly string[] {
  const unruly = formsOfUnruly(word);
  return unruly
    ? unruly.slice(1)
    : [word, `${word}d`, `${word}ed`, `${word}${word.slice(-1)}ed`, word.replace(/y$/, 'ied')];
}

/** "Carries", "carrying", "travelled", "sold": how the verb may be called. */
export function baseForms(word: string): readonly string[] {
  const [unruly] = formsOfUnruly(word) ?? [];
  if (unruly) return [unruly];
  const [, stem = ''] = /^([a-z]{3,}?)(?:ing|ed|es|s)$/.exec(word) ?? [];
  return stem ? [stem, `${stem}e`, stem.replace(/([a-z])\1$/, '$1'), stem.replace(/i$/, 'y')] : [];
}
