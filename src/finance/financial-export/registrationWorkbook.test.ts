import {
  FINANCIAL_EXPORT_LEDGER_CATEGORIES,
  ledgerCategoryForExpenseTypeName,
} from '@/records/expenses/ledgerCategories';

import { buildFinancialExportRegistrationWorkbook } from './registrationWorkbook';
import { readFinancialExportExpenseTypeName } from './workbookCells';

const UUID = '0d9e1c52-7f4b-4c8e-9b1a-2f3c4d5e6f70';

function sheetsOf(rows: readonly Readonly<Record<string, unknown>>[]) {
  const work = buildFinancialExportRegistrationWorkbook({
    registrationName: 'Alpha',
    rows,
    categoryOrder: FINANCIAL_EXPORT_LEDGER_CATEGORIES,
    ledgerResolver: ledgerCategoryForExpenseTypeName,
    dateFrom: '2026-01-01',
    dateTo: '',
    moduleTitle: 'Financial Export',
  });
  for (;;) {
    const step = work.next();
    if (step.done) return step.value.sheets;
  }
}

it('gives each used ledger category a sheet, in the order of the books', () => {
  const route = {
    initial_location: 'Dar',
    final_location: 'Kigali',
    route_number: 3,
    route_type: 'going',
    trip: { trip_number: 12 },
  };
  const [summary, fuel, spare, ...others] = sheetsOf([
    { type_name: 'Piston', total_amount: '1,250,000', expense_date: '2026-02-02', description: 'piston' },
    {
      type_name: 'Diesel',
      amount: 1234.5,
      date: '2026-02-03T10:00:00Z',
      route,
      truck_number: 'Trip 45',
      supplier: 'Nuru',
    },
    { type_name: 'Petrol', paid_amount: 10, item_number: 2 },
  ]);
  expect(others).toEqual([]);
  expect(summary?.rows.slice(5)).toEqual([
    ['Date range', '2026-01-01 → …'],
    ['Total expense lines', 3],
    ['Grand total (TZS)', 1251244.5],
    [],
    ['Category', 'Lines', 'Total (TZS)'],
    ['Fuel', 2, 1244.5],
    ['Spare', 1, 1250000],
    [],
    ['GRAND TOTAL', 3, 1251244.5],
  ]);
  expect(fuel?.rows.slice(2)).toEqual([
    ['Lines: 2', 'Total: 1,245'],
    [],
    expect.arrayContaining(['Expense type']),
    ['Petrol', '', 2, '', 10, '', '', '', '', '', '', '', ''],
    ['Diesel', '2026-02-03', '', 1234.5, 1234.5, '', 'Trip 12 · Route 3 (going)', '', 'Dar', 'Kigali', '', 'Nuru', ''],
    [],
    ['Category total', 1244.5],
  ]);
  expect(spare?.name).toBe('Spare');
});

it.each([
  [{ expense_name: ' ', expense_type: UUID, description: 'Tyre repair' }, 'Tyre repair'],
  [{ expense_type: UUID, description: 'x'.repeat(121) }, 'Expense'],
  [{ expenseType: { type_name: 'Fuel' }, expense_name: 'Diesel' }, 'Fuel'],
])('files a cost under its type, never under an id', (cost, type) => {
  expect(readFinancialExportExpenseTypeName(cost)).toBe(type);
});
