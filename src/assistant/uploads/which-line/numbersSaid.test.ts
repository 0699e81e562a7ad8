/*
 * Runs typed remarks through withNumbersSaid and then withEndsNumbered, and compares the result
 * with wording that names each line as "mstari 2 na 3". The rows below the inner comment expect
 * their words back unchanged, since the numbers there are days, amounts, counts or numbers the
 * list lacks.
 */
import { withEndsNumbered, withNumbersSaid } from './numbersSaid';

test.each([
  ['line no. 5 = bank charges', 'line 5 = bank charges'],
  ['namba 2 kodi ya ofisi, l4 puuza', 'mstari 2 kodi ya ofisi, mstari 4 puuza'],
  ['Na. 3, ile ya Dar, ni kodi', 'mstari 3, ile ya Dar, ni kodi'],
  ['post 1, 3 na 5 tu', 'post mstari 1, 3 na 5 tu'],
  ['mstari 2 mpaka 4 ni bank charge', 'mstari 2 na 3 na 4 ni bank charge'],
  ['2 na 3 puuza', 'mstari 2 na 3 puuza'],
  ['puuza 2 na 3', 'puuza mstari 2 na 3'],
  ['3 ni kodi ya ghala, 4 usiweke', 'mstari 3 ni kodi ya ghala, mstari 4 usiweke'],
  ['#3 toa, na. 4 ni maji', 'mstari 3 toa, mstari 4 ni maji'],
  ['no 4 ni T 103 DQC', 'mstari 4 ni T 103 DQC'],
  ['pos 4 bado', 'mstari 4 bado'],
  ['weka zote isipokuwa no 4', 'weka zote isipokuwa mstari 4'],
  ['S/N 5 T 919 DBP', 'mstari 5 ni T 919 DBP'],
  ['na 5 ni T 919 DBP na 4 toa', 'mstari 5 ni T 919 DBP na mstari 4 toa'],
  ['hizo mbili za mwisho ni tozo', 'mstari 4 na 5 ni tozo'],
  ['acha ya mwisho', 'acha mstari 5'],
  ["line 2 (T 229 DFC) don't put it", "line 2 don't put it"],
  ['leave out the first two lines', 'leave out mstari 1 na 2'],
  // Days and amounts are no lines.
  ['mstari 2 hadi 4 Okt', 'mstari 2 hadi 4 Okt'],
  ['300 ni ya chai', '300 ni ya chai'],
  ['malipo ya mwisho wa mwezi', 'malipo ya mwisho wa mwezi'],
  ['vocha na. 4 ni ya chai', 'vocha na. 4 ni ya chai'],
  ['na 3 zingine ni za Kopa', 'na 3 zingine ni za Kopa'],
  ['no 9 ni ya chai', 'no 9 ni ya chai'],
  ['2,500 ni ya chai', '2,500 ni ya chai'],
])('"%s" is "%s"', (said, words) => {
  // The list decides what counts as a line: 9 and 300 aren't in it, so "no 9" and "300 ni" stay as
  // typed. Ends are counted from it too, so "ya mwisho" becomes 5 and "hizo mbili za mwisho"
  // becomes 4 and 5.
  const numbers = [1, 2, 3, 4, 5];
  expect(withEndsNumbered(withNumbersSaid(said, numbers), numbers)).toBe(words);
});
