/*
 * Combines the transfer rows of several server lists into one list without duplicates. Every row
 * carries the name of the list it came from in `__source`, so a later merge can replace the rows
 * of one list and keep those of another. Rows are matched by a text key, and of two matching rows
 * the one that names its creator stays.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresentText, joinFilled } from '@/core/json/recordFields';

import type { ServerRows } from './dashboardData';

export const TRANSFER_SOURCES = [
  'cash-transfer',
  'balance-transfer',
  'supplier-topups',
  'cash-deposit',
  'cash-withdraw',
] as const;
export type TransferSource = (typeof TRANSFER_SOURCES)[number];
export type TransferLists = Partial<Readonly<Record<TransferSource, ServerRows>>>;

const KEY_FIELDS = [
  fieldList('id', 'transfer_id'),
  fieldList('created_at', 'created_date'),
  fieldList('amount', 'total_amount', 'value'),
  fieldList('transfer_type', 'type', 'transaction_type'),
];
const CREATOR = fieldList(
  'user.name',
  'created_by.name',
  'creator.name',
  'transfer_by.name',
  'operator.name',
  'maker.name',
  'added_by.name',
  'addedBy.name',
  'user_name',
  'created_by_name',
  'transfer_by_name',
  'operator_name',
  'maker_name',
);

/** Removes duplicates, because several lists may have the same transfer. A row that names its creator is preferred. */
export function mergeTransfers(before: ServerRows, lists: TransferLists): ServerRows {
  const merged = new Map<string, JsonRecord>();
  // The order of the sources matters: on a tie the earlier list's row stays. A row that replaces
  // another keeps its place, because a `Map` doesn't move an existing key.
  for (const source of TRANSFER_SOURCES) {
    // An empty list still counts as an answer, so it clears that source's earlier rows. Only an
    // absent list falls back on them.
    const rows = lists[source]?.map((row) => ({ ...row, __source: source }));
    // A list that couldn't be loaded keeps its earlier rows.
    for (const row of rows ?? before.filter(({ __source }) => __source === source)) {
      const key = transferKey(row);
      const kept = merged.get(key);
      if (!kept || (!namesCreator(kept) && namesCreator(row))) merged.set(key, row);
    }
  }
  return [...merged.values()];
}

function transferKey(row: JsonRecord): string {
  const texts = KEY_FIELDS.map((fields) => firstPresentText(row, fields));
  // A row without any key text is compared by its whole JSON. That includes `__source`, so such
  // rows from two lists stay apart.
  return joinFilled(texts, '|') || JSON.stringify(row);
}

function namesCreator(row: JsonRecord): boolean {
  return firstFilledText(row, CREATOR) !== '';
}
