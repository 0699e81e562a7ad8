import { buildIndirectExpenseListSheet, buildSingleMonthlyExpenseDetailKvRows } from './monthlyExpenseSheets';

const EXPENSES = [
  { expense_name: 'Permit', amount: 100_000, paid_amount: 40_000, description: 'x'.repeat(150) },
  { amount: 50_000, unpaid_amount: '20,000', truck_id: 7 },
];

it('lists monthly costs with their sums', () => {
  const rows = [];
  const table = buildIndirectExpenseListSheet(EXPENSES, () => 'Rent');
  let step = table.next();
  while (!step.done) step = table.next();
  for (const row of step.value.slice(1)) rows.push(row.map((cell) => (typeof cell === 'object' ? cell?.amount : cell)));
  expect(rows).toEqual([
    ['Permit', '—', '—', '', '', 100_000, 40_000, 60_000, '', `${'x'.repeat(97)}…`],
    ['Rent', '—', '7', '', '', 50_000, 0, 20_000, '', ''],
    ['TOTAL', '', '', '', '', 150_000, 40_000, 80_000, '', ''],
  ]);
});

it('tells of one cost what was never paid as nothing', () => {
  expect(buildSingleMonthlyExpenseDetailKvRows({ amount: 5, paid_amount: -500 })).toContainEqual(['Paid TZS', 'TZS 0']);
});
