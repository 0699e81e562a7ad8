/*
 * Turns the server's transfers into rows that are ready to show, search and sort. Each row is read
 * once, with its creator resolved through the user directory, and the rows start out newest first.
 * The searchable text is prepared along with the row, so a search only compares strings. Sorting
 * returns a new array and leaves its input as it was. Rows without a known creator are later
 * recognised by the label in `userName`, so that label must come from the two constants here.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, fieldTexts, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { readTimestamp } from '@/records/rowDates';

import type { ServerRows } from '../load/dashboardData';
import { findRecordCreator } from './creatorKeys';
import { transferKindLabel } from './postedTransfers';
import { recordDate } from './recordTexts';
import { personNameFromObject, type UserDirectory } from './userDirectory';

export interface DashboardTransferRow {
  readonly id: string;
  readonly kind: string;
  readonly referenceId: string;
  readonly supplierName: string;
  readonly fromAccountName: string;
  readonly createdDate: string;
  /** Null if the date can't be read. */
  readonly createdTime: number | null;
  readonly transferDate: string;
  /** NaN if the amount can't be read. */
  readonly amount: number;
  readonly userName: string;
  /**
   * The kind, the short reference, the creator's name and both dates, joined in lower case.
   * Suppliers, accounts and amounts aren't in it.
   */
  readonly searched: string;
}

export type TransferSort = 'newest' | 'oldest' | 'amount';

const UNKNOWN_USER = 'Unknown User';
export const UNKNOWN_CREATOR_LABEL = 'Unknown Creator';

const ID = fieldList('id', 'transfer_id');
const CREATED = fieldList('created_at', 'created_date');
/**
 * Ends with `created_at`, so a transfer without a date of its own shows the day it was created.
 */
const TRANSFERRED = fieldList('transfer_date', 'date', 'transaction_date', 'created_at');
const AMOUNT = fieldList('amount', 'total_amount', 'value');
/**
 * The ids come last, as a reference for transfers that have no number.
 */
const REFERENCE = fieldList(
  'reference_no',
  'reference_id',
  'ref_no',
  'transaction_no',
  'transfer_no',
  'voucher_no',
  'id',
  'transfer_id',
);
const SUPPLIER = fieldList('supplier.supplier_name', 'supplier.name', 'supplier_name');
const FROM_ACCOUNT = fieldList(
  'fromAccount.account_name',
  'from_account.account_name',
  'account.account_name',
  'account_name',
);
const PEOPLE = ['user', 'addedBy', 'added_by', 'created_by', 'creator', 'transfer_by', 'operator', 'maker'] as const;
const NAMES = fieldList(
  'user_name',
  'addedBy_name',
  'added_by_name',
  'created_by_name',
  'transfer_by_name',
  'operator_name',
);

export function buildDashboardTransferRows(
  transfers: ServerRows,
  directory: UserDirectory,
): readonly DashboardTransferRow[] {
  return sortTransfers(
    transfers.map((transfer) => readTransferRow(transfer, directory)),
    'newest',
  );
}

function readTransferRow(transfer: JsonRecord, directory: UserDirectory): DashboardTransferRow {
  // Read once for both the text and the time, so that the date shown and the sort order come from
  // the same field.
  const created = firstPresent(transfer, CREATED);
  // What is put in this object is both shown and searched. A field added to it becomes searchable.
  const texts = {
    kind: transferKindLabel(transfer),
    referenceId: shortReference(transfer),
    userName: creatorName(transfer, directory),
    createdDate: recordDate(created),
    transferDate: recordDate(firstPresent(transfer, TRANSFERRED)),
  };
  return {
    ...texts,
    id: firstPresentText(transfer, ID),
    supplierName: firstPresentText(transfer, SUPPLIER),
    fromAccountName: firstPresentText(transfer, FROM_ACCOUNT),
    createdTime: readTimestamp(created),
    amount: amountValue(firstPresent(transfer, AMOUNT)),
    searched: Object.values(texts).join(' ').toLowerCase(),
  };
}

/**
 * A UUID is cut to its first eight characters and three dots, and no reference at all gives "-".
 * Since the short form goes into `searched`, the rest of a UUID can't be found by searching.
 */
function shortReference(transfer: JsonRecord): string {
  const reference = firstPresentText(transfer, REFERENCE);
  return looksLikeUuid(reference) ? `${reference.slice(0, 8)}...` : reference || '-';
}

/**
 * The directory's full name wins, then a name inside one of the person objects, then a plain name
 * field, then the directory's name for the first key. If none of these gives a name, the label
 * tells whether the record had a key (`Unknown User`) or none (`Unknown Creator`).
 */
function creatorName(transfer: JsonRecord, { everybody, nameById }: UserDirectory): string {
  const { user, key } = findRecordCreator(transfer, everybody);
  return (
    user?.fullName ||
    PEOPLE.map((field) => personNameFromObject(transfer[field])).find(Boolean) ||
    fieldTexts(transfer, NAMES).find(Boolean) ||
    nameById.get(key) ||
    (key ? UNKNOWN_USER : UNKNOWN_CREATOR_LABEL)
  );
}

export function searchTransfers(
  rows: readonly DashboardTransferRow[],
  search: string,
): readonly DashboardTransferRow[] {
  const text = search.trim().toLowerCase();
  // A search of nothing but spaces returns the same array, not a copy.
  return text ? rows.filter(({ searched }) => searched.includes(text)) : rows;
}

/** In every order, transfers without a readable date or amount come last. */
export function sortTransfers(
  rows: readonly DashboardTransferRow[],
  sort: TransferSort,
): readonly DashboardTransferRow[] {
  // The lowest rank comes first, so values are negated to put the highest on top: amounts 500 and
  // 200 rank as -500 and -200. Infinity puts unreadable ones at the end in both directions.
  const rank = ({ createdTime, amount }: DashboardTransferRow): number => {
    if (sort === 'amount') return Number.isFinite(amount) ? -amount : Number.POSITIVE_INFINITY;
    if (createdTime === null) return Number.POSITIVE_INFINITY;
    return sort === 'newest' ? -createdTime : createdTime;
  };
  // Equal ranks are tested first because Infinity minus Infinity is NaN, which is no valid order.
  // Equal rows keep their earlier order.
  return [...rows].sort((a, b) => (rank(a) === rank(b) ? 0 : rank(a) - rank(b)));
}

export function hasNoCreatorName({ userName }: DashboardTransferRow): boolean {
  return userName === UNKNOWN_USER || userName === UNKNOWN_CREATOR_LABEL;
}
