/*
 * Reads one truck's ledger from the server and turns it into a workbook, plus the figures that the
 * owner's summary adds up. The caller first makes a truck from a report row, then loads its
 * ledger, and builds the workbook only if that isn't lost. Building narrows the ledger to the
 * period, then attaches payments, then works out totals. Rows from outside the period may stay in
 * the lists, so they carry a mark that keeps them out of sums meant for the period.
 */
import { runInSlices } from '@/core/actions/runInSlices';
import { apiPath } from '@/core/http/apiPath';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { monthlyIndirectAmount } from '@/records/expenses/monthly/monthlyExpenses';
import type { OwnerQueryDates } from '@/records/owners/truckOwnerPeriod';
import { computeTotalsLikeTruckDetailScreen } from '@/records/trucks/truckTotals';
import type { TruckExportContext } from '@/reports/trucks/reportTable';
import { sumAmounts } from '@/reports/trucks/rowReaders';
import { buildFullTruckWorkbookSheets } from '@/reports/trucks/truckWorkbook';
import type { ReportWorkbookFile } from '@/reports/writers/reportModel';
import { safeZipSegment } from '@/reports/writers/zipNames';

import { buildPeriodCashReconciliation } from './cashReconciliation';
import { filterLedgerByPeriod, type TruckLedger } from './filterLedgerByPeriod';
import type { LedgerLoader } from './ledgerLoader';
import {
  flattenEmbedInvoicesExpenses,
  mergeByIdPreferEmbed,
  type Rows,
  readFirstNumber,
  readInvoiceTotal,
  sumInvoicePaidUnpaid,
} from './ledgerRows';
import { hydrateLedgerPayments, type OwnerReportPayments } from './paymentAttachment';
import { countMissingPaymentDetails } from './paymentIndex';

/** Shared by the workbooks of all the owner's trucks. */
export interface OwnerWorkbookContext {
  readonly ownerName: string;
  readonly days: OwnerQueryDates;
  readonly rangeLabel: string;
  /** The totals of each truck in the owner's report. */
  readonly summaries: Rows;
  readonly payments: OwnerReportPayments;
  readonly exportContext: TruckExportContext;
}

export interface OwnerTruck {
  readonly id: string;
  readonly plate: string;
  readonly row: JsonRecord;
}

export interface LoadedTruckLedger extends TruckLedger {
  readonly record: JsonRecord | null;
  /** What couldn't be loaded, and why. */
  readonly gaps: readonly string[];
  /** True if trips, invoices or expenses are missing. */
  readonly lacksLines: boolean;
  /** True if neither trips nor invoices nor expenses could be loaded. */
  readonly isLost: boolean;
}

export interface OwnerTruckWorkbook {
  readonly file: ReportWorkbookFile;
  readonly invoices: Rows;
  readonly tripCount: number;
  readonly unpaid: number;
  readonly paymentFailures: number;
  readonly paidWithoutPayments: number;
}

const TRUCK_ID = fieldList('id', 'truck_id');
const PLATE = fieldList('registration_number', 'registrationNumber', 'truck_registration_number');
const OUTSTANDING = fieldList('unpaid_amount', 'unpaidAmount', 'unpaid_invoice_amount_tzs', 'outstanding');
/**
 * Drops `outstanding`, so the order of the names above matters: a new name placed before it would
 * shift what is cut off.
 */
const OWN_OUTSTANDING = OUTSTANDING.slice(0, 3);
const TRUCK_PAGES = { pageSize: 500, mostPages: 40 };

/**
 * `place` starts at 0, so a first truck without a plate is named truck_1. The text "Not recorded"
 * in place of an id counts as no id.
 */
export function buildOwnerTruck(row: JsonRecord, place: number): OwnerTruck {
  const id = firstFilledText(row, TRUCK_ID);
  return {
    id: id === 'Not recorded' ? '' : id,
    plate: firstFilledText(row, PLATE) || `truck_${place + 1}`,
    row,
  };
}

export async function loadTruckLedger(reads: LedgerLoader, { id }: OwnerTruck): Promise<LoadedTruckLedger> {
  const [truck, trips, invoices, expenses, monthly] = await Promise.all([
    reads.object(apiPath`/trucks/${id}`),
    reads.rows(`${apiPath`/trips/trucks/${id}`}?embed=details`),
    reads.pages(apiPath`/invoices/trucks/${id}`, TRUCK_PAGES),
    reads.pages(apiPath`/expenses/trucks/${id}`, TRUCK_PAGES),
    reads.pages(apiPath`/monthly-expenses/trucks/${id}`, TRUCK_PAGES),
  ]);
  // The truck record stays outside `lists`: if it fails, that shows in the gaps, but doesn't count
  // as missing lines. Monthly expenses do count. If only trips fail, the ledger has a gap and
  // lacks lines, yet isn't lost, as invoices and expenses were read.
  const lists = { trips, invoices, expenses, 'monthly expenses': monthly };
  const results = Object.entries({ 'truck record': truck, ...lists });
  // Trips are requested with their invoices and expenses inside. Merging both sources by id keeps
  // a row found in both from being counted twice.
  const embedded = flattenEmbedInvoicesExpenses(trips.rows);
  return {
    record: truck.data,
    trips: trips.rows,
    invoices: mergeByIdPreferEmbed(invoices.rows, embedded.invoices),
    expenses: mergeByIdPreferEmbed(expenses.rows, embedded.expenses),
    indirect: monthly.rows,
    gaps: results.flatMap(([name, { error }]) => (error ? [`${name}: ${error}`] : [])),
    lacksLines: Object.values(lists).some(({ error }) => error !== ''),
    isLost: !trips.ok && !invoices.ok && !expenses.ok,
  };
}

