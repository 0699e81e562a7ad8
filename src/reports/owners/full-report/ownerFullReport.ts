/*
 * Gathers an owner's data into workbooks, one summary and one for each truck that could be read,
 * and can share them as a ZIP. Lists common to all trucks are loaded once, then the trucks are
 * handled one after another with the same loader. Each truck adds its file, invoices and counts to
 * running totals, or only leaves a warning. The summary has to come last, because it needs these
 * totals and the complete list of warnings. Having trucks but no truck workbook is an error.
 */
import { apiPath } from '@/core/http/apiPath';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { createSessionCheck } from '@/core/http/sessionEpoch';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, fieldTexts } from '@/core/json/recordFields';
import { errorText } from '@/core/text/errorText';
import { reportPeriodPresentation } from '@/records/owners/ownerReportDates';
import type { OwnerQueryDates } from '@/records/owners/truckOwnerPeriod';
import { buildUserDisplayNameMap } from '@/reports/trucks/nameReaders';
import { FileExportError } from '@/reports/writers/fileExportError';
import type { ReportSheet, ReportWorkbookFile } from '@/reports/writers/reportModel';
import { shareReportXlsxZip } from '@/reports/writers/workbookShare';
import { previewTruckOwnerFullZipLayout } from '@/reports/writers/zipNames';

import { buildPeriodCashReconciliation } from './cashReconciliation';
import { filterByPeriod } from './filterLedgerByPeriod';
import { createLedgerLoader, type LedgerLoader, type LedgerRowsResult } from './ledgerLoader';
import { type Rows, readNestedRows } from './ledgerRows';
import { enhanceOwnerSummarySheets } from './ownerSummarySheets';
import {
  buildOwnerTruck,
  buildOwnerTruckWorkbook,
  loadTruckLedger,
  type OwnerWorkbookContext,
} from './ownerTruckWorkbook';
import { PAYMENT_EXPENSE_ID_FIELDS } from './paymentAttachment';
import { indexPaymentsByParentId } from './paymentIndex';

/**
 * `done` counts the trucks already dealt with, including skipped ones. Three trucks give 0/3 while
 * the shared lists load, then 0/3, 1/3 and 2/3, and 3/3 for the summary. Without trucks `total` is
 * 1, so that dividing by it works.
 */
export interface FullReportProgress {
  readonly phase: string;
  readonly done: number;
  readonly total: number;
}

export interface OwnerFullReportRequest {
  readonly token: string;
  readonly ownerId: string;
  readonly ownerName: string;
  /** The owner's report for the period, from the server. */
  readonly root: JsonRecord;
  /** If empty, the trucks are taken from `root`. */
  readonly ownerTrucks: Rows;
  /** YYYY-MM-DD. Empty means no limit on that side. */
  readonly fromDate: string;
  readonly toDate: string;
  readonly onProgress?: (progress: FullReportProgress) => void;
}

export interface OwnerFullReport {
  readonly files: readonly ReportWorkbookFile[];
  readonly fileBase: string;
  readonly warnings: readonly string[];
  /** Number of trucks whose workbook was built. */
  readonly truckCount: number;
  readonly tripCount: number;
  /** True if some data of the report is missing. */
  readonly partial: boolean;
  /** Number of paid rows whose payments couldn't be loaded. */
  readonly paymentFetchFailures: number;
}

const USER_PAGES = { pageSize: 5000, mostPages: 5 };
const INVOICE_OF_PAYMENT = fieldList('invoice_id', 'invoiceId');
const SUMMARIES = fieldList('truck_summaries', 'trucks');
const TRUCKS = ['trucks', 'owner_trucks', 'truck_summaries'];
const SPENT_ON = fieldList('expense_date', 'created_at', 'date');
const EARNED_ON = fieldList('revenue_date', 'created_at', 'date');
const REVENUE_TEXTS = fieldList('category', 'description', 'revenue_name');
const NO_REVENUE = ['transfer', 'deposit', 'not revenue'];
const PARTIAL =
  'Export is PARTIAL — missing payment/personal/truck sections. Retry after fixing Failed to fetch rows. ' +
  'Not a full-report PASS.';

