/*
 * Checks how corrected amounts and spoken rates turn into shillings for lines in another currency.
 * The fixtures hold just the fields that the functions read, hence the casts. Lines with a known
 * rate keep their original amount beside the shillings; the one that waits has `currency` and no
 * rate yet.
 */
import type { ExpenseImportRow, ExpenseImportSession } from '@/assistant/imports/importTypes';
import { askIfSoLittle, editExchanged, inShillings, rateFor } from './exchangedLines';

const file = { description: 'Road toll (ZMW 600)', qty: 1, unitPrice: 60_000, total: 60_000 };
const inKwacha = { file: { ...file, exchanged: { currency: 'ZMW', total: 600, rate: 100 } } };
const inDollars = { file: { ...file, total: 260_000 }, dollars: { total: 100, rate: 2600 } };
const waiting = { file: { ...file, unitPrice: 1150, total: 1150, currency: 'ZMW' } };
const withoutAmount = { file: { ...file, total: 0, doubt: 'amount' }, dollars: { total: 0, rate: 2600 } };

test.each([
  [
    'kwacha',
    inKwacha,
    { total: 500 },
    50_000,
    { file: { exchanged: { total: 500 }, description: 'Road toll (ZMW 500)' } },
  ],
  ['shillings for kwacha', inKwacha, { total: 55_000 }, 55_000, { file: { exchanged: undefined } }],
  ['dollars', inDollars, { total: 130 }, 338_000, { dollars: { total: 130 } }],
  ['shillings for dollars', inDollars, { total: 390, currency: 'TZS' }, 390, { dollars: undefined }],
  ['shillings for one of those that wait', waiting, { total: 118 }, 135_700, { file: { exchanged: { rate: 118 } } }],
  ['shillings for one, called a price', waiting, { unitPrice: 118 }, 135_700, { file: { exchanged: { rate: 118 } } }],
  ['shillings for all that wait', waiting, { total: 130_000 }, 130_000, { file: { currency: undefined } }],
  ['the money of a line that waits', waiting, { total: 1200 }, 1200, { file: { currency: 'ZMW' } }],
  ['dollars, where none were known', withoutAmount, { total: 150 }, 390_000, { dollars: { total: 150 } }],
] as const)('a corrected amount is in %s', (_, row, edit, total, rest) => {
  const edited = editExchanged(row as unknown as ExpenseImportRow, edit);
  expect(edited.file.total).toBe(total);
  expect(edited).toMatchObject(rest);
});

// 30,000 makes about 26 shillings per kwacha, which still passes the wide BEYOND_REASON limits; 1
// doesn't.
test.each([
  [1, true],
  [130_000, false],
  [30_000, false],
])('TZS %d for a line of ZMW 1,150 is asked about: %s', (total, isAsked) => {
  const question = askIfSoLittle(waiting as unknown as ExpenseImportRow, { total, currency: 'TZS' });
  expect(question !== null).toBe(isAsked);
});

test.each(['rate ya dola 2610', 'bei ya dola 2610', 'price of a dollar is 2,610'])(
  '"%s" is the rate of all lines in dollars',
  (words) => {
    // This line already has its rate of 2600, and a newly told one still counts.
    const open = { rows: [inDollars] } as unknown as ExpenseImportSession;
    expect(rateFor(words, open)).toEqual({ currency: 'USD', rate: 2610 });
  },
);

test.each([
  ['alibadilisha shilingi 180,000 kupata hizo kwacha', { currency: 'MWK', rate: 1.5 }],
  ['mstari 1 ni shilingi 144,000', null],
  ['kila moja ni shilingi 90,000', null],
])('above two lines in kwacha, "%s" tells what all were worth: %j', (words, rate) => {
  const rows = [96_000, 24_000].map((total) => ({ file: { ...file, total, unitPrice: total, currency: 'MWK' } }));
  expect(rateFor(words, { rows } as unknown as ExpenseImportSession)).toEqual(rate);
});

test('what was paid of a bill in dollars becomes shillings with it, at each rate', () => {
  const bill = { file: { ...file, currency: 'USD', total: 310, unitPrice: 310, partPaid: 200 } };
  const open = { rows: [bill], systemExpenses: [] } as unknown as ExpenseImportSession;
  // The second rate starts from the shillings of the first: 200 of 310 becomes 520,000 of 806,000,
  // then 500,000 of 775,000.
  const paid = [2600, 2500].reduce((now, rate) => inShillings(now, { currency: 'USD', rate }), open);
  expect(paid.rows[0]?.file).toMatchObject({ total: 775_000, partPaid: 500_000 });
});
