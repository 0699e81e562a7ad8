/*
 * Builds the texts of the summary strip from the trips state and its derived selectors. Numbers
 * told by the server win, and complete local lists stand in for some of them. Where neither is
 * there, a dash says that the figure is unknown, so it can't be mistaken for zero.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import { formatTzs, sumRowAmounts } from '../records/rowDisplay';
import type { TripsScreenState } from '../screen/tripsScreenState';
import type { TripsSelectors } from '../screen/tripsSelectors';
import { readServerNumber } from '../workspace/scopedMoney';

const UNKNOWN = '—';
const MONEY = [
  ['Paid expenses: ', 'paidExpenses'],
  ['Invoiced: ', 'invoiced'],
  ['Receipts: ', 'receipts'],
  ['Outstanding: ', 'outstanding'],
  ['Direct profit: ', 'directProfit'],
] as const;

/** The figures by their labels. Amounts come from the server or from complete lists, never from a part. */
export function buildTripSummaryFigures(
  state: TripsScreenState,
  derived: TripsSelectors,
): Readonly<Record<string, string>> {
  const { lists, tripsComplete, financeSummary, expensesComplete, loadPhase } = state;
  const { openTrips, closedTrips, totalRoutes } = derived.summary(state);
  const hasInvoices = loadPhase === 'ready';
  const spent = expensesComplete ? formatTzs(sumRowAmounts(lists.expenses)) : UNKNOWN;
  const counted = (count: number) => (tripsComplete ? String(count) : UNKNOWN);
  // TripSummaryStrip shows the entries in this order and takes the first three as counts, so
  // moving a key also moves it between the two groups on phones.
  return {
    'Open Trips: ': counted(openTrips),
    'Closed Trips: ': counted(closedTrips),
    'Routes: ': counted(totalRoutes),
    'Expenses: ': countOf(financeSummary?.expenseCount, expensesComplete && lists.expenses.length),
    'Recorded expenses: ': moneyOf(financeSummary, 'recordedExpenses') ?? spent,
    'Invoices: ': countOf(financeSummary?.invoiceCount, hasInvoices && lists.invoices.length),
    ...Object.fromEntries(MONEY.map(([label, name]) => [label, moneyOf(financeSummary, name) ?? UNKNOWN])),
  };
}

/**
 * False means that the list isn't complete, while 0 is a real count: false gives the dash and 0
 * gives "0".
 */
function countOf(told: unknown, counted: number | false): string {
  return String(readServerNumber(told) ?? (counted === false ? UNKNOWN : counted));
}

/**
 * Null means that the server told no amount. Callers test for it with ??, so an amount of zero is
 * still shown.
 */
function moneyOf(summary: JsonRecord | null, name: string): string | null {
  const amount = readServerNumber(summary?.[name]);
  return amount === null ? null : formatTzs(amount);
}

/** Explains which costs the amounts include. */
export function formatOverheadNote({ financeSummary }: TripsScreenState): string {
  if (!financeSummary) return 'Filtered invoiced, receipts, and direct profit load with the selected dates.';
  const note = fieldText(financeSummary.overheadNote);
  const overhead = moneyOf(financeSummary, 'allocatedOverhead');
  if (financeSummary.salaryHidden === true || overhead === null) return note;
  return `Allocated overhead, split once: ${overhead}. ${note}`.trim();
}

/** For example "3 / 17" for 3 missing of 17 required invoices. Unknown without all invoices. */
export function formatMissingInvoiceCount(state: TripsScreenState, derived: TripsSelectors): string {
  const missing = derived.missingInvoiceRoutes(state);
  // An empty list is truthy, so no missing invoices among 17 reads "0 / 17". Only a missing list
  // leads to the texts below.
  if (missing) return `${missing.length} / ${derived.requiredInvoiceCount(state)}`;
  return state.loadPhase === 'loading' ? 'Checking…' : UNKNOWN;
}