/** Builds an owner's full report: a summary, and a workbook for each truck. The summary lists any missing data. */
export async function buildTruckOwnerFullReportZipFiles(request: OwnerFullReportRequest): Promise<OwnerFullReport> {
  const { token, ownerId, ownerName, root, onProgress } = request;
  // Trimmed once here, because later steps compare these texts with '' to see whether a side has a
  // limit.
  const days = { from: request.fromDate.trim(), to: request.toDate.trim() };
  const rows = request.ownerTrucks.length > 0 ? request.ownerTrucks : trucksOfReport(root);
  const trucks = rows.map(buildOwnerTruck);
  const count = trucks.length;
  const checkSession = createSessionCheck();
  const reads = createLedgerLoader(token, checkSession);

  onProgress?.({ phase: 'Loading personal transactions', done: 0, total: count || 1 });
  const common = await readCommonLists(reads, ownerId, days);
  const warnings = [...common.warnings];
  const context: OwnerWorkbookContext = {
    ownerName,
    days,
    rangeLabel: reportPeriodPresentation(days.from, days.to, '').value,
    summaries: readNestedRows(root, SUMMARIES),
    payments: common.payments,
    exportContext: common.exportContext,
  };

  const files: ReportWorkbookFile[] = [];
  const invoices: JsonRecord[] = [];
  // `omitted` counts only trucks that have an id but gave no workbook. With three trucks, one
  // without id and two failed, it is 2 and not 3, so the first error below doesn't apply and the
  // second one reports it.
  let [tripCount, unpaid, paymentFetchFailures, omitted] = [0, 0, 0, 0];
  let lacksLines = false;
  for (const [place, truck] of trucks.entries()) {
    const { id, plate } = truck;
    onProgress?.({ phase: `Truck ${plate}`, done: place, total: count });
    if (!id) {
      warnings.push(`Skipped truck without id (${plate}).`);
      continue;
    }
    try {
      const ledger = await loadTruckLedger(reads, truck);
      // Gaps alone don't stop the workbook: it is built from what was read, and the gaps are
      // listed in the warnings. Only a truck with none of its core lists is given up.
      if (ledger.gaps.length > 0) warnings.push(`Truck ${plate}: ${ledger.gaps.join('; ')}`);
      if (ledger.isLost) {
        omitted += 1;
        warnings.push(`Truck ${plate}: core ledger fetches failed — workbook omitted.`);
        continue;
      }
      const built = await buildOwnerTruckWorkbook(reads, truck, ledger, context);
      lacksLines ||= ledger.lacksLines;
      const { paymentFailures: failed, paidWithoutPayments: missing } = built;
      // Reports one cause per truck. If payments failed to load, the rows without payments aren't
      // mentioned, because the failure may be the reason for them.
      if (failed > 0) {
        warnings.push(
          `Truck ${plate}: ${failed} payment detail(s) Failed to fetch — Retry export. (Not the same as Not recorded.)`,
        );
      } else if (missing > 0) {
        warnings.push(`Truck ${plate}: ${missing} paid row(s) have no payment allocations in source (Not recorded).`);
      }
      files.push(built.file);
      // Added one by one, because `push(...list)` passes each element as an argument and can
      // exceed the engine's limit for a very long list.
      for (const invoice of built.invoices) invoices.push(invoice);
      tripCount += built.tripCount;
      unpaid += built.unpaid;
      paymentFetchFailures += failed;
    } catch (error) {
      // Its result isn't used, so it matters only if it throws: then the error ends the whole
      // report. Otherwise the failure concerns this truck alone, and the next one is tried.
      checkSession();
      omitted += 1;
      warnings.push(`Truck ${plate}: ${errorText(error, 'failed to load details')} — omitted from ZIP.`);
    }
  }
  const told = warnings.join('; ') || 'unknown';
  // Both errors need at least one truck. An owner without trucks still gets a report with just the
  // summary.
  if (count > 0 && omitted === count) {
    throw new FileExportError(`Full Report ZIP aborted: every truck ledger fetch failed (${told}). Retry.`);
  }
  if (count > 0 && files.length === 0) {
    throw new FileExportError(`Full Report ZIP incomplete: no truck workbooks built (${told}). Retry.`);
  }

  onProgress?.({ phase: 'Building Owner Summary', done: count, total: count || 1 });
  const withId = trucks.filter(({ id }) => id !== '').length;
  // Trucks without id aren't expected to have a workbook: with five trucks, one of them without
  // id, four files are complete. Such a truck leaves a warning, but doesn't make the report
  // partial. A failed list of users or payments doesn't either, unless loading payments for single
  // rows fails too.
  const partial = files.length < withId || paymentFetchFailures > 0 || lacksLines || common.lacksPersonalLines;
  const summary = await enhanceOwnerSummarySheets({
    root,
    ownerName,
    fromDate: days.from,
    toDate: days.to,
    ownerTrucks: rows,
    personalRevenues: common.revenues,
    personalExpenses: common.expenses,
    warnings,
    periodRecon: buildPeriodCashReconciliation(invoices, days.from, days.to, unpaid),
  });
  const verdict = verdictSheet(warnings, partial, { built: files.length, withId, paymentFetchFailures });
  const { zipBase } = previewTruckOwnerFullZipLayout(ownerName, [], days.from, days.to);
  return {
    files: [{ name: 'Owner_Summary.xlsx', sheets: [...verdict, ...summary] }, ...files],
    fileBase: partial ? `Partial_${zipBase}` : zipBase,
    warnings,
    truckCount: files.length,
    tripCount,
    partial,
    paymentFetchFailures,
  };
}

