import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, nestedRecord } from '@/core/json/recordFields';

import { normalizeReportDate } from './ownerReportDates';
import { recalculateTruckOwnerFinanceRoot, type TruckOwnerReportRoot } from './ownerReportRoot';
import {
  collectOwnerUnpaidInvoicesFromPayload,
  type OwnerUnpaidInvoice,
  pickBestUnpaidInvoiceLists,
} from './ownerUnpaidInvoices';
import { pickNumber } from './reportFields';
import { flattenOwnerFinancialPayload } from './reportPayload';

type Names = readonly string[];

/** The names of each figure in the report, and in the personal summary. */
const FIGURES: readonly (readonly [reported: Names, summarised: Names])[] = [
  [['income'], ['income']],
  [['direct_expenses'], ['directExpenses', 'direct_expenses']],
  [['indirect_expenses'], ['indirectExpenses', 'indirect_expenses']],
  [
    ['profit', 'net_profit'],
    ['profit', 'net_profit'],
  ],
  [
    ['balance_when_paid', 'truck_owner_amount'],
    ['totalBalance', 'total_balance'],
  ],
  [
    ['balance_available', 'owner_amount'],
    ['availableBalance', 'available_balance'],
  ],
  [
    ['unpaid_invoices', 'unpaid_invoices_amount'],
    ['unpaidInvoices', 'unpaid_invoices_amount'],
  ],
  [['personal_expenses'], ['personalExpenses', 'personal_expenses']],
  [['personal_revenue'], ['revenue', 'personal_revenue']],
  [['income_invoice_count'], ['income_invoice_count', 'incomeInvoiceCount']],
];
const ASSETS: readonly (readonly [reported: Names, valued: Names])[] = [
  [['total_trucks'], ['totalTrucks', 'total_trucks']],
  [['total_trucks_value'], ['totalTrucksValue', 'total_trucks_value']],
  [['total_trailers'], ['totalTrailers', 'total_trailers']],
  [['total_trailer_value'], ['totalTrailersValue', 'total_trailer_value']],
];
const FROM = fieldList('report_period_from', 'reportPeriodFrom');
const TO = fieldList('report_period_to', 'reportPeriodTo');

/**
 * Gives the figures of an owner's personal summary the names that they have in the report. Missing figures are left
 * out, not set to 0.
 */
export function mapPersonRevenueFinancialToRoot(summary: JsonRecord): JsonRecord {
  const valuation = nestedRecord(summary, 'assetValuation');
  const days = { report_period_from: firstPresentText(summary, FROM), report_period_to: firstPresentText(summary, TO) };
  return {
    ...statedFigures(summary, FIGURES),
    ...(valuation && { ...statedFigures(valuation, ASSETS), assetValuation: valuation }),
    ...Object.fromEntries(Object.entries(days).filter(([, day]) => normalizeReportDate(day))),
  };
}

function statedFigures(record: JsonRecord, figures: typeof FIGURES): JsonRecord {
  return Object.fromEntries(
    figures.flatMap(([reported, names]) => {
      const amount = pickNumber(record, names, null);
      return amount === null ? [] : reported.map((name) => [name, amount]);
    }),
  );
}

/** Measures how much a report contains. Each truck counts as much as a million shillings. */
export function truckOwnerFinancialSummaryScore(report: JsonRecord): number {
  const income = pickNumber(report, ['income', 'total_income', 'trucks_revenue']);
  const balance = pickNumber(report, ['owner_amount', 'balance_available', 'available_balance']);
  const trucks = pickNumber(report, ['total_trucks', 'trucks_count', 'truck_count']);
  return Math.abs(income) + Math.abs(balance) + 1_000_000 * Math.abs(trucks);
}

/** The report with the most figures. Null if there is none. */
export function truckOwnerFinancialSummaryFromRows(rows: readonly JsonRecord[]): TruckOwnerReportRoot | null {
  const [first, ...others] = rows.map(flattenOwnerFinancialPayload);
  if (!first) return null;
  const best = others.reduce(
    (kept, row) => (truckOwnerFinancialSummaryScore(row) > truckOwnerFinancialSummaryScore(kept) ? row : kept),
    first,
  );
  return withInvoices(best, collectOwnerUnpaidInvoicesFromPayload(...rows, best));
}

function withInvoices(report: JsonRecord, invoices: readonly OwnerUnpaidInvoice[]): TruckOwnerReportRoot {
  return recalculateTruckOwnerFinanceRoot({ ...report, owner_unpaid_invoices: invoices });
}

/**
 * Combines the owner's report, the personal summary and the list of unpaid invoices. The last two may be missing. If
 * both state a figure, we take it from the one that contains more.
 */
export function mergeTruckOwnerDetailWithFinancialSupplement(
  detail: JsonRecord,
  supplement: JsonRecord | null,
  unpaidInvoices: readonly OwnerUnpaidInvoice[] | null,
): TruckOwnerReportRoot {
  const invoices = pickBestUnpaidInvoiceLists(unpaidInvoices, collectOwnerUnpaidInvoicesFromPayload(detail));
  const summary = supplement ? mapPersonRevenueFinancialToRoot(supplement) : {};
  const isDetailRicher = truckOwnerFinancialSummaryScore(detail) >= truckOwnerFinancialSummaryScore(summary);
  const merged = isDetailRicher ? { ...summary, ...stated(detail) } : { ...detail, ...summary };
  return withInvoices(merged, invoices);
}

/** Removes null values, so that they don't replace known ones. */
function stated(report: JsonRecord): JsonRecord {
  return Object.fromEntries(Object.entries(report).filter(([, value]) => (value ?? null) !== null));
}
