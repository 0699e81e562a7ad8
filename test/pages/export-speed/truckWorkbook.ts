import { runInSlices } from '@/core/actions/runInSlices';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { buildTruckDateRangeExportBundle } from '@/reports/trucks/truckPeriod';
import { buildFullTruckWorkbookSheets } from '@/reports/trucks/truckWorkbook';
import { buildReportWorkbookBytes } from '@/reports/writers/reportWorkbook';
import { measureExport } from './measureExport';

const TRIPS = 400;
/** Expenses and invoices per trip. The workbook has 10,000 lines in total. */
const EXPENSES = 23;
const INVOICES = 2;
const COSTS = ['Diesel', 'Driver allowance', 'Border clearance', 'Escort', 'Tyres'];

function many<Row>(count: number, rowOf: (place: number) => Row): readonly Row[] {
  return Array.from({ length: count }, (_, place) => rowOf(place));
}

function dayOf(trip: number): string {
  return new Date(Date.UTC(2020, 0, 1 + trip * 5)).toISOString().slice(0, 10);
}

/** Five years of a truck's records. */
function truckRecords() {
  const routeOf = (trip: number, leg: number) => `0b6f2d9c-bbbb-4c3e-9d5e-${String(trip * 2 + leg).padStart(12, '0')}`;
  const trips = many(TRIPS, (trip) => ({
    id: `trip-${trip}`,
    trip_number: 1000 + trip,
    start_date: dayOf(trip),
    status: 'closed',
    routes: many(2, (leg) => ({ id: routeOf(trip, leg), route_number: leg + 1, status: 'closed' })),
  }));
  const expenses = many(TRIPS * EXPENSES, (place): JsonRecord => {
    const trip = place % TRIPS;
    const name = COSTS[place % COSTS.length];
    return {
      id: `0b6f2d9c-cccc-4c3e-9d5e-${String(place).padStart(12, '0')}`,
      trip_id: `trip-${trip}`,
      route_id: routeOf(trip, place % 2),
      expense_type_name: name,
      description: `${name} on trip ${trip}, receipt ${place}`,
      expense_date: dayOf(trip),
      created_at: `${dayOf(trip)}T09:15:00.000Z`,
      item_number: 1 + (place % 700),
      item_price: 3000 + place,
      total_amount: 250_000 + place * 7,
      paid_amount: 250_000 + place * 7,
      unpaid_amount: 0,
      supplier_name: `Supplier ${place % 90}`,
      added_by_name: 'Halima Omari',
    };
  });
  const invoices = many(TRIPS * INVOICES, (place): JsonRecord => {
    const trip = place % TRIPS;
    return {
      id: place,
      invoice_number: `INV-${place}`,
      trip_id: `trip-${trip}`,
      route_id: routeOf(trip, place % 2),
      invoice_date: dayOf(trip),
      customer_name: `Customer ${place % 180}`,
      route_from: 'Dar es Salaam',
      route_to: 'Lubumbashi',
      total_amount: 9_000_000 + place,
      unpaid_amount: place % 3 === 0 ? 500_000 : 0,
      status: place % 3 === 0 ? 'open' : 'paid',
    };
  });
  return { trips, expenses, invoices, indirectExpenses: [], transactions: [] };
}

export function measureTruckWorkbook(): Promise<string> {
  const records = truckRecords();
  const days = { fromYmd: '2020-01-01', toYmd: '' };
  const bundle = buildTruckDateRangeExportBundle({ ...records, ...days });
  const report = {
    ...records,
    displayTruck: { registration_number: 'T 123 ABC' },
    totals: bundle.totals,
    reportPeriod: { ...bundle, ...days },
    exportContext: {},
  };
  return measureExport(async () => {
    const sheets = await runInSlices(buildFullTruckWorkbookSheets(report));
    const shown = sheets.map((sheet) => ({ ...sheet, preserveAmountDisplayStrings: true }));
    return { size: (await buildReportWorkbookBytes(shown)).length };
  });
}
