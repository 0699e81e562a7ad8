import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { createSessionCheck } from '@/core/http/sessionEpoch';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { formatDeviceNumber } from '@/core/money/moneyText';
import { assistantExportTruckOwnerReport } from '@/core/server-calls/assistantCalls';
import {
  pickBestTruckOwner,
  truckOwnerDisplayName,
  truckOwnerMatchHints,
  truckOwnerReportUserId,
} from '@/records/matching/truckOwners';
import {
  fetchTruckOwnerListBalanceForRow,
  sumOwnerBalances,
  type TruckOwnerListBalance,
} from '@/records/owners/ownerListBalances';
import { ownerPositionText, PROJECTED_POSITION_LABEL } from '@/records/owners/ownerPositions';
import { truckOwnerReportExportLabel } from '@/records/owners/ownerReportFigures';
import { fetchOwnerReport } from '@/records/owners/ownerReportRequests';
import { defaultTruckOwnerPeriod, type OwnerQueryDates, truckOwnerQueryDates } from '@/records/owners/truckOwnerPeriod';
import { loadTruckOwnerReportExportPayload } from '@/reports/owners/ownerExportPayload';
import { financialSummaryRows, shareOwnerFinancialSummaryXlsx } from '@/reports/owners/ownerLists';
import { shareOwnerReport } from '@/reports/owners/shareOwnerReport';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { FileExportError } from '@/reports/writers/fileExportError';
import { shareAttachmentFromBase64 } from '@/reports/writers/fileHandoff';
import { numericCell } from '@/reports/writers/recordSheet';
import { amountCell, type ReportRow, type ReportSection, reportCellText } from '@/reports/writers/reportModel';
import {
  type RequestedFileFormat,
  type SharedFileFormat,
  shareReportTables,
} from '@/reports/writers/shareReportTables';

import { noMatchReply, type ReportReply, shareListReport } from './listReport';

export interface OwnerBalanceReportRequest {
  /** The owner's name as the user typed it. */
  readonly ownerQuery: string;
  /** Takes precedence over `ownerQuery`. */
  readonly ownerId?: string;
  readonly format: RequestedFileFormat;
  readonly scope: 'owner' | 'all_balances';
  /** Set for users who may only see this owner's report. */
  readonly onlyOwnerId?: string;
  /** Without a period, the report covers all time. */
  readonly period?: OwnerQueryDates & { readonly name: string };
}

export const ASSISTANT_OWNER_BALANCE_LIMIT = 40;
const AT_ONCE = 5;
const NOT_FOR_PEOPLE = ['Field', 'Owner id', 'Name'];

/** Exports one truck owner's report, or a list of what the company and each owner owe each other. */
export async function runExportTruckOwnerReport(token: string, wish: OwnerBalanceReportRequest): Promise<ReportReply> {
  const owners = await loadOwnersForReport(token, wish.onlyOwnerId);
  return wish.scope === 'all_balances'
    ? exportAllBalances(token, owners, wish.format)
    : exportOwner(token, owners, wish);
}

/** Loads the truck owners whose reports the user may see. */
export async function loadOwnersForReport(token: string, onlyOwnerId = ''): Promise<readonly JsonRecord[]> {
  const owners = normalizeApiListResponse(await fetchAuthedResource('/reports/truck-owners', token));
  return owners.filter((owner) => !onlyOwnerId || truckOwnerReportUserId(owner) === onlyOwnerId);
}

export function findOwnerForReport(owners: readonly JsonRecord[], ownerQuery: string, ownerId = ''): JsonRecord | null {
  const known = ownerId && owners.find((owner) => truckOwnerReportUserId(owner) === ownerId);
  return known || pickBestTruckOwner(owners, ownerQuery);
}

async function exportOwner(
  token: string,
  owners: readonly JsonRecord[],
  { ownerQuery, ownerId, format, period }: OwnerBalanceReportRequest,
): Promise<ReportReply> {
  const owner = findOwnerForReport(owners, ownerQuery, ownerId);
  if (!owner) return noMatchReply('truck owner', ownerQuery, truckOwnerMatchHints(owners));
  const id = truckOwnerReportUserId(owner);
  const name = truckOwnerDisplayName(owner);
  if (!id) return { message: 'Truck owner id missing on server.' };
  const isNamesake = owners.some((other) => other !== owner && truckOwnerDisplayName(other) === name);
  // The server's own file always covers all time.
  const isServers = format !== 'picture' && !isNamesake && !period;
  const shared =
    (isServers && (await shareServerFile(token, ownerQuery, name, format))) ||
    (await exportTruckOwnerReportLocal(token, id, name, format, period));
  return { message: `Truck owner report exported for ${joinFilled([name, period?.name], ', ')} (${shared}).` };
}

/**
 * Returns null if the server has no file for this owner. The server searches by name, so it may send another owner's
 * file.
 */
