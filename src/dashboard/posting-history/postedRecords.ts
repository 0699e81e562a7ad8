/*
 * Reads the six kinds of money records into one list of the same shape, with their creators. Each
 * kind has its own reader for the title, truck and amount, and its own field lists for the user,
 * date and id, while creator and narration are found the same way for all. The work is a
 * generator: the caller steps it to the end and takes the list from its return value, which a
 * `for...of` loop would discard. Nothing is read until the first step.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { type FieldList, fieldList, firstFilledText, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { readExpenseRowTypeName } from '@/records/expenses/expenseNames';
import { readTimestamp } from '@/records/rowDates';

import type { DashboardData, ServerRows } from '../load/dashboardData';
import { findRecordCreator } from './creatorKeys';
import { createPostedInvoiceReader } from './postedInvoices';
import {
  POSTED_RECORD_KINDS,
  POSTED_RECORD_LISTS,
  type PostedRecordDetails,
  type PostedRecordKind,
  type WhoPostedRecord,
} from './postedRecordKinds';
import { createPostedTransferReader } from './postedTransfers';
import { recordDate } from './recordTexts';
import { buildUserDirectory } from './userDirectory';

interface KindFields {
  /**
   * Names in the record itself, used if the directory has no full name for the creator.
   */
  readonly user: FieldList;
  readonly date: FieldList;
  readonly id: FieldList;
}

const USER = fieldList('user.name', 'created_by.name', 'user_name');
const EXPENSE: KindFields = {
  user: USER,
  date: fieldList('expense_date', 'date', 'created_at'),
  id: fieldList('id', 'expense_id'),
};
/**
 * The order within each list matters, as the first present field wins. A transfer is dated by
 * `created_at` before its other dates, the other kinds by their own date first.
 */
const FIELDS: Readonly<Record<PostedRecordKind, KindFields>> = {
  Expense: { ...EXPENSE, user: fieldList('user.name', 'created_by.name', 'created_by_name', 'user_name') },
  'Personal Expense': EXPENSE,
  'Indirect Expense': EXPENSE,
  'Personal Revenue': {
    user: USER,
    date: fieldList('revenue_date', 'date', 'created_at'),
    id: fieldList('id', 'revenue_id'),
  },
  Invoice: { user: USER, date: fieldList('invoice_date', 'created_at'), id: fieldList('id') },
  Transfer: {
    user: fieldList('user.name', 'addedBy.name', 'added_by.name', 'created_by.name'),
    date: fieldList('created_at', 'date', 'transfer_date'),
    id: fieldList('id', 'transfer_id'),
  },
};
const NARRATION = fieldList('description', 'naration', 'narration', 'remarks', 'note', 'notes');

const ROUTE_EXPENSE_NAME = fieldList('expense_name', 'expense_type_id');
const ROUTE_EXPENSE_TRUCK = fieldList(
  'truck_registration_number',
  'registration_number',
  'truck.registration_number',
  'route.trip.truck.registration_number',
  'route.truck.registration_number',
);
const NAME = fieldList('expense_name', 'revenue_name', 'name');
const TRUCK = fieldList('truck_registration_number', 'truck.registration_number');
/**
 * Route expenses prefer the total, the other kinds that use `AMOUNT` prefer `amount`. A row with
 * `amount` 100 and `total_amount` 300 counts as 300 for an `Expense` and as 100 for a `Personal
 * Expense`.
 */
const TOTAL = fieldList('total_amount', 'amount');
const AMOUNT = fieldList('amount', 'total_amount');

/**
 * The expense type is the preferred title. The raw name fields come next, with `looksLikeUuid` so
 * that a bare id doesn't become the title.
 */
function readRouteExpense(row: JsonRecord): PostedRecordDetails {
  const expenseCategory = readExpenseRowTypeName(row);
  return {
    title: expenseCategory || firstFilledText(row, ROUTE_EXPENSE_NAME, looksLikeUuid) || 'Expense',
    truck: firstPresentText(row, ROUTE_EXPENSE_TRUCK) || '-',
    amount: amountValue(firstPresent(row, TOTAL)),
    expenseCategory,
  };
}

/**
 * Here the record's own name comes before the category, and the kind itself is the last resort.
 * Personal revenues pass no category, so theirs is empty.
 */
function readOther(row: JsonRecord, kind: PostedRecordKind, expenseCategory = ''): PostedRecordDetails {
  return {
    title: firstFilledText(row, NAME, looksLikeUuid) || expenseCategory || kind,
    truck: firstPresentText(row, TRUCK) || '-',
    amount: amountValue(firstPresent(row, AMOUNT)),
    expenseCategory,
  };
}

/**
 * All loaded money records, newest first. Yields after each one, because reading thousands at once would freeze the
 * app.
 */
export function* readPostedRecords(data: DashboardData): Generator<void, readonly WhoPostedRecord[]> {
  const { posters, nameById } = buildUserDirectory(data.users ?? NONE);
  // Built once before the loop, because the invoice and transfer readers index their routes, trips
  // and suppliers when they are created. This falls into the first step, together with the first
  // record.
  const read: Readonly<Record<PostedRecordKind, (row: JsonRecord) => PostedRecordDetails>> = {
    Expense: readRouteExpense,
    'Personal Expense': (row) => readOther(row, 'Personal Expense', readExpenseRowTypeName(row)),
    'Indirect Expense': (row) => readOther(row, 'Indirect Expense', readExpenseRowTypeName(row)),
    'Personal Revenue': (row) => readOther(row, 'Personal Revenue'),
    Invoice: createPostedInvoiceReader(data.tripRouteRows ?? NONE, data.dashboardTrips ?? NONE),
    Transfer: createPostedTransferReader(data.suppliers ?? NONE),
  };
  const records: WhoPostedRecord[] = [];
  for (const kind of POSTED_RECORD_KINDS) {
    const fields = FIELDS[kind];
    // A list that isn't there counts as empty, so the other kinds are still read.
    for (const row of data[POSTED_RECORD_LISTS[kind]] ?? NONE) {
      // The lookup uses `posters`. For a creator who isn't among them, `key` becomes the `userId`,
      // so that records with the same key still belong together.
      const { user, key } = findRecordCreator(row, posters);
      // The shown date and the sorting time come from the same value.
      const date = firstPresent(row, fields.date);
      records.push({
        ...read[kind](row),
        kind,
        userId: user?.id ?? key,
        userName: user?.fullName || firstPresentText(row, fields.user) || nameById.get(key) || '-',
        date: recordDate(date),
        time: readTimestamp(date),
        narration: firstPresentText(row, NARRATION),
        rawId: firstPresentText(row, fields.id),
      });
      // Lets the caller pause between records. `records` is still incomplete and unsorted here.
      yield;
    }
  }
  // Unreadable times count as 0 and so come after present-day records. Records of equal time stay
  // in the order of `POSTED_RECORD_KINDS`.
  return records.sort((a, b) => (b.time ?? 0) - (a.time ?? 0));
}

/**
 * Can stand below its uses because the generator's body runs only when stepped, after this module
 * has loaded.
 */
const NONE: ServerRows = [];
