/*
 * Checks on one sheet of trip costs that a line below them dates the costs it pays, and no others.
 */
import { parseWorkbookExpenseRows } from '@/records/documents/cost-tables/expenseSheet';

const COSTS = [
  ['Matumizi ya safari T 133 DPA'],
  ['Tarehe', 'Matumizi', 'Kiasi'],
  ['22/12/2026', 'Parking Morogoro', 10_000],
  ['23/12/2026', 'Pancha Singida', 25_000],
  ['JUMLA', '', 35_000],
  ['Alivyopewa ofisini:'],
  ['22/12/2026', 'Posho ya safari', 325_000],
];

// 30,000 is no running sum here: 10,000 is followed by 35,000.
test.each([
  ['Amerudishiwa cash Dar 28/12', 35_000, '2026-12-28'],
  ['Reimbursed on 28 Dec, petty cash', 35_000, '2026-12-28'],
  // Nothing proves what it was for.
  ['Amerudishiwa cash Dar 28/12', 30_000, undefined],
  ['Hajalipwa hadi 28/12', 35_000, undefined],
])('"%s" and %d below the costs of a trip: they were paid on %s', (words, amount, day) => {
  const rows = parseWorkbookExpenseRows([{ name: 'Safari', rows: [...COSTS, [words, '', amount]] }], 'safari.xlsx');
  const days = rows.slice(0, 3).map(({ datedPart }) => datedPart?.day);
  // The 325,000 lies beyond the sum, so it gets no day.
  expect(days).toEqual([day, day, undefined]);
  // The payment must not stay as a fourth row.
  if (day) expect(rows).toHaveLength(3);
});
