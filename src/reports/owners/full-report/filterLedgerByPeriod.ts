import type { JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { readIsoDay } from '@/core/time/readIsoDay';
import type { OwnerQueryDates } from '@/records/owners/truckOwnerPeriod';
import { readTripId, tripIdFromInvoice, withTripIds } from '@/reports/trucks/rowReaders';

import type { Rows } from './ledgerRows';

export interface TruckLedger {
  readonly trips: Rows;
  readonly invoices: Rows;
  readonly expenses: Rows;
  /** Monthly expenses, which belong to no trip. */
  readonly indirect: Rows;
}

const TRIP_START = fieldList('start_date', 'created_at');
const TRIP_END = fieldList('end_date', 'start_date', 'created_at');
const INVOICE_DATE = fieldList('invoice_date', 'created_at');
const EXPENSE_DATE = fieldList('expense_date', 'created_at');

const OF_A_TRIP = {
  _out_of_period_included: true,
  _period_note: 'Out of period — included for trip continuity',
};

/** Dates a row by its first filled field. Keeps rows without any date. */
export function filterByPeriod(rows: Rows, dates: FieldList, { from, to }: OwnerQueryDates): Rows {
  if (!from && !to) return rows;
  return rows.filter((row) => {
    const date = firstFilledText(row, dates);
    const day = readIsoDay(date);
    return date === '' || (day !== '' && day >= from && (to === '' || day <= to));
  });
}

/**
 * The rows of a period, with their trips. Trips under way in the period also include their other invoices and expenses,
 * which are marked.
 */
export function filterLedgerByPeriod(ledger: TruckLedger, days: OwnerQueryDates): TruckLedger {
  const { trips, invoices, expenses, indirect } = { ...ledger, ...withTripIds(ledger) };
  if (!days.from && !days.to) return { trips, invoices, expenses, indirect };
  const ownInvoices = new Set(filterByPeriod(invoices, INVOICE_DATE, days));
  const ownExpenses = new Set(filterByPeriod(expenses, EXPENSE_DATE, days));
  const underWay = new Set(trips.filter((trip) => isUnderWay(trip, days)).map(readTripId));
  underWay.delete('');
  const named = new Set([...ownInvoices, ...ownExpenses].map(tripIdFromInvoice));

  const kept = (rows: Rows, own: ReadonlySet<JsonRecord>) =>
    rows.flatMap((row) => {
      if (own.has(row)) return [row];
      return underWay.has(tripIdFromInvoice(row)) ? [{ ...row, ...OF_A_TRIP }] : [];
    });
  return {
    // Without their trip, invoices and expenses of the period would appear on no sheet.
    trips: trips.filter((trip) => isUnderWay(trip, days) || (readTripId(trip) && named.has(readTripId(trip)))),
    invoices: kept(invoices, ownInvoices),
    expenses: kept(expenses, ownExpenses),
    indirect: filterByPeriod(indirect, EXPENSE_DATE, days),
  };
}

function isUnderWay(trip: JsonRecord, { from, to }: OwnerQueryDates): boolean {
  const [start, end] = [readIsoDay(firstPresent(trip, TRIP_START)), readIsoDay(firstPresent(trip, TRIP_END))];
  return !(to && start > to) && !(end && end < from);
}
