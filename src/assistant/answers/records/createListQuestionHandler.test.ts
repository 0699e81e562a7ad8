/*
 * Runs the list handler on a small list of costs held in memory, and checks the wording of its
 * replies against patterns. A second test sorts balances directly with the comparator. Both guard
 * the rule that dollars are not weighed against shillings as if they were the same.
 */
import { createListQuestionHandler } from './createListQuestionHandler';
import { buildCurrencyAmount, createAmountComparator, type Money, type RecordList } from './recordList';

interface Cost {
  readonly type: string;
  readonly truck: string;
  readonly driver: readonly [name: string, phone: string];
  readonly amount: number;
  readonly currency?: 'USD';
  readonly isPaid?: true;
}

const costs: RecordList<Cost> = {
  title: 'Gharama',
  moduleId: 'expenses',
  // The rows are chosen for the cases below: two drivers share a name but not a phone, so three
  // are counted, and the only dollar amount is a smaller number than any in shillings.
  read: async () => [
    { type: 'diesel', truck: 'T 101 AAA', driver: ['Frank Minja', '1'], amount: 300 },
    { type: 'diesel', truck: 'T 102 BBB', driver: ['Frank Minja', '2'], amount: 100, isPaid: true },
    { type: 'tyres', truck: 'T 101 AAA', driver: ['Frank Minja', '1'], amount: 200 },
    { type: 'toll', truck: 'T 103 CCC', driver: ['Asha Maro', '3'], amount: 50, currency: 'USD' },
  ],
  only: [
    { diesel: ['za diesel', ({ type }) => type === 'diesel'], tyres: ['za matairi', ({ type }) => type === 'tyres'] },
    { paid: ['zilizolipwa', ({ isPaid }) => isPaid === true] },
  ],
  of: { truck: ({ truck }) => [truck], driver: ({ driver }) => driver },
  moneyOf: ({ amount, currency = 'TZS' }) => buildCurrencyAmount(amount, currency),
  lineOf: ({ truck, type, isPaid }) => `${truck} · ${type} · ${isPaid ? 'imelipwa' : 'bado'}`,
  cellsOf: (cost) => ({ ...cost }),
};

// Diesel comes to 300 + 100 = 400 and tyres to 200, so diesel is 200 or 100% more. The diesel of T
// 102 BBB is 100 of those 400, hence 25% and one of two.
test.each([
  [
    'two kinds have a sum each',
    { says: ['diesel', 'tyres', 'amount'] },
    /za diesel: 2 · TZS 400\n• za matairi: 1 · TZS 200/,
  ],
  [
    'and what lies between them',
    { says: ['diesel', 'tyres', 'compare'] },
    /Tofauti: za diesel TZS 200 zaidi \(\+100%\)$/,
  ],
  [
    'so have two trucks',
    { says: ['diesel', 'compare'], plates: ['T 101 AAA', 'T 102 BBB'] },
    /Tofauti: T 101 AAA TZS 200 zaidi/,
  ],
  [
    'dollars are no fewer shillings',
    { says: ['trucks', 'least'] },
    /T 102 BBB: TZS 100 · 1\n\n.*T 101 AAA.*\n.*T 103 CCC: USD 50/,
  ],
  ['two people may have one name', { says: ['drivers', 'count'] }, /madereva 3/],
  ['a part is one of the same kind', { says: ['diesel', 'share'], plate: 'T 102 BBB' }, /25% ya pesa · 1 kati ya 2/],
  [
    'what only stands otherwise is no "none"',
    { says: ['tyres', 'paid'], plate: 'T 101 AAA' },
    /hakuna\.\n\n.*\n• T 101 AAA · tyres · bado$/,
  ],
])('%s', async (_, asked, reply) => {
  expect((await createListQuestionHandler(costs)('', { names: [], ...asked })).message).toMatch(reply);
});

// Balances in two currencies are compared by their shillings.
const balance = (tzs: number, usd: number): Money => ({ tzs, usd, worth: tzs });

// Dollar balances come after the shillings above zero in both orders. With "most" they still stand
// before zero and the negative one; with "least" they come last, the smaller first.
test.each([
  ['most', ['900 0', '100 0', '0 25000', '0 400', '0 0', '-50 0']],
  ['least', ['-50 0', '0 0', '100 0', '900 0', '0 400', '0 25000']],
] as const)('sorts balances in shillings and dollars by "%s"', (word, expected) => {
  const balances = [
    balance(0, 0),
    balance(0, 400),
    balance(-50, 0),
    balance(100, 0),
    balance(0, 25_000),
    balance(900, 0),
  ];
  expect(balances.sort(createAmountComparator({}, [word])).map(({ tzs, usd }) => `${tzs} ${usd}`)).toEqual(expected);
});
