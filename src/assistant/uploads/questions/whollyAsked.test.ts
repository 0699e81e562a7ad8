/*
 * Puts questions to two small files, a list of costs and an account statement, and checks the
 * reply by a piece of its text. A question with a word or sense that the lines can't account for
 * has to give null, so that it is left to others.
 */
import type { FileEntry } from './fileEntries';
import { tellWhollyAsked } from './whollyAsked';

const costOf = (name: string, truck: string, amount: number, day: string, more = {}): FileEntry => ({
  ...{ name, truck, amount, day, currency: 'TZS', isInBooks: false, paidFrom: 'imelipwa kutoka Petty cash Tunduma' },
  ...more,
});
/**
 * Two lines share T 726 DLK, so "ya 726" adds up 180,000 + 12,000 = 192,000. Only "tairi" is in
 * the books, and the empty truck of "chai" is what makes it an office cost.
 */
const FILE = {
  title: 'gharama.xlsx',
  entries: [
    costOf('mizani', 'T 619 DKW', 60_000, '2026-12-27'),
    costOf('tairi', 'T 726 DLK', 180_000, '2026-12-28', { isInBooks: true }),
    costOf('kubadili oil', 'T 103 DNG', 150_000, '2026-12-29'),
    costOf('parking mbeya', 'T 726 DLK', 12_000, '2026-12-29'),
    costOf('chai', '', 9000, '2026-12-29'),
  ],
};

test.each([
  ['ya 726 ni ngapi jumla?', /mistari 2, jumla TZS 192,000/],
  ['tairi ilikuwa ya gari gani?', /mistari 1, .*\n• tairi .* T 726 DLK/],
  ['kuna ambayo tumeshaweka?', /zilizopo kwenye mfumo ni 1 kati ya 5:\n• tairi/],
  ['has 103 been entered', /^Bado, haipo kwenye mfumo:\n• kubadili oil/],
  ['total for 619 and 103', /TZS 210,000/],
  ['was the parking paid?', /imelipwa kutoka Petty cash Tunduma:\n• parking/],
  ['which ones are double?', /hakuna iliyojirudia/],
  ['is 381 on their list?', /hakuna/],
  ['za ofisi tu ni ngapi humo?', /mistari 1, jumla TZS 9,000/],
])('a question of which every word is known is asked of the open file: %s', (asked, answer) => {
  expect(tellWhollyAsked(asked, FILE)).toMatch(answer);
});

// These fail for different reasons: a plate beside a town asks where the truck is, and a sum over
// a whole month needs more than this file.
test.each([
  '726 iko wapi?',
  'T 726 DLK bado iko Mbeya?',
  'cash iliyopo mbeya ni ngapi?',
  'dereva wa 103 nani',
  'gharama za mwezi huu ni ngapi',
  'jumla bila tairi?',
  'ya 726 ni 190,000',
])('anything else is left to others: %s', (said) => {
  expect(tellWhollyAsked(said, FILE)).toBeNull();
});

/**
 * Money out is negative here, though the sums expected below carry no minus.
 */
const paidOut = (name: string, amount: number): FileEntry => ({
  name,
  amount: -amount,
  currency: 'TZS',
  isInBooks: false,
});
const STATEMENT = {
  ...{ title: 'statement', isOfAccount: true as const, isSpokenOf: true },
  entries: [
    paidOut('OWNERS WEEKLY SHARE', 48_000_000),
    paidOut('TRF MOROGORO DIESEL CLINIC', 2_000_000),
    paidOut('SEND MONEY C SWAI MILEAGE', 270_000),
  ],
};

test.each([
  ['Morogoro tumewapa ngapi hapo?', 'TZS 2,000,000'],
  ['wamiliki wa malori wamepata ngapi?', 'TZS 48,000,000'],
  ['posho za madereva humo zimefika ngapi?', 'TZS 270,000'],
  // What is owed, or was in another month, only the books have.
  ['Morogoro wanatudai ngapi?', null],
  ['Morogoro tumewapa ngapi mwezi uliopita?', null],
])('a statement tells what its lines come to that each word of a question means: %s', (asked, sum) => {
  // No reply gives null, and a reply with another sum gives false, so a wrong sum can't pass for a
  // missing one.
  expect(tellWhollyAsked(asked, STATEMENT)?.includes(`mistari 1, jumla ${sum}`) ?? null).toBe(sum && true);
});
