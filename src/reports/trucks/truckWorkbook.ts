/*
 * Builds a truck's Excel workbook as a list of sheets and shares it. The generator reserves the
 * sheet names first, since links between sheets need the final names, and then makes the summary,
 * the trip sheets and the sheet for everything without a trip. It yields along the way, so it has
 * to be run to its end to get the sheets. The same builder serves the single-truck export and an
 * owner's full report; `fullReportNaming` selects the names and adds the links.
 */
import { runInSlices } from '@/core/actions/runInSlices';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { firstFilledText } from '@/core/json/recordFields';
import { monthlyIndirectAmount } from '@/records/expenses/monthly/monthlyExpenses';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { safeExportFileName } from '@/reports/writers/exportNames';
import type { ReportRow, ReportSheet } from '@/reports/writers/reportModel';
import { reserveExcelSheetName } from '@/reports/writers/sheetNames';
import { shareReportXlsx } from '@/reports/writers/workbookShare';

import { prepareMoneyTables } from './moneyTables';
import { readOwnerDisplayName } from './nameReaders';
import {
  BLANK_REPORT_ROW,
  cleanWorkbookRows,
  currencyCell,
  section,
  type TruckExportContext,
  UNKNOWN_VALUE,
} from './reportTable';
import {
  groupRowsById,
  readTripId,
  readTripLabel,
  sumAmounts,
  tripIdFromExpense,
  tripIdFromInvoice,
  withTripIds,
} from './rowReaders';
import { buildBilaSafariSheetRows, buildTripSheetOwnerRouteDetail } from './tripSheet';
import { periodMetaRows, type TruckRecords, type TruckReportPeriod } from './truckPeriod';
import {
  borderByTripRows,
  borderSummaryRows,
  dieselByTripRows,
  dieselSummaryRows,
  indirectTableRows,
  PLATE_FIELDS,
  summaryRows,
  type TruckReportTotals,
  tripsTableRows,
  truckInfoFriendlyRows,
} from './truckTables';

export interface TruckReport extends Omit<TruckRecords, 'transactions'> {
  readonly displayTruck: JsonRecord;
  readonly totals: TruckReportTotals;
  /**
   * `null` means the report isn't limited to a period, and the period sections are then left out.
   */
  readonly reportPeriod: TruckReportPeriod | null;
  readonly exportContext: TruckExportContext;
}

export interface TruckWorkbook extends TruckReport {
  /** True for a workbook in an owner's full report. Its sheets have links to each other. */
  readonly fullReportNaming?: boolean;
  /**
   * Used before the owner in the truck record. A blank name counts as missing.
   */
  readonly ownerName?: string;
}

interface TripSheet {
  readonly trip: JsonRecord;
  readonly name: string;
}

const INDIRECT_NOTE =
  'Monthly/shared/HR indirect allocations and expenses not linked to a trip/route. Not invented as trips.';
const NO_INDIRECT = 'No indirect / monthly expense lines for this truck in this export.';

const STANDARD_NAMES = {
  summary: 'Summary',
  title: 'Truck export — full report',
  tripPrefix: 'Trip_',
  indirect: 'Indirect_Expenses',
  indirectTitle: 'Indirect / monthly expenses (all for this truck)',
};
const FULL_REPORT_NAMES = {
  summary: 'Truck Summary',
  title: 'Truck Summary',
  tripPrefix: 'Trip ',
  indirect: 'Non-trip & Allocations',
  indirectTitle: 'Non-trip & Allocations',
};

/** The sheet names of a truck's workbook in an owner's full report. */
export function expectedFullTruckSheetOrder(tripSheets: readonly string[]): readonly string[] {
  // Must follow the order in which `buildFullTruckWorkbookSheets` adds its sheets. The names given
  // for the trips are used as they are.
  return [FULL_REPORT_NAMES.summary, ...tripSheets, FULL_REPORT_NAMES.indirect];
}

/**
 * The sheets for one truck: a summary, one for each trip, and one for everything without a trip. Run it with
 * `runInSlices`.
 */
