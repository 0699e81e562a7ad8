/*
 * Exports the balance list of the active truck owners as PDF, XLSX or CSV. A long list is split
 * into parts, and one call handles one part: it picks the rows, fetches their balances in small
 * groups, sorts them and hands them to the share writer. Each file also carries a block of report
 * information. Failures end in an alert, unless the session was replaced in the meantime.
 */
import { pause } from '@/core/actions/abortableWait';
import { authSessionWasReplaced, createSessionCheck, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import { fetchTruckOwnerListBalanceForRow, type TruckOwnerListBalance } from '@/records/owners/ownerListBalances';
import { ownerPeriodLabel } from '@/records/owners/ownerReportDates';
import { type TruckOwnerPeriod, truckOwnerQueryDates } from '@/records/owners/truckOwnerPeriod';
import { buildTruckOwnerListBalanceSheet } from '@/reports/owners/ownerBalanceSheet';
import { reportPeriodKey } from '@/reports/reportPeriod';
import { formatReadableCsv } from '@/reports/writers/csv';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import { fileExportErrorMessage } from '@/reports/writers/fileExportError';
import type { ReportRow } from '@/reports/writers/reportModel';
import { reportWriters } from '@/ui/lazy/reportWriters';

export type OwnerExportFormat = 'pdf' | 'xlsx' | 'csv';

export interface OwnerExportOptions {
  readonly token: string;
  readonly period: TruckOwnerPeriod;
  /**
   * Only printed in the report information. The filtering has already happened by the time the
   * owners get here.
   */
  readonly search: string;
  /** Number of owners that match the search, including excluded ones. */
  readonly found: number;
  /** The owners that are marked for the export. */
  readonly active: readonly JsonRecord[];
  /**
   * Adds a note to the report information that the list may be incomplete.
   */
  readonly mayLackOwners: boolean;
}

export interface OwnerExportPart {
  /** Counts from 1. */
  readonly number: number;
  readonly count: number;
  /**
   * First and last row count from 1 and are both included.
   */
  readonly firstRow: number;
  readonly lastRow: number;
}

export const OWNER_EXPORT_PART_SIZE = 800;
/**
 * A full part of 800 owners makes 134 groups, so the 133 pauses between them alone take about 29
 * seconds.
 */
const AT_ONCE = 6;
const BETWEEN_GROUPS_MS = 220;

/** Splits a list of this many owners into files. */
export function splitOwnerExport(owners: number): readonly OwnerExportPart[] {
  // At least one part, even for no owners; that part then runs from row 1 to row 0. For 1750
  // owners, 1750 / 800 rounds up to 3 parts, the last one with rows 1601 to 1750.
  const count = Math.max(1, Math.ceil(owners / OWNER_EXPORT_PART_SIZE));
  return Array.from({ length: count }, (_, index) => ({
    number: index + 1,
    count,
    firstRow: index * OWNER_EXPORT_PART_SIZE + 1,
    lastRow: Math.min(owners, (index + 1) * OWNER_EXPORT_PART_SIZE),
  }));
}

/** Loads the current balances of one part and shares them as a file. */
export async function exportTruckOwnersListBalances(
  owners: OwnerExportOptions,
  format: OwnerExportFormat,
  partIndex = 0,
): Promise<void> {
  if (owners.active.length === 0) {
    return showAlert(
      'No active owners',
      'Mark truck owners as active in the list (tap In export), or clear the search filter.',
    );
  }
  // The index counts from 0, unlike the part's own number. It can point past the end if the active
  // list is shorter than when the part was chosen.
  const part = splitOwnerExport(owners.active.length)[partIndex];
  if (!part) return showAlert('Export', 'This part is empty for the current active owner list.');
  // Taken before the first request, so that the catch below can tell whether the session changed
  // during the export.
  const session = currentAuthSessionEpoch();
  try {
    const balances = await readBalances(owners, part);
    await shareBalances(owners, part, balances, format);
  } catch (error) {
    // The export belonged to the earlier session, so its failure isn't reported in the new one.
    if (authSessionWasReplaced(session)) return;
    await showAlert('Export failed', fileExportErrorMessage(error, 'Could not build truck owner list export.'));
  }
}

/** Owners who will owe the company most come first. */
async function readBalances(
  { active, token, period }: OwnerExportOptions,
  { firstRow, lastRow }: OwnerExportPart,
): Promise<readonly TruckOwnerListBalance[]> {
  // Turns the inclusive rows into slice bounds: rows 801 to 1600 become slice(800, 1600).
  const owners = active.slice(firstRow - 1, lastRow);
  const balances: TruckOwnerListBalance[] = [];
  const checkSession = createSessionCheck();
  for (let start = 0; start < owners.length; start += AT_ONCE) {
    if (start > 0) await pause(BETWEEN_GROUPS_MS);
    // The result isn't used, so the check can end the export only by throwing. It runs after the
    // pause, just before the next requests go out with the token.
    checkSession();
    const group = owners.slice(start, start + AT_ONCE);
    // One rejected fetch rejects the whole group and with it the export, so a file never silently
    // lacks a row.
    balances.push(...(await Promise.all(group.map((row) => fetchTruckOwnerListBalanceForRow(row, token, period)))));
  }
  // Covers the last group, whose answers arrive after the final check inside the loop.
  checkSession();
  // An unknown balance ranks as infinity and so goes to the end: -1500, 50, unknown.
  const rank = ({ balanceWhenPaid }: TruckOwnerListBalance) => balanceWhenPaid ?? Number.POSITIVE_INFINITY;
  // Two unknown balances need the equality test, because infinity minus infinity is NaN, which is
  // no valid order. The order holds within one part, not across the files.
  return balances.sort((a, b) => (rank(a) === rank(b) ? 0 : rank(a) - rank(b)));
}

/**
 * Builds the information and the balance table once, then lays them out for the chosen format: one
 * text for CSV, two sections for PDF, two sheets for XLSX.
 */
async function shareBalances(
  owners: OwnerExportOptions,
  part: OwnerExportPart,
  balances: readonly TruckOwnerListBalance[],
  format: OwnerExportFormat,
): Promise<void> {
  const { from, to } = truckOwnerQueryDates(owners.period);
  const { number, count } = part;
  const information = informationRows(owners, part, balances.length);
  const sheet = buildTruckOwnerListBalanceSheet(balances, from);
  // Keeps the names of split files apart, for example "-p2of3". A single file gets no suffix.
  const suffix = count > 1 ? `-p${number}of${count}` : '';
  const fileBase = safeExportFileBase(`truck-owners-balances-${reportPeriodKey(from, to)}${suffix}`);
  const { shareReportCsv, shareReportPdf, shareReportXlsx } = await reportWriters.load();
  if (format === 'csv') {
    const title = `Truck owners — balances (part ${number}/${count})`;
    // The blank line separates the two tables within the one CSV text.
    await shareReportCsv(`${formatReadableCsv(information)}\n\n${formatReadableCsv(sheet)}`, fileBase, title);
  } else if (format === 'pdf') {
    const title = `Truck owners — balances (${balances.length})${count > 1 ? ` · part ${number}/${count}` : ''}`;
    const sections = [
      { heading: 'Report information', rows: information },
      { heading: 'Owners (available, unpaid, balance when paid) + TOTAL', rows: sheet },
    ];
    await shareReportPdf(title, sections, fileBase, { landscape: true });
  } else {
    const sheets = [
      { name: 'Report info', rows: information },
      { name: 'Owners', rows: sheet },
    ];
    await shareReportXlsx(sheets, fileBase);
  }
}

/**
 * The row range refers to the order of the active list, not to the order in the file, which is
 * sorted by balance afterwards.
 */
function informationRows(
  { period, search, found, active, mayLackOwners }: OwnerExportOptions,
  { number, count, firstRow, lastRow }: OwnerExportPart,
  exported: number,
): readonly ReportRow[] {
  const { from, to } = truckOwnerQueryDates(period);
  return [
    ['Field', 'Value'],
    ['Generated', formatExportGeneratedDate()],
    ['Report', 'Truck owners — balance list'],
    ['Report period', ownerPeriodLabel({ from, to })],
    ['From (screen)', from || '—'],
    ['To (screen)', to || '—'],
    ['Owner search', search.trim() || '—'],
    ['Owners in filtered list', found],
    ['Active owners (included in export)', active.length],
    ['Excluded from export', found - active.length],
    ['Export part', `${number} of ${count}`],
    ['Row range (active list)', `${firstRow}–${lastRow}`],
    ['Owners exported (this file)', exported],
    ...(count > 1 ? [['Note', 'Large list split into files of up to 800 owners each.']] : []),
    ...(mayLackOwners ? [['Note', MISSING_OWNERS_WARNING]] : []),
  ];
}

export const MISSING_OWNERS_WARNING = "Some owners may be missing. We couldn't load the full list.";
