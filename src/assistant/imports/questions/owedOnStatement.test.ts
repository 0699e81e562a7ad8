/*
 * Checks what a supplier's statement is said to come to, how a claim of theirs is held against the
 * books, and how payments printed on single lines are carried into the rows. The sessions hold
 * just the fields that each case needs, hence the casts.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { tellAgreement } from '@/assistant/imports/suppliers/notOnPaper';
import { withPaidOnPaper } from '@/assistant/imports/suppliers/otherRest';
import { tellOwedOnStatement } from './owedOnStatement';

const open = {
  ...{ isStatement: true, supplierLabel: 'Mkuki Energies', credits: ['2026-10-12 Receipt TZS 300,000'] },
  rows: [{ file: { total: 500_000 } }, { file: { total: 250_000 } }],
} as unknown as ExpenseImportSession;

/** "Imelipwa 500,000 · Baki 0", "100,000 · 150,000" */
const withPaid = {
  ...open,
  ...{
    credits: [],
    rows: [{ file: { total: 500_000, owedOnPaper: 0 } }, { file: { total: 250_000, owedOnPaper: 150_000 } }],
  },
} as unknown as ExpenseImportSession;

// The first session is charged 750,000 less a receipt of 300,000. In the second the lines
// themselves show 500,000 and 100,000 as paid, which leaves 150,000.
it.each([
  ['tunadaiwa kiasi gani kwa mujibu wao?', open, 'TZS 450,000'],
  ['wanatudai ngapi kwa hizo gari za kwenye list?', withPaid, 'TZS 150,000'],
  ['zipi wamesema tumelipa?', withPaid, 'TZS 600,000'],
  ['tunadaiwa na nani?', open, undefined],
  // An amount that can't be read leaves the sum open.
  ['tunadaiwa kiasi gani kwa mujibu wao?', { ...open, credits: ['Receipt'] }, undefined],
])('"%s" tells what a statement comes to', (words, session, owed) => {
  // The first amount in the text is the one compared; `undefined` stands for no answer.
  expect(tellOwedOnStatement(words, session)?.match(/TZS [\d,]+/)?.[0]).toBe(owed);
});

// A claim of 14.5m is 12,000 off the books and still gets a yes, so rounded figures must pass;
// 12.7m is 1,788,000 off and gets a no.
it.each([
  [
    'gurudumu wananidai hela, wanasema 12.7m. kweli?',
    /^Hapana\. .* TZS 14,488,000, wao TZS 12,700,000: tofauti TZS 1,788,000/,
  ],
  ['wanasema tunadaiwa 14.5m, sawa?', /^Ndio\. .* TZS 14,488,000\./],
  ['tunalingana nao?', /^Kwenye vitabu tunadaiwa na Gurudumu Tyres TZS 14,488,000\./],
])('"%s", of a supplier who lists orders, holds what they claim against all that the books owe them', (words, told) => {
  const orders = { isStatement: true, supplierLabel: 'Gurudumu Tyres', owedOnOrders: 14_488_000 };
  const file = { title: 'x.xlsx', entries: [] };
  expect(tellAgreement(words, orders as unknown as ExpenseImportSession, file)).toMatch(told);
});

it('takes what the supplier calls paid for paid, so that it is asked from where before any of it is booked as owed', () => {
  // Nothing left on paper means paid, 150,000 left of 250,000 means 100,000 paid in part, and
  // lines without such a figure get neither mark.
  const read = [...withPaid.rows, ...open.rows].map(({ file }) => withPaidOnPaper(file));
  expect(read.map(({ isPaid, partPaid }) => isPaid ?? partPaid)).toEqual([true, 100_000, undefined, undefined]);
});

it('takes what was kept back of wages for no cost', () => {
  const [, wages] = withPaid.rows;
  // With `false`, the cost shrinks to what was paid out: 250,000 less the 150,000 kept back.
  expect(wages && withPaidOnPaper(wages.file, false)).toMatchObject({ total: 100_000, unitPrice: 100_000 });
});
