import { payersOf } from './linePayer';
import { paidAsColumnSays } from './payersInColumn';

const PAYERS = payersOf([
  { id: 'dar', account_name: 'Petty cash Dar es Salaam' },
  { id: 'tunduma', account_name: 'Petty cash Tunduma' },
]);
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