/**
 * Shares a partial report as well. Only an error from the build keeps it from being shared.
 */
export async function shareTruckOwnerFullReportZip(request: OwnerFullReportRequest): Promise<OwnerFullReport> {
  const report = await buildTruckOwnerFullReportZipFiles(request);
  await shareReportXlsxZip(report.files, report.fileBase, { reportTitle: `${request.ownerName} Full Report ZIP` });
  return report;
}

function trucksOfReport(root: JsonRecord): Rows {
  // Takes the first name whose value isn't null or missing, even if that list is empty, so an
  // empty `trucks` ends the search before `owner_trucks`.
  const list = TRUCKS.map((name) => root[name]).find((value) => (value ?? null) !== null);
  return normalizeApiListResponse(list);
}

/** Loads what all trucks need, and the owner's personal money. */
async function readCommonLists(reads: LedgerLoader, ownerId: string, days: OwnerQueryDates) {
  const [spent, earned, users, expensePayments, invoicePayments] = await Promise.all([
    reads.rows(apiPath`/personal-expenses/person/${ownerId}`),
    reads.rows(apiPath`/personal-revenues/person/${ownerId}`),
    reads.pages('/users', USER_PAGES),
    reads.rows('/expense-payments'),
    reads.rows('/revenues/invoice-payments'),
  ]);
  const warnings: string[] = [];
  const warn = ({ ok, error }: LedgerRowsResult, name: string, advice: string) => {
    if (!ok) warnings.push(`${name}: Failed to fetch — ${error}. ${advice}`);
  };
  warn(spent, 'Personal expenses', 'Retry.');
  warn(earned, 'Personal revenues', 'Retry.');
  // A read of several pages can end with an error and still be `ok`. The error alone therefore
  // decides about the warning, and `ok` only about the note on missing names.
  if (users.error) {
    warnings.push(`Users directory: ${users.error}${users.ok ? '' : ' — posted-by may show Not recorded'}`);
  }
  warn(expensePayments, 'Expense payments list', 'Per-expense fallback will Retry where possible.');
  warn(invoicePayments, 'Invoice payments list', 'Per-invoice fallback will Retry where possible.');
  // `isRead` tells an empty index from one whose list failed to load.
  const paymentList = ({ ok, rows }: LedgerRowsResult, parentId: FieldList) => ({
    index: indexPaymentsByParentId(rows, parentId),
    isRead: ok,
  });
  // The personal requests carry no dates, so the period is applied here. The spread keeps status
  // and error, by which the summary tells a failed load from an empty period.
  return {
    warnings,
    lacksPersonalLines: !spent.ok || !earned.ok,
    expenses: { ...spent, rows: filterByPeriod(spent.rows, SPENT_ON, days) },
    revenues: { ...earned, rows: filterByPeriod(earned.rows, EARNED_ON, days).filter(isRevenue) },
    payments: {
      expenses: paymentList(expensePayments, PAYMENT_EXPENSE_ID_FIELDS),
      invoices: paymentList(invoicePayments, INVOICE_OF_PAYMENT),
    },
    exportContext: { userNameById: buildUserDisplayNameMap(users.rows) },
  };
}

/** Transfers between accounts aren't revenue. The server marks them in their text. */
function isRevenue(row: JsonRecord): boolean {
  // All three words must occur, spread over the fields in any way and in upper or lower case.
  // "Transfer" with "Deposit, not revenue" is left out, while "Deposit" alone still counts as
  // revenue.
  const text = fieldTexts(row, REVENUE_TEXTS).join(' ').toLowerCase();
  return !NO_REVENUE.every((words) => text.includes(words));
}

interface Count {
  readonly built: number;
  readonly withId: number;
  readonly paymentFetchFailures: number;
}

/** The first sheet of the summary, so that readers see at once if data is missing. */
function verdictSheet(
  warnings: readonly string[],
  partial: boolean,
  { built, withId, paymentFetchFailures }: Count,
): readonly ReportSheet[] {
  if (warnings.length === 0 && !partial) return [];
  return [
    {
      name: 'Export Warnings',
      rows: [
        ['Severity', 'Message'],
        partial ? ['PARTIAL', PARTIAL] : ['Info', 'Export completed with notes'],
        ...(built < withId ? [['Partial', `Built ${built}/${withId} truck workbooks`]] : []),
        ...(paymentFetchFailures > 0
          ? [
              [
                'Failed to fetch',
                `${paymentFetchFailures} payment detail row(s) — use Retry. Distinct from Not recorded.`,
              ],
            ]
          : []),
        ...warnings.map((warning) => ['Warning', warning]),
      ],
    },
  ];
}
