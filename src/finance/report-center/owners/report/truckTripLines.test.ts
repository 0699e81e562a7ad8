/*
 * Checks that an invoice in dollars is listed in dollars but left out of a trip's totals, and that
 * an invoice without a trip is listed separately.
 */
import { buildTruckDateRangeExportBundle } from '@/reports/trucks/truckPeriod';

import { buildTripMoneyDetails, buildUnassignedMoneyLines } from './truckTripLines';

const invoice_date = '2026-03-05';

it('shows dollars as dollars, and adds them to no shillings', () => {
  // With empty dates, the trip and the expense get through although neither has a date.
  const bundle = buildTruckDateRangeExportBundle({
    fromYmd: '',
    toYmd: '',
    trips: [{ id: 'a', trip_number: '7' }],
    invoices: [
      { invoice_date, trip_id: 'a', invoice_number: 'HC-1', total_amount: 1000, total_amount_usd: 0 },
      { invoice_date, trip_id: 'a', invoice_number: 'HC-2', total_amount: null, total_amount_usd: 500 },
      { invoice_date, invoice_number: 'HC-3', total_amount: 20 },
    ],
    expenses: [{ trip_id: 'a', total_amount: 300 }],
    indirectExpenses: [],
    transactions: [],
  });
  // Revenue is 1000, without the 500 USD, and less the 300 of expenses this leaves a profit of
  // 700.
  const [trip] = buildTripMoneyDetails(bundle);
  expect(trip?.invoices.map(({ title }) => title)).toEqual(['HC-1 · 1,000.00 TZS', 'HC-2 · 500.00 USD']);
  expect(trip?.summary).toContain('Revenue 1,000.00 · Expenses 300.00 · Profit 700.00');
  expect(buildUnassignedMoneyLines(bundle).map(({ title }) => title)).toEqual(['Invoice HC-3 · 20.00 TZS']);
});