export function* buildFullTruckWorkbookSheets(records: TruckWorkbook): Generator<void, readonly ReportSheet[]> {
  const report = withTripIds(records);
  const { trips, invoices, expenses, exportContext, fullReportNaming = false } = report;
  const names = fullReportNaming ? FULL_REPORT_NAMES : STANDARD_NAMES;
  // Shared by all the reservations below, so that no two sheets of the workbook get the same name,
  // even when trips have the same number.
  const taken = new Set<string>();
  const tripSheets = trips
    .filter((trip) => readTripId(trip) !== '')
    .map((trip) => ({ trip, name: reserveExcelSheetName(taken, names.tripPrefix + readTripLabel(trip)) }));
  const summaryName = reserveExcelSheetName(taken, names.summary);
  const indirectName = reserveExcelSheetName(taken, names.indirect);

  // Runs before any sheet is built and passes its own pauses on to whoever drives this generator.
  yield* prepareMoneyTables(invoices, expenses, exportContext);
  const summary = [
    [names.title, firstFilledText(report.displayTruck, PLATE_FIELDS) || 'Truck'],
    ['Owner', report.ownerName?.trim() || readOwnerDisplayName(report.displayTruck) || UNKNOWN_VALUE],
    ['Generated', formatExportGeneratedDate()],
    ...summarySections(report),
  ];
  const sheets: ReportSheet[] = [];
  // Links refer to rows by position, counted before this cleaning. `cleanWorkbookRows` must
  // therefore leave the rows in their places, or the links end up in the wrong cells.
  const add = (sheet: ReportSheet) => sheets.push({ ...sheet, rows: cleanWorkbookRows(sheet.rows) });
  add(fullReportNaming ? withTripLinks(summaryName, summary, tripSheets) : { name: summaryName, rows: summary });
  yield;

  const invoicesByTrip = groupRowsById(invoices, tripIdFromInvoice);
  const expensesByTrip = groupRowsById(expenses, tripIdFromExpense);
  // Goes through `tripSheets` and not `trips`, so trips without an id can't pick up the records
  // under the empty id, which belong to the last sheet.
  for (const { trip, name } of tripSheets) {
    const id = readTripId(trip);
    const [billed, spent] = [invoicesByTrip.get(id) ?? [], expensesByTrip.get(id) ?? []];
    const rows = buildTripSheetOwnerRouteDetail(trip, billed, spent, exportContext);
    add(fullReportNaming ? withWayBack(name, rows, summaryName) : { name, rows });
    yield;
  }

  const [unbilled, unassigned] = [invoicesByTrip.get('') ?? [], expensesByTrip.get('') ?? []];
  // The unassigned section appears if either list has something in it. The sheet itself is added
  // in any case, even with no indirect expenses.
  const hasUnassigned = unbilled.length + unassigned.length > 0;
  add({
    name: indirectName,
    rows: [
      [names.indirectTitle],
      ['Generated', formatExportGeneratedDate()],
      ['Note', INDIRECT_NOTE],
      ...indirectSection(report.indirectExpenses),
      ...(hasUnassigned
        ? section(
            'Unassigned invoices / expenses (no trip link)',
            buildBilaSafariSheetRows(unbilled, unassigned, exportContext),
          )
        : []),
    ],
  });
  return sheets;
}

function summarySections(report: TruckWorkbook): readonly ReportRow[] {
  const { displayTruck, trips, invoices, expenses, totals, reportPeriod } = report;
  // The totals below only cover the report's period.
  const truck = reportPeriod ? { ...displayTruck, financeScope: reportPeriod.rangeLabel } : displayTruck;
  return [
    ...section('Truck details', truckInfoFriendlyRows(truck, totals)),
    ...(reportPeriod ? periodSections(reportPeriod) : []),
    ...section('Financial summary (whole truck)', summaryRows(totals)),
    ...section('Diesel / fuel summary (whole truck)', dieselSummaryRows(expenses)),
    ...section('Border summary (whole truck)', borderSummaryRows(expenses)),
    ...section('Diesel by trip', dieselByTripRows(trips, expenses)),
    ...section('Border by trip', borderByTripRows(trips, expenses)),
    ...section('Trips overview', tripsTableRows(trips, invoices)),
  ];
}

function periodSections(period: TruckReportPeriod): readonly ReportRow[] {
  // The first row of a rollup is its header, so a length of 1 means there is nothing to show.
  const { tripRollupRows, routeRollupRows } = period;
  return [
    ...section('Report period', periodMetaRows(period)),
    ...(tripRollupRows.length > 1 ? section('Trips in period (rollup)', tripRollupRows) : []),
    ...(routeRollupRows.length > 1 ? section('Routes in period (rollup)', routeRollupRows) : []),
  ];
}

function indirectSection(expenses: TruckReport['indirectExpenses']): readonly ReportRow[] {
  // Uses the same reader as the amount column of the table above it, so the total matches the rows
  // listed there. An empty list gets the note instead of a total of 0.
  const total = ['Total indirect (TZS)', currencyCell(sumAmounts(expenses, monthlyIndirectAmount))];
  return [
    ...section('Indirect / monthly allocations', indirectTableRows(expenses)),
    BLANK_REPORT_ROW,
    expenses.length > 0 ? total : [NO_INDIRECT],
  ];
}

function withTripLinks(name: string, summary: readonly ReportRow[], tripSheets: readonly TripSheet[]): ReportSheet {
  // Without trip sheets the section would be a header with no links, so the summary is returned
  // unchanged.
  if (tripSheets.length === 0) return { name, rows: summary };
  const links = tripSheets.map((sheet) => [readTripLabel(sheet.trip), `Open ${sheet.name}`]);
  const rows = [...summary, ...section('Open trip sheets', [['Trip number', 'Sheet link'], ...links])];
  // Rows are counted from 0 and the links are the last rows of the sheet. With 45 rows and 3 links
  // the first link is in row 42 and the last in row 44. Anything added after the links would break
  // this.
  const firstLink = rows.length - links.length;
  return {
    name,
    rows,
    hyperlinks: tripSheets.map((sheet, place) => ({
      r: firstLink + place,
      c: 1,
      targetSheet: sheet.name,
      tooltip: sheet.name,
    })),
  };
}

function withWayBack(name: string, rows: readonly ReportRow[], summaryName: string): ReportSheet {
  // The extra row pushes the trip's rows down by one. Row 0 and column 1 are cell B1, which holds
  // the name of the summary sheet.
  return {
    name,
    rows: [['Back to Truck Summary', summaryName], ...rows],
    hyperlinks: [{ r: 0, c: 1, targetSheet: summaryName, tooltip: FULL_REPORT_NAMES.summary }],
  };
}

export async function shareTruckDetailXlsx({
  fileBase,
  ...report
}: TruckReport & { readonly fileBase: string }): Promise<void> {
  // A `TruckReport` has no `fullReportNaming`, so this export uses the standard names and its
  // sheets have no links.
  const sheets = await runInSlices(buildFullTruckWorkbookSheets(report));
  await shareReportXlsx(
    sheets.map((sheet) => ({ ...sheet, preserveAmountDisplayStrings: true })),
    safeExportFileName(fileBase),
  );
}
