import { reportCellText } from '@/reports/writers/reportModel';

import { buildTruckDateRangeExportBundle } from './truckPeriod';

const TRIPS = [
  { id: 'a', trip_number: 7, start_date: '2026-03-02', total_trip_expenses: 900 },
  { id: 'b', trip_number: 8, start_date: '2026-02-01', total_trip_expenses: 800 },
  { id: 'c', trip_number: 9 },
];

const bundleOf = (records: object, days = { fromYmd: ' 2026-03-01 ', toYmd: '' }) =>
  buildTruckDateRangeExportBundle({
    ...days,
    trips: TRIPS,
    invoices: [],
    expenses: [],
    indirectExpenses: [],
    transactions: [],
    ...records,
  });

it('keeps all costs of the trips of a period, but only its own invoices', () => {
  const bundle = bundleOf({
    expenses: [
      { id: 1, trip_id: 'a', expense_date: '2026-02-20', amount: 30 },
      { id: 2, trip_id: 'b', expense_date: '2026-02-20', amount: 40 },
      { id: 3, trip_id: 'b', expense_date: '2026-03-01', amount: 50 },
    ],
    invoices: [
      { id: 4, trip_id: 'a', invoice_date: '2026-02-20', amount: 600 },
      { id: 5, trip_id: 'a', invoice_date: '2026-03-20', amount: 700 },
    ],
    indirectExpenses: [
      { month: '2026-03-01', amount: 100 },
      { month: 3, created_at: '2026-03-04', amount: 20 },
      { amount: 200 },
    ],
  });
  expect(bundle.rangeLabel).toBe('From 2026-03-01');
  expect(bundle.filteredExpenses.map(({ id }) => id)).toEqual([1, 3]);
  expect(bundle.filteredInvoices.map(({ id }) => id)).toEqual([5]);
  expect(bundle.filteredTrips.map(({ id }) => id)).toEqual(['a', 'b']);
  expect(bundle.totals).toMatchObject({ tripInvoice: 700, routeExpense: 80, totalIndirect: 120, truckNetProfit: 500 });
});

it('takes the totals of the trips where no line tells their costs', () => {
  const { totals, tripRollupRows } = bundleOf({});
  expect(totals.routeExpense).toBe(900);
  expect(tripRollupRows.slice(1).map((row) => row.map(reportCellText).join())).toEqual([
    '7,,2026-03-02,TZS 0,TZS 900,TZS -900,0,0',
  ]);
});

it('names a route by whichever line knows its corridor', () => {
  const route = { route_id: 'r', trip_id: 'a', created_at: '2026-03-05' };
  const { routeRollupRows } = bundleOf({
    invoices: [{ ...route, route_from: 'Dar es Salaam', route_to: 'Lusaka', amount: 9 }],
    expenses: [{ ...route, amount: 4 }],
  });
  expect(routeRollupRows.slice(1).map((row) => row.map(reportCellText).join())).toEqual([
    'Dar es Salaam → Lusaka,7,TZS 9,TZS 4,TZS 5,1,1',
  ]);
});