/** Builds one truck's workbook, and returns its figures for the owner's summary. */
export async function buildOwnerTruckWorkbook(
  reads: LedgerLoader,
  truck: OwnerTruck,
  read: LoadedTruckLedger,
  context: OwnerWorkbookContext,
): Promise<OwnerTruckWorkbook> {
  const { days, rangeLabel, ownerName, exportContext } = context;
  const { from, to } = days;
  // Filtered before payments are attached, so that only rows of the report can cause payment
  // requests. From here on, `invoices` and `expenses` must be the ones with payments, not those in
  // `ledger`.
  const ledger = filterLedgerByPeriod(read, days);
  const { invoices, expenses, failures } = await hydrateLedgerPayments(reads, ledger, context.payments);
  const paid = sumInvoicePaidUnpaid(invoices);
  // Like the owner's report, leaves out unpaid invoices from outside the period.
  const own = invoices.filter((invoice) => !invoice._out_of_period_included);
  // `??` accepts an unpaid amount of 0 from the owner's report, so a settled truck stays at 0.
  // Only null leads to the sum over its invoices.
  const unpaid = unpaidFromTruckSummary(truck.row, context.summaries) ?? sumInvoicePaidUnpaid(own).unpaid;
  const cash = buildPeriodCashReconciliation(invoices, from, to, unpaid);
  // Later parts win: the server's record over the report's row, and the unpaid amount over both.
  // It is set under both spellings, so that either gives the same figure. A null record adds
  // nothing.
  const displayTruck = { ...truck.row, ...read.record, unpaid_amount: unpaid, unpaidAmount: unpaid };
  const hasPeriod = from !== '' || to !== '';
  const totals = hasPeriod
    ? totalsOfPeriod(cash.invoicedOnInvoiceDateTzs, expenses, ledger.indirect)
    : totalsOfAllTime(displayTruck, ledger);
  const sheets = await runInSlices(
    buildFullTruckWorkbookSheets({
      displayTruck,
      trips: ledger.trips,
      invoices,
      expenses,
      indirectExpenses: ledger.indirect,
      totals: {
        ...totals,
        totalInvoiceList: sumAmounts(invoices, readInvoiceTotal),
        invoiceReceivedTzs: paid.received,
        invoiceUnpaidTzs: unpaid,
        paymentsReceivedOnPaymentDateTzs: cash.paymentsReceivedOnPaymentDateTzs,
        invoicedOnInvoiceDateTzs: cash.invoicedOnInvoiceDateTzs,
        continuityInvoiceTotalTzs: cash.continuityInvoiceTotalTzs,
        continuityInvoiceCount: cash.continuityInvoiceCount,
      },
      reportPeriod: hasPeriod
        ? { fromYmd: from, toYmd: to, rangeLabel, tripRollupRows: [], routeRollupRows: [] }
        : null,
      exportContext,
      fullReportNaming: true,
      ownerName,
    }),
  );
  return {
    file: {
      name: `Trucks/${safeZipSegment(truck.plate, 40)}_Full_Report.xlsx`,
      sheets: sheets.map((sheet) => ({ ...sheet, preserveAmountDisplayStrings: true, freezeRows: 1 })),
    },
    invoices,
    tripCount: ledger.trips.length,
    unpaid,
    paymentFailures: failures,
    paidWithoutPayments: countMissingPaymentDetails([...invoices, ...expenses]),
  };
}

interface Totals {
  readonly tripInvoice: number;
  readonly routeExpense: number;
  readonly tripProfit: number;
  readonly totalIndirect: number;
  readonly truckNetProfit: number;
}

function totalsOfAllTime(truck: JsonRecord, { trips, indirect }: TruckLedger): Totals {
  const { tripLevelProfit, ...totals } = computeTotalsLikeTruckDetailScreen(truck, trips, indirect);
  return { ...totals, tripProfit: tripLevelProfit };
}

/** The server's totals for a truck cover all time, so a period's totals are added up from its rows. */
function totalsOfPeriod(tripInvoice: number, expenses: Rows, indirect: Rows): Totals {
  // With 1000 invoiced, expenses of 600 in the period and 50 marked as outside it, and 100
  // indirect, the route expense is 600. The trip profit is then 1000 - 600 = 400, and the net
  // profit 400 - 100 = 300.
  const routeExpense = sumAmounts(expenses.filter((expense) => !expense._out_of_period_included));
  const totalIndirect = sumAmounts(indirect, monthlyIndirectAmount);
  const tripProfit = tripInvoice - routeExpense;
  return { tripInvoice, routeExpense, tripProfit, totalIndirect, truckNetProfit: tripProfit - totalIndirect };
}

/** The truck's unpaid amount in the owner's report. Null if the report doesn't have one. */
function unpaidFromTruckSummary(truck: JsonRecord, summaries: Rows): number | null {
  const [id, plate] = [firstFilledText(truck, TRUCK_ID), firstFilledText(truck, PLATE.slice(0, 2))];
  // Takes the first row that matches by id or by plate. The checks for empty text matter: without
  // them, a truck lacking an id would match any row that lacks one too.
  const summary = summaries.find(
    (row) => (id && firstFilledText(row, TRUCK_ID) === id) || (plate && firstFilledText(row, PLATE) === plate),
  );
  // A matching row without an amount gives null, and the truck's own row isn't tried then.
  return summary ? readFirstNumber(summary, OUTSTANDING) : readFirstNumber(truck, OWN_OUTSTANDING);
}
