import { groupExpenseBreakdown } from './ownerExpenses';
import { ownerPositionText, resolveOwnerPositions, sumSignedPositions } from './ownerPositions';
import { daysOutstanding, formatReportDate, ownerPeriodLabel, reportPeriodPresentation } from './ownerReportDates';
import { selectTruckOwnerPeriod, truckOwnerQueryDates } from './truckOwnerPeriod';

it.each([
  [{ owner_position_when_paid: 100, unpaid_invoices_amount: 50 }, 100, null],
  [{ available_balance: '-1,500.25', unpaid_invoices_amount: 0 }, -1500.25, -1500.25],
  [{ owner_position_when_paid: '', balance_available: 5, unpaid_invoices: '0' }, 5, 5],
  [{ owner_position_when_paid: 100, unpaid_invoices_amount: null, unpaid_invoices: 0 }, 100, null],
  [{ current_owner_position: 0, owner_position_when_paid: 900 }, 900, 0],
  [{}, null, null],
])('finds in %j the position when paid %p and the current one %p', (root, positionWhenPaid, currentPosition) => {
  expect(resolveOwnerPositions(root)).toEqual({ positionWhenPaid, currentPosition });
});

it.each([
  [null, 'POSITION UNAVAILABLE'],
  [-0.004, 'BALANCED / NO AMOUNT DUE / HAKUNA DENI KATI YA OWNER NA HARBO'],
  [-1500.25, 'This owner owes HARBO / HARBO inamdai mwenye gari · TZS 1,500.25'],
  [2500, 'HARBO owes this owner / Mwenye gari anaidai HARBO · TZS 2,500.00'],
])('states %p as "%s"', (position, text) => {
  expect(ownerPositionText(position)).toBe(text);
});

it('knows no sum of positions of which one is missing', () => {
  expect([[], [10, null], [-2.5, 1]].map(sumSignedPositions)).toEqual([null, null, -1.5]);
});

it('says which days a report covers', () => {
  jest.useFakeTimers({ now: Date.parse('2025-12-31T22:30:00Z') });
  const labels = [
    selectTruckOwnerPeriod(' 2026-01-01', '2026-03-31'),
    selectTruckOwnerPeriod('', '2026-03-31'),
    { fromDate: '2026-01-01', toDate: '', explicit: false },
  ].map((period) => ownerPeriodLabel(truckOwnerQueryDates(period)));
  expect(labels).toEqual([
    'Report Period: 1 Jan 2026 – 31 Mar 2026',
    'Report Period: Until 31 Mar 2026',
    'Report Period: All time — through 1 January 2026',
  ]);
  expect(reportPeriodPresentation('undefined', 'null', '17 December 2025').value).toBe(
    'All time — through 17 December 2025',
  );
  expect([formatReportDate('2025-13-01'), formatReportDate('31/12/2025')]).toEqual(['2025-13-01', '31/12/2025']);
  jest.useRealTimers();
});

it.each([
  ['2025-01-31', '2025-03-01T08:00', 29],
  ['2025-03-01', '2025-01-31', 0],
  ['2025-02-30', '2025-03-01', null],
])('counts from %s to %s %p days', (from, to, days) => {
  expect(daysOutstanding(from, to)).toBe(days);
});

it('adds up what a truck cost in a category, also amounts that come as text', () => {
  const rows = [
    { truck: ' ', typeName: 'Diesel', count: 1, amount: '1,000' },
    { truck: null, typeName: 'Mafuta ya gari', count: '2', amount: 50 },
    { truck: 'T1', typeName: 'Tire repair', count: 1, amount: 7 },
    { truck: 'T1', typeName: 'Office rent', amount: 'x' },
  ];
  expect(groupExpenseBreakdown(rows).map((entry) => Object.values(entry))).toEqual([
    ['—', 'Diesel / Fuel', 3, 1050],
    ['T1', 'Other Expenses', 0, 0],
    ['T1', 'Repairs / Mechanical', 1, 7],
  ]);
});
