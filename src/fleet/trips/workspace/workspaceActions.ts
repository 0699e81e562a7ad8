import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';

import type { TimelineEventLine } from './timeline';

/** Something that still has to be done on a trip. */
export interface TripActionLine extends TimelineEventLine {
  readonly openLabel: string | null;
  readonly recordPath: string;
  readonly expenseId: string | null;
}

export interface TripActionGroups {
  readonly expenses: readonly JsonRecord[];
  readonly gps: readonly JsonRecord[];
  readonly documents: readonly JsonRecord[];
  readonly other: readonly JsonRecord[];
}

const EXPENSE_PATH = 'expense:';
const RECORD_PATH = fieldList('recordPath', 'detail');
const NOTE = fieldList('note', 'description');
const UUID = /[0-9a-f]{8}-[0-9a-f]{4}-[1-5][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}/i;

export function partitionTripWorkspaceActions(actions: readonly JsonRecord[]): TripActionGroups {
  const groups: Record<keyof TripActionGroups, JsonRecord[]> = { expenses: [], gps: [], documents: [], other: [] };
  for (const action of actions) groups[groupOf(action)].push(action);
  return groups;
}

function groupOf(action: JsonRecord): keyof TripActionGroups {
  const kind = fieldText(action.kind);
  const path = firstPresent(action, RECORD_PATH);
  if (kind === 'unpaid_expense' || (typeof path === 'string' && path.startsWith(EXPENSE_PATH))) return 'expenses';
  if (kind === 'stale_gps') return 'gps';
  return kind === 'missing_document' ? 'documents' : 'other';
}

export function presentTripAction(
  action: JsonRecord,
  place: number,
  formatMoney: (amount: number) => string,
): TripActionLine {
  const recordPath = firstPresentText(action, RECORD_PATH);
  const expenseId = expenseIdOf(recordPath);
  const reason = fieldText(action.reason);
  const isExpense = expenseId !== null || fieldText(action.kind) === 'unpaid_expense';
  const details = new Set([recordPath, fieldText(action.detail), reason]);
  return {
    key: `act-${place}`,
    line: joinFilled(
      [
        withoutUuid(fieldText(action.title)) || withoutUuid(reason) || 'Action',
        amountText(action.amount, formatMoney),
        fieldText(action.status),
      ],
      ' · ',
    ),
    detail: joinFilled([...details], ' · '),
    openLabel: fieldText(action.openLabel) || (isExpense ? 'View expense' : null),
    recordPath,
    expenseId,
  };
}

function expenseIdOf(recordPath: string): string | null {
  return (recordPath.startsWith(EXPENSE_PATH) && recordPath.slice(EXPENSE_PATH.length).trim()) || null;
}

/** Text that isn't an amount is shown unchanged. */
function amountText(value: unknown, formatMoney: (amount: number) => string): string {
  const text = fieldText(value);
  const amount = amountValue(text);
  return text && Number.isFinite(amount) ? formatMoney(amount) : text;
}

function withoutUuid(text: string): string {
  return text
    .replace(UUID, '')
    .replace(/\s{2,}/g, ' ')
    .replace(/\s·\s$/, '')
    .trim();
}

/** Turns a task into an expense record for `RouteExpenseReviewCard`. */
export function expenseRecordFromTripAction(action: JsonRecord): JsonRecord {
  const source = fieldText(action.fundingSource);
  const kind = fieldText(action.fundingKind);
  const id = expenseIdOf(firstPresentText(action, RECORD_PATH));
  return {
    ...(id !== null && { id }),
    expense_name: action.title,
    description: firstPresent(action, NOTE),
    total_amount: action.amount,
    status: action.status,
    item_number: action.quantity,
    item_price: action.unitPrice,
    expense_date: action.expenseDate,
    added_by_name: action.recordedBy,
    paid_amount: action.paidAmount,
    unpaid_amount: action.remainingAmount,
    currency: action.currency,
    total_amount_usd: action.totalUsd,
    ...((kind === 'supplier' || (kind === '' && source !== '')) && { supplier_name: source }),
    ...(kind === 'bank_account' && { account: { account_name: source } }),
  };
}

export function timelineDetails(
  events: readonly TimelineEventLine[],
  actions: readonly TripActionLine[],
): readonly string[] {
  return [...events, ...actions].map(({ detail }) => detail).filter(Boolean);
}
