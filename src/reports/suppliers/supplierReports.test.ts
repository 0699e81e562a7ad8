import { reportCellText } from '@/reports/writers/reportModel';
import { withTotals } from '@/reports/writers/tableTotals';

import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { readExpensePaymentTotals, readExpenseStockOrOrderLabel, readExpenseTypeLabel } from './expensePaymentTotals';
import { buildExpensesSection, filterSupplierExpensesByPayStatusExport } from './expenseTables';
import { buildSupplierStatementSections } from './supplierStatement';
import { fetchAllSupplierExpenses } from './supplierStatementData';

const UUID = '0b6f1c1e-7c55-4b6b-9a51-0d5b5d0c3c11';

it.each([
  [{ total_amount: '1,250,000', paid_amount: 250000 }, [1_250_000, 250_000, 1_000_000, 0]],
  [{ amount: 500, status: 'Completed' }, [500, 500, 0, 0]],
  [{ amount: 300, paid_amount: 450 }, [300, 450, 0, 150]],
  [{ amount: 300, unpaid_amount: 120 }, [300, 0, 120, 0]],
  [{ amount: 300, paid_amount: 0, status: 'paid' }, [300, 0, 300, 0]],
  [{ amount: -200 }, [-200, 0, 0, 0]],
  [{}, [null, 0, 0, 0]],
])('%j cost, had paid, unpaid and overpaid %j', (expense, figures) => {
  const { amount, paid, unpaid, overpaid } = readExpensePaymentTotals(expense);
  expect([amount, paid, unpaid, overpaid]).toEqual(figures);
});

it('names what was bought, never by an id', () => {
  expect(readExpenseTypeLabel({ expense_type: UUID, expenseType: { name: 'Tyres' } })).toBe('Tyres');
  expect(readExpenseTypeLabel({ expense_type_id: UUID })).toBe('Expense');
  expect(readExpenseStockOrOrderLabel({ category: 'Stock', description: 'x'.repeat(200) })).toHaveLength(120);
  expect(filterSupplierExpensesByPayStatusExport([{ amount: 0 }, { amount: 5 }], 'unpaid')).toEqual([{ amount: 5 }]);
});

it('adds up what was overpaid, so that the totals agree with each other', () => {
  const expenses = [
    { amount: 900, paid_amount: 400 },
    { amount: 300, paid_amount: 450 },
  ];
  const [, , total = []] = withTotals(buildExpensesSection(expenses).rows).rows.slice(1);
  expect(total.slice(3, 7).map(reportCellText)).toEqual(['1,200', '850', '500', '150']);
});

it('reads all pages of expenses, each expense once, and none when a page fails', async () => {
  const all = Array.from({ length: 320 }, (_, id) => ({ id }));
  let failing = false;
  answerRequests(({ url }) => {
    const offset = Number(new URL(url, 'http://api.test').searchParams.get('offset'));
    if (failing && offset > 0) return { status: 422, data: {} };
    // Repeats a row on the next page, as if an expense had been added meanwhile.
    return { data: { data: { items: all.slice(Math.max(0, offset - 1), offset + 150), paging: { matched: 320 } } } };
  });
  expect(await fetchAllSupplierExpenses('t', 's')).toHaveLength(320);
  expect(sentRequests).toHaveLength(3);
  failing = true;
  await expect(fetchAllSupplierExpenses('t', 's')).rejects.toThrow();
});

it('narrows the tables of a statement to its days, and never the balances', () => {
  const lists = { bank_topups: [], in_transfered_balance: [], out_transfered_balance: [] };
  const data = {
    supplier: {},
    balance: { total_amount: 900, used_amount: null, available_amount: 400, balance_history: [], ...lists },
    transactions: [],
    expenses: [
      { expense_date: '2026-03-05', amount: 300, paid_amount: 100 },
      { expense_date: '2026-02-05', amount: 50 },
    ],
    orders: [],
  };
  const profile = { name: 'Fundi', phone: '', email: '', location: '', status: 'active' };
  const sections = buildSupplierStatementSections(profile, data, { fromYmd: '2026-03-01', toYmd: null });
  const texts = JSON.stringify(sections);
  expect(sections).toHaveLength(9);
  expect(texts).toContain('2026-03-01 → … (inclusive)');
  expect(texts).toContain('"Expenses (count) — in period",1');
  expect(texts).toContain('"TZS 900"');
  expect(texts).toContain('["Used / current (TZS)","—"]');
});
