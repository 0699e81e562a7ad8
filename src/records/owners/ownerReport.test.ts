import { parseTruckOwnerReportForPrint, truckOwnerReportExportLabel } from './ownerReportFigures';
import { recalculateTruckOwnerFinanceRoot } from './ownerReportRoot';
import { buildTruckOwnerPerTruckSummaries } from './ownerTruckSummaries';
import { ownerUnpaidInvoiceLineAmounts } from './ownerUnpaidInvoices';
import { normalizeTruckOwnerDetailPayload, previewCellValue, toRows } from './reportPayload';

const ID = '0b6f2d9c-1111-4c3e-9d5e-000000000001';

it.each([
  [{ income: '1,250,000', net_profit: 0 }, 1_250_000, 0],
  [{ total_income: { amount: '5,000' }, directExpenses: 1000 }, 5000, 4000],
  [{ income: { value: '', amount: 5 }, trucks_revenue: 70, indirect_expenses: 30 }, 70, 40],
])('reads of %j the income %p and the profit %p', (report, income, profit) => {
  expect(recalculateTruckOwnerFinanceRoot(report)).toMatchObject({ income, net_profit: profit, profit });
});

it('takes the longest list of unpaid invoices, and the first of equal ones', () => {
  const lengthOf = (report: object) =>
    recalculateTruckOwnerFinanceRoot({ ...report }).owner_unpaid_invoices.map(({ n }) => n);
  const rows = (n: string, count: number) => Array.from({ length: count }, () => ({ n }));
  expect(lengthOf({ unpaid_invoices: rows('b', 2), owner_unpaid_invoices: rows('a', 2) })).toEqual(['a', 'a']);
  expect(lengthOf({ unpaid_invoices: 900, unpaidInvoices: { data: rows('c', 1) } })).toEqual(['c']);
  expect(lengthOf({ data: { invoices: rows('d', 3) } })).toEqual([]);
});

it.each([
  [{ unpaid_amount: 300, paid_amount: 200 }, 500, 300],
  [{ total_amount: 1000, paid_amount: '400' }, 1000, 600],
  [{ total_amount: 1_000_000, unpaid_amount: 0, paid_amount: 0 }, 1_000_000, 1_000_000],
  [{}, 0, 0],
])('finds in the invoice %j the total %p, of which %p is open', (invoice, totalTzs, unpaidTzs) => {
  expect(ownerUnpaidInvoiceLineAmounts(invoice)).toMatchObject({ totalTzs, unpaidTzs });
});

it('gives each truck its unpaid invoices, however its plate is written', () => {
  const trucks = [
    { registration_number: 'T 2', total_truck_net_profit: -1000 },
    { registration_number: 'T 1', income: 100, direct_expenses: 30, net_profit: 0, is_on_trip: 'yes' },
  ];
  const invoices = [{ truck_reg_number: 't  1', unpaid_amount: 5 }, { unpaid_amount: 9 }];
  expect(buildTruckOwnerPerTruckSummaries(trucks, invoices)).toMatchObject([
    { registrationNumber: 'T 1', netProfit: 70, unpaidAmount: 5, unpaidCount: 1, onTrip: 'ON TRIP' },
    { registrationNumber: 'T 2', netProfit: -1000, unpaidAmount: 0, unpaidCount: 0 },
  ]);
});

it('reads the figures of the printed report', () => {
  const report = { owner: { name: 'Asha' }, total_trucks: 1, assetValuation: { totalTrucks: 3 } };
  expect(
    parseTruckOwnerReportForPrint({ ...report, report_period_from: '2025-01-01' }, '', 'undefined', ''),
  ).toMatchObject({
    ownerName: 'Asha',
    ownerPhone: '-',
    trucksCount: 3,
    balPaid: null,
    reportPeriodFrom: '2025-01-01',
    reportPeriodTo: '—',
  });
  const day = new Date(2025, 2, 5);
  expect(['Élise & Co', '!'].map((name) => truckOwnerReportExportLabel(name, day))).toEqual([
    'ÉLISE_CO_2025_03_05',
    'TRUCK_OWNER_2025_03_05',
  ]);
});

it('finds the parts of a report one level down, where what stands further out holds', () => {
  const payload = { profit: 1, data: { income: 5, profit: 2 }, summary: { income: 9, total_trucks: 3 } };
  expect(normalizeTruckOwnerDetailPayload(payload)).toMatchObject({ profit: 1, income: 5, total_trucks: 3 });
  expect(normalizeTruckOwnerDetailPayload([payload])).toEqual({});
});

it('finds the rows of any report', () => {
  const owners = [{ income: 1 }, { income: 2 }];
  expect(toRows([{ id: 1 }, null, 'text'])).toEqual([{ id: 1 }]);
  expect(toRows({ owners })).toEqual(owners);
  expect(toRows({ items: [{ id: 1 }] })).toEqual([{ items: [{ id: 1 }] }]);
  expect(toRows('text')).toEqual([]);
});

it.each([
  ['role_id', { role_id: ID, role_name: 'Admin' }, 'Admin'],
  ['owner_id', { owner_id: ID, full_name: '-' }, '—'],
  ['customer', { customer: { name: ' Kibo ' } }, 'Kibo'],
  ['supplier', { supplier: { id: ID, supplier_name: 'Mkuki' } }, 'Mkuki'],
  ['legs', { legs: [1, 2] }, '2 item(s)'],
  ['legs', { legs: [] }, ''],
  ['paid', { paid: false }, 'false'],
])('shows the column %s of %j as "%s"', (column, row, text) => {
  expect(previewCellValue(column, row)).toBe(text);
});
