import { isJsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';

import type { EndedDraft } from '../turn/turn';
import { type ExpenseImportRow, type ExpenseImportSession, isRowAlreadyPosted } from './importTypes';
import { readLinePlate } from './routeResolution';

/** An old debt isn't a new cost. */
const DEBT = /\b(?:deni|salio|balance|debt|arrears)\b/i;

/** A cost of the office, or one whose truck the user still has to name. */
function isOfNoTruck(row: ExpenseImportRow): boolean {
  const isOpen = row.status === 'missing_route' && !row.isSkipped && !isRowAlreadyPosted(row);
  const isDebt = DEBT.test(row.file.description);
  const mayBeOfTruck = readLinePlate(row.file) || row.likelyTruck || row.possibleTrucks;
  return isOpen && !mayBeOfTruck && !row.file.currency && !isDebt;
}

/** The command that takes this cost out of petty cash. */
function withdrawal({ file }: ExpenseImportRow): string {
  return `toa ${file.total} petty cash tarehe ${file.expenseDate} maelezo ${file.description}`;
}

/** Offered only when no costs of trucks are left to book. */
export function officeCostSuggestions({ rows, awaitingBulkConfirm }: ExpenseImportSession): readonly string[] {
  const hasReady = awaitingBulkConfirm || rows.some(({ status }) => status === 'not_posted');
  const first = hasReady ? undefined : rows.find(isOfNoTruck);
  return first ? [withdrawal(first)] : [];
}

/** The import only books costs of trucks. Says what the user can do with other lines. */
export function formatOfficeCosts({ rows }: ExpenseImportSession): readonly string[] {
  const costs = rows.filter(isOfNoTruck);
  const [first] = costs;
  if (!first) return [];
  const sum = formatMoneyWhole(costs.reduce((all, { file }) => all + file.total, 0));
  return [
    '',
    `Mistari ${costs.length} (${sum}) haina lori. Kwa njia hii unaweza kurekodi gharama za malori tu.`,
    `• Ya lori? Sema "mstari ${rows.indexOf(first) + 1} lori T 123 ABC".`,
    `• Ya ofisi? Itoe petty cash, moja moja: "${withdrawal(first)}".`,
  ];
}

/** Leaves out a cost that was just taken out of petty cash. */
export function skipWithdrawnCost(
  open: ExpenseImportSession,
  { slot, draft, outcome }: EndedDraft,
): ExpenseImportSession {
  if (slot !== 'cashWithdrawDraft' || outcome !== 'booked' || !isJsonRecord(draft)) return open;
  const at = open.rows.findIndex(
    (row) => isOfNoTruck(row) && row.file.total === draft.amount && row.file.description === draft.notes,
  );
  if (at < 0) return open;
  const rows = open.rows.map((row, place) => (place === at ? { ...row, isSkipped: true as const } : row));
  return { ...open, rows, skipped: open.skipped + 1 };
}
