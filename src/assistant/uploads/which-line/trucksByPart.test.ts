/*
 * Checks that three digits behind a word of exclusion grow into the full plate of the one truck
 * that has them, and stay as they are otherwise.
 */
import { withTrucksLeftOut } from './trucksByPart';

const LINES = [
  { line: 1, words: '', amount: 690_000, truck: 'T 671 DXT', day: '2026-12-28' },
  { line: 2, words: '', amount: 45_000, truck: 'T 742 DZG', day: '2026-12-27' },
  { line: 3, words: '', amount: 1_170_000, dollars: 450, truck: 'T 450 DAB', day: '2026-12-27' },
];

// An undefined second value falls back to the input through the default parameter, which means
// "unchanged".
test.each([
  ['post zote kasoro ya 671', 'post zote kasoro ya T 671 DXT'],
  ['weka zote isipokuwa 742 na 671', 'weka zote isipokuwa T 742 DZG na T 671 DXT'],
  // An amount, a truck that the list lacks, and a whole plate
  ['post zote kasoro ya 450', undefined],
  ['post zote kasoro ya 105', undefined],
  ['post zote kasoro ya 671 DXT', undefined],
])('"%s" leaves out what it names: "%s"', (words, said = words) => expect(withTrucksLeftOut(words, LINES)).toBe(said));
