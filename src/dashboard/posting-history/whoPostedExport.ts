import { formatMoney } from '@/core/money/moneyText';
import { amountCell, type ReportCell, type ReportRow } from '@/reports/writers/reportModel';

import { POSTED_RECORD_KINDS, type WhoPostedRecord } from './postedRecordKinds';
import { findPostedRecordsOfUser, type WhoPostedUser } from './posters';
import type { WhoPostedState } from './postingHistoryState';

export interface WhoPostedReportData {
  /** All users who match the filters, not only those on screen. */
  readonly users: readonly WhoPostedUser[];
  readonly records: readonly WhoPostedRecord[];
  /** Says what is missing from the report; empty if it is complete. */
  readonly gap: string;
}

const ACTIVITY_EXPORT_LIMIT = 500;
export const POSTED_RECORD_COLUMNS = [
  'RecordKind',
  'ExpenseCategory',
  'Naration',
  'Date',
  'Truck',
  'RouteDetail',
  'Amount',
  'Record ID',
];

export interface CappedRecords {
  readonly records: readonly WhoPostedRecord[];
  readonly notice: string;
}

export function capActivityRecords(records: readonly WhoPostedRecord[], limit = ACTIVITY_EXPORT_LIMIT): CappedRecords {
  const most = Math.max(1, limit);
  if (records.length <= most) return { records, notice: '' };
  const notice = `Showing ${most} of ${records.length} records. Narrow the dates for the rest.`;
  return { records: records.slice(0, most), notice };
}

/** Amounts without thousands separators, so that spreadsheets recognise them as numbers. */
function exportAmount({ kind, amount, usdAmount }: WhoPostedRecord): ReportCell {
  if (!Number.isFinite(usdAmount ?? amount)) return '-';
  if (usdAmount !== undefined) return amountCell(`USD ${usdAmount}`, usdAmount);
  return amountCell(kind === 'Transfer' ? formatMoney(amount) : `TZS ${amount}`, amount);
}

/** One user's records. Each row starts with `lead`. The last row says if some are missing. */
export function buildPostedRecordTable(
  user: WhoPostedUser,
  records: readonly WhoPostedRecord[],
  lead: ReportRow,
): readonly ReportRow[] {
  const capped = capActivityRecords(findPostedRecordsOfUser(records, user));
  const rows = capped.records.map((record) => [
    ...lead,
    record.kind,
    record.expenseCategory || '-',
    record.narration || '-',
    record.date,
    record.truck,
    record.caption || record.title || '-',
    exportAmount(record),
    record.rawId,
  ]);
  if (!capped.notice) return rows;
  const blanks = Array.from({ length: lead.length + POSTED_RECORD_COLUMNS.length - 1 }, () => '');
  return [...rows, [capped.notice, ...blanks]];
}

export function buildWhoPostedExportTables({ users, records }: Omit<WhoPostedReportData, 'gap'>) {
  const summary: readonly ReportRow[] = [
    ['User', 'Role', 'Posts', 'Total Amount', ...POSTED_RECORD_KINDS],
    ...users.map(({ fullName, roleName, count, total, kinds }) => [
      fullName,
      roleName || '-',
      count,
      total,
      ...POSTED_RECORD_KINDS.map((kind) => kinds[kind] ?? 0),
    ]),
  ];
  const details: readonly ReportRow[] = [
    ['User', 'Role', ...POSTED_RECORD_COLUMNS],
    ...users.flatMap((user) => buildPostedRecordTable(user, records, [user.fullName, user.roleName || '-'])),
  ];
  return { summary, details };
}

export function formatWhoPostedFilterNote({ user, search }: Pick<WhoPostedState, 'user' | 'search'>): string {
  if (user.id) return `Ripoti hii ni ya MTU MMOJA tu: ${user.label}. (Si watu wote.)`;
  if (search.trim()) {
    return `Ripoti: watumiaji wanaolingana na utafutaji "${search.trim()}" na vichujio vingine.`;
  }
  return 'Ripoti: WATU WOTE wanaotokea kwenye orodha (hujachagua mtu mmoja kwenye kisanduku cha juu). Chagua mtu ili kuona na kusafirisha yeye tu.';
}
