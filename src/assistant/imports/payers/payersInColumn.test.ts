/*
 * Checks of which lines a message about payment is said, when the sheet has a column that tells
 * who paid. paidAsColumnSays turns the message and the column into a predicate, and each case
 * filters the same column with it.
 */
import { payersOf } from './linePayer';
import { paidAsColumnSays } from './payersInColumn';

const PAYERS = payersOf([
  { id: 'dar', account_name: 'Petty cash Dar es Salaam' },
  { id: 'tunduma', account_name: 'Petty cash Tunduma' },
]);
/**
 * Three different entries beside a blank one make the column differ, so a general message passes
 * over the two lines that name a till of their own.
 */
const COLUMN = ['driver', 'petty Tunduma', '', 'petty DSM'].map((paidFrom) => ({ paidFrom }));

test.each([
  ['zilizolipwa na dereva tumemrudishia petty cash Dar', ['driver']],
  ['those paid by the driver came from petty cash Dar', ['driver']],
  // In general, it is said of those of which the column tells no account.
  ['petty cash Dar', ['driver', '']],
  ['zote petty cash Dar', ['driver', 'petty Tunduma', '', 'petty DSM']],
])('"%s" is said of the lines paid by %j', (words, paid) => {
  const isPaidSo = paidAsColumnSays(words, COLUMN, PAYERS);
  expect(COLUMN.filter(isPaidSo).map(({ paidFrom }) => paidFrom)).toEqual(paid);
});

test.each([
  ['matengenezo ya wiki. za cash zimetoka petty cash Dar', ['cash - fundi Juma']],
  ['the cash jobs were paid from petty cash Tunduma', ['cash - fundi Juma']],
  ['fundi Juma amelipwa na petty cash Dar', ['cash - fundi Juma']],
  ['zimelipwa na petty cash Dar', ['cash - fundi Juma', undefined]],
])('"%s", where only some lines say that they were paid, is said of %j', (words, paid) => {
  // With one distinct entry the column doesn't differ, so a general message covers the blank line
  // too, while a word such as "cash" or "fundi" picks the first line alone.
  const files = [{ paidFrom: 'cash - fundi Juma' }, {}];
  expect(files.filter(paidAsColumnSays(words, files, PAYERS)).map(({ paidFrom }) => paidFrom)).toEqual(paid);
});