async function shareServerFile(
  token: string,
  ownerQuery: string,
  ownerName: string,
  format: RequestedFileFormat,
): Promise<SharedFileFormat | null> {
  const checkSession = createSessionCheck();
  const wanted = format === 'pdf' ? 'pdf' : 'xlsx';
  const file = await assistantExportTruckOwnerReport(token, { owner_name: ownerQuery, format: wanted }).catch(
    () => null,
  );
  checkSession();
  const [content, fileName] = [fieldText(file?.content_base64), fieldText(file?.filename)];
  if (!content || !fileName || comparable(fieldText(file?.owner_name)) !== comparable(ownerName)) return null;
  const type = fieldText(file?.content_type) || 'application/pdf';
  try {
    await shareAttachmentFromBase64(content, fileName, type);
  } catch {
    return null;
  }
  return /pdf/i.test(type) ? 'PDF' : 'XLSX';
}

function comparable(name: string): string {
  return name.toLowerCase().replace(/\s+/g, ' ').trim();
}

/** Builds the report on the device. */
async function exportTruckOwnerReportLocal(
  token: string,
  ownerId: string,
  ownerName: string,
  format: RequestedFileFormat,
  { from, to }: OwnerQueryDates = truckOwnerQueryDates(defaultTruckOwnerPeriod()),
): Promise<SharedFileFormat> {
  const report = await fetchOwnerReport(ownerId, token, { from, to });
  if (!report) throw new FileExportError(`There is no report for ${ownerName}.`);
  const { rootRec: root, ownerTrucks } = await loadTruckOwnerReportExportPayload(token, ownerId, report, { from, to });
  const fileBase = `${ownerName}-truck-owner-report`;
  if (format === 'picture') {
    const section = truckOwnerFinancialPdfSections(root, ownerName);
    return shareReportTables(`Truck owner report — ${ownerName}`, [section], fileBase, format);
  }
  if (format !== 'pdf') {
    await shareOwnerFinancialSummaryXlsx(root, fileBase);
    return 'XLSX';
  }
  const printed = { root, ownerName, fromDate: from, toDate: to, ownerTrucks };
  await shareOwnerReport('pdf', printed, truckOwnerReportExportLabel(ownerName));
  return 'PDF';
}

/** The financial summary without technical fields. */
export function truckOwnerFinancialPdfSections(root: JsonRecord, ownerName: string): ReportSection {
  const figures = financialSummaryRows(root).filter(([field]) => !NOT_FOR_PEOPLE.includes(reportCellText(field)));
  return {
    heading: 'Truck owner financial summary',
    rows: [
      ['Field', 'Value'],
      ['Owner', ownerName],
      ...figures.map(([field, value]) => [field, numericCell(value) || '—']),
      ['Generated', formatExportGeneratedDate()],
    ],
  };
}

async function exportAllBalances(
  token: string,
  owners: readonly JsonRecord[],
  format: RequestedFileFormat,
): Promise<ReportReply> {
  if (owners.length === 0) return { message: 'No truck owners found.' };
  const balances = await readBalances(token, owners.slice(0, ASSISTANT_OWNER_BALANCE_LIMIT));
  const count = balances.length;
  const facts = [
    ['Report', 'Truck owners — balance list'],
    ['Owners exported', count],
    ...(owners.length > count ? [['Note', `Showing first ${count} of ${owners.length} owners.`]] : []),
  ];
  const rows = buildTruckOwnerBalanceListSheet(balances);
  const shared = await shareListReport(
    `Truck owners — balances (${count})`,
    facts,
    rows,
    'truck-owners-balances',
    format,
  );
  return { message: `Truck owners balance report exported (${count} owner(s), ${shared}).` };
}

/** Sorted by the balance once all invoices are paid, highest first. Unknown balances come last. */
async function readBalances(token: string, owners: readonly JsonRecord[]): Promise<readonly TruckOwnerListBalance[]> {
  const balances: TruckOwnerListBalance[] = [];
  const checkSession = createSessionCheck();
  const allTime = defaultTruckOwnerPeriod();
  for (let start = 0; start < owners.length; start += AT_ONCE) {
    const group = owners.slice(start, start + AT_ONCE);
    balances.push(...(await Promise.all(group.map((row) => fetchTruckOwnerListBalanceForRow(row, token, allTime)))));
    checkSession();
  }
  const rank = ({ balanceWhenPaid }: TruckOwnerListBalance) => balanceWhenPaid ?? Number.NEGATIVE_INFINITY;
  return balances.sort((a, b) => (rank(a) === rank(b) ? 0 : rank(b) - rank(a)));
}

export function buildTruckOwnerBalanceListSheet(balances: readonly TruckOwnerListBalance[]): readonly ReportRow[] {
  const total = { ownerName: 'TOTAL', phone: '', ...sumOwnerBalances(balances) };
  return [
    ['#', 'Owner', 'Phone', 'Current position', 'Outstanding invoices (TZS)', PROJECTED_POSITION_LABEL],
    ...[...balances, total].map(({ ownerName, phone, available, unpaid, balanceWhenPaid }, place) => [
      place < balances.length ? place + 1 : '',
      ownerName,
      phone,
      ownerPositionText(available),
      unpaid === null ? '—' : amountCell(formatDeviceNumber(unpaid, 0, 3), unpaid),
      ownerPositionText(balanceWhenPaid),
    ]),
  ];
}
