/*
 * Runs `withFactorsSaid` on sessions of a single line and checks quantity, price, sum and the
 * words left over. Fuel lines may take figures from the words alone, while tyres and parking need
 * the paper's sum to confirm them. Where nothing is counted, the very same session comes back,
 * which `toBe` checks by identity.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { withFactorsSaid } from './factorsSaid';

const file = { description: 'Diesel', expenseTypeName: 'Diesel', truckHint: 'T 619 DKW', expenseDate: '2026-12-29' };
const lineOf = (type: string, figures: object) =>
  ({
    rows: [{ file: { ...file, description: type, ...figures }, expenseTypeLabel: type }],
    systemExpenses: [],
    routesCatalog: [],
  }) as unknown as ExpenseImportSession;

/**
 * 400 × 3,105 comes to this sum, and a quantity of 1 counts as not yet counted, so "lita 400"
 * alone gives 1,242,000 / 400 = 3,105.
 */
const PAID = { qty: 1, unitPrice: 1_242_000, total: 1_242_000 };
/**
 * The doubt keeps the total from serving as proof, so the sum has to come from the words: 180 ×
 * 3,105 = 558,900.
 */
const UNREAD = { qty: 1, unitPrice: 0, total: 0, doubt: 'amount' };

test.each([
  ['lita 400 kwa 3105', PAID, [400, 3105, 1_242_000], ''],
  ['it was 400 l, 3,105 each', PAID, [400, 3105, 1_242_000], ''],
  ['400 litres at 3,105', PAID, [400, 3105, 1_242_000], ''],
  ['bei ya lita ni 3105', PAID, [400, 3105, 1_242_000], ''],
  ['zilikuwa lita 400', PAID, [400, 3105, 1_242_000], ''],
  ['lita 390 kwa 3105', PAID, [390, 3105, 1_210_950], ''],
  [
    'ni 558,900, lita 180, tarehe 27. petty cash Tunduma',
    UNREAD,
    [180, 3105, 558_900],
    'tarehe 27. petty cash Tunduma',
  ],
  ['lita 180 bei 3105 kutoka fuel float', UNREAD, [180, 3105, 558_900], 'kutoka fuel float'],
  ['jumla 1,200,000', PAID, [1, 1_242_000, 1_242_000], 'jumla 1,200,000'],
  ['sio lita 400', PAID, [1, 1_242_000, 1_242_000], 'sio lita 400'],
])('"%s" makes the sum of a fill come true', (words, figures, expected, rest) => {
  const heard = withFactorsSaid(lineOf('Diesel', figures), words);
  const { qty, unitPrice, total } = heard.open.rows[0]?.file ?? {};
  expect([qty, unitPrice, total, heard.rest]).toEqual([...expected, rest]);
});

test('What comes to another amount than the paper is told beside it, and asked about where it is far off', () => {
  const [near, far] = ['lita 390 kwa 3105', 'lita 40 kwa 3105'].map(
    (words) => withFactorsSaid(lineOf('Diesel', PAID), words).open.rows[0],
  );
  // 390 × 3,105 = 1,210,950 replaces the total, and the paper's 1,242,000 is kept beside it.
  expect([near?.onPaper, near?.file.doubt]).toEqual([1_242_000, undefined]);
  expect([far?.file.doubt, far?.file.amounts]).toEqual(['amount', [124_200, 1_242_000]]);
});

test('Only what comes to the very sum of tyres counts them', () => {
  const tyres = lineOf('Tyres', { qty: 1, unitPrice: 2_600_000, total: 2_600_000 });
  // 4 × 650,000 is exactly 2,600,000; at 600,000 it would be 2,400,000, and tyres get no
  // tolerance.
  expect(withFactorsSaid(tyres, 'tairi 4 kwa 650,000').open.rows[0]?.file.qty).toBe(4);
  expect(withFactorsSaid(tyres, 'tairi 4 kwa 600,000').open).toBe(tyres);
});

test('Neither the rate of a line in dollars nor a number beside a price that waits for its shillings counts anything', () => {
  const inDollars = lineOf('Parking', { qty: 1, unitPrice: 52_000, total: 52_000 });
  const [row] = inDollars.rows;
  // 20 × 2,600 = 52,000, so both figures said belong to the exchange.
  const changed = { ...inDollars, rows: [{ ...row, dollars: { total: 20, rate: 2600 } }] } as ExpenseImportSession;
  expect(withFactorsSaid(changed, 'dola 20 tu kwa 2600').open).toBe(changed);
  // A currency on the line voids its total as proof, so 2 has nothing to divide.
  const inFrancs = lineOf('Parking', { qty: 1, unitPrice: 45_000, total: 45_000, currency: 'CDF' });
  expect(withFactorsSaid(inFrancs, 'usiku 2').open).toBe(inFrancs);
});
