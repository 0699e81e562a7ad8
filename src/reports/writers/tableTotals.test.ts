import { runInSlices } from '@/core/actions/runInSlices';

import { buildPrintedRecordTable } from './buildPrintedRecordTable';
import { printedFieldCell } from './recordSheet';
import { amountCell, reportCellText } from './reportModel';
import { withTotals } from './tableTotals';

const tzs = (amount: number) => amountCell(`TZS ${amount}`, amount);
const usd = (amount: number) => amountCell(`USD ${amount}`, amount);
const lastOf = (...table: Parameters<typeof withTotals>) =>
  withTotals(...table)
    .rows.at(-1)
    ?.map(reportCellText);

it('adds up money alone, and says which shillings are the dollars beside them', () => {
  const { rows, note } = withTotals([
    ['Invoice #', 'Price', 'Cost per km', 'Litres', 'Unpaid TZS', 'Unpaid USD', 'Paid by', 'Balance'],
    ['A', tzs(5), tzs(9), amountCell('2', 2), tzs(2_600_000), usd(1000), 'Juma', tzs(1)],
    ['B', tzs(5), tzs(7), amountCell('3', 3), tzs(1_000_000), usd(0), '', '—'],
  ]);
  expect(rows.at(-1)?.map(reportCellText)).toEqual(['TOTAL', '', '', '', 'TZS 3,600,000', 'USD 1,000', '', '']);
  expect(note).toBe(`Don't count the dollars twice: "Unpaid TZS" already includes the USD 1,000, as TZS 2,600,000.`);
});

it('finds no dollars in the shillings of customers who owe in both currencies', () => {
  const debts = [1000, 0].map((dollars) => ['Twiga Tiles', tzs(3_000_000), usd(dollars)]);
  expect(withTotals([['full name', 'unpaid amount', 'unpaid amount usd'], ...debts]).note).toBeUndefined();
});

it('never adds dollars to shillings of the same column', async () => {
  const transfers = [
    { amount: 11, from_account_currency: 'USD', to_account_currency: 'TZS', converted_amount: 28_600 },
    { amount: 5000, from_account_currency: 'TZS', to_account_currency: 'TZS', converted_amount: 5000 },
  ];
  const printed = await runInSlices(buildPrintedRecordTable(transfers, ['date', 'amount', 'converted_amount']));
  expect(withTotals(printed).rows.map((row) => row.map(reportCellText))).toEqual([
    ['date', 'amount', 'converted amount'],
    ['', 'USD 11', 'TZS 28,600'],
    ['', 'TZS 5,000', 'TZS 5,000'],
    ['TOTAL (USD)', 'USD 11', ''],
    ['TOTAL (TZS)', 'TZS 5,000', 'TZS 33,600'],
  ]);
  // Costs are booked in shillings, even if they were paid from a dollar account.
  const cost = { expense_type_name: 'Toll', amount: 5000, account: { currency: 'USD' } };
  expect(lastOf(await runInSlices(buildPrintedRecordTable([cost], ['date', 'amount'])))).toEqual(['TOTAL', '5,000']);
  const orders = withTotals([
    ['Order #', 'Total'],
    ['A', tzs(5)],
    ['B', usd(7)],
    ['C', tzs(1)],
  ]).rows;
  expect(orders.slice(-2).map((row) => row.map(reportCellText))).toEqual([
    ['TOTAL (TZS)', 'TZS 6'],
    ['TOTAL (USD)', 'USD 7'],
  ]);
  expect(withTotals(orders).rows).toBe(orders);
});

it.each([
  ['unpaid_amount', '1180000.5', '1,180,000.50'],
  ['total_order_price', 5_040_000, '5,040,000'],
  ['year', 2026, '2026'],
  ['paid_to', '20110012345', '20110012345'],
  ['unpaid_amount', null, ''],
  ['order_type', 'purchase_for_customer', 'purchase for customer'],
  ['created_at', '2026-12-25T07:23:47.906Z', '2026-12-25'],
])('prints the field %s: %p', (name, value, text) => {
  expect(reportCellText(printedFieldCell(name, value, String(value ?? '')))).toBe(text);
});
