/*
 * Checks that withoutReasonOfLine cuts the reason told behind an order for a numbered line, so
 * that its words are not taken for another line.
 */
import { withoutReasonOfLine } from './reasonOfLine';

// A reason goes together with the break before it, so the full stop before "mstari 2" stays.
test.each([
  ['toa mstari 6, dereva alilipa mwenyewe', 'toa mstari 6'],
  ['mstari 9 puuza, benki imekosea inarudisha', 'mstari 9 puuza'],
  ['toa mstari 5 pia, bado haina invoice', 'toa mstari 5 pia'],
  ['toa mstari 8 kwa sababu dereva alilipa. mstari 2 ni 30,000', 'toa mstari 8. mstari 2 ni 30,000'],
  ['mstari 3 ni 45,000, fundi alikosea', 'mstari 3 ni 45,000'],
  ['mstari 4 usiweke, wamerudia ile ya mstari 2', 'mstari 4 usiweke'],
])('what is told of a line behind "%s" is about no other one', (words, order) => {
  expect(withoutReasonOfLine(words)).toBe(order);
});

// Here the second clause may concern other lines or change the same one again; "toa 800,000"
// numbers no line at all.
test.each([
  'toa mstari 6, zingine weka',
  'toa mstari 6, T 402 DAB ilikuwa 30,000',
  'toa mstari 6, zimelipwa na petty cash Dar',
  'mstari 3 ni 45,000, imelipwa na Fundi',
  'mstari 3 ni 45,000, ilikuwa parking',
  'mstari 5 ni mauzo ya matairi, mteja alilipa cash',
  'toa 800,000 petty cash Dar, dereva alilipa',
])('"%s" is left as it is', (words) => {
  expect(withoutReasonOfLine(words)).toBe(words);
});
