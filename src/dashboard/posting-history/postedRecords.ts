import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { type FieldList, fieldList, firstFilledText, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { readExpenseRowTypeName } from '@/records/expenses/expenseNames';
import { readTime } from '@/records/rowDates';

import type { DashboardData, ServerRows } from '../load/dashboardData';
import { findCreator } from './creatorKeys';
import { createInvoiceReader } from './postedInvoices';
import { POSTED_KINDS, POSTED_LISTS, type PostedFacts, type PostedKind, type WhoPostedRecord } from './postedKinds';
import { createTransferReader } from './postedTransfers';
import { recordDate } from './recordTexts';
import { userDirectory } from './userDirectory';

interface KindFields {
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
const FIELDS: Readonly<Record<PostedKind, KindFields>> = {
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
const TOTAL = fieldList('total_amount', 'amount');
const AMOUNT = fieldList('amount', 'total_amount');

function readRouteExpense(row: JsonRecord): PostedFacts {
  const expenseCategory = readExpenseRowTypeName(row);
  return {
    title: expenseCategory || firstFilledText(row, ROUTE_EXPENSE_NAME, looksLikeUuid) || 'Expense',
    truck: firstPresentText(row, ROUTE_EXPENSE_TRUCK) || '-',
    amount: amountValue(firstPresent(row, TOTAL)),
    expenseCategory,
  };
}

function readOther(row: JsonRecord, kind: PostedKind, expenseCategory = ''): PostedFacts {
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
export function* postedRecords(data: DashboardData): Generator<void, readonly WhoPostedRecord[]> {
  const { posters, nameById } = userDirectory(data.users ?? NONE);
  const read: Readonly<Record<PostedKind, (row: JsonRecord) => PostedFacts>> = {
    Expense: readRouteExpense,
    'Personal Expense': (row) => readOther(row, 'Personal Expense', readExpenseRowTypeName(row)),
    'Indirect Expense': (row) => readOther(row, 'Indirect Expense', readExpenseRowTypeName(row)),
    'Personal Revenue': (row) => readOther(row, 'Personal Revenue'),
    Invoice: createInvoiceReader(data.tripRouteRows ?? NONE, data.dashboardTrips ?? NONE),
    Transfer: createTransferReader(data.suppliers ?? NONE),
  };
  const records: WhoPostedRecord[] = [];
  for (const kind of POSTED_KINDS) {
    const fields = FIELDS[kind];
    for (const row of data[POSTED_LISTS[kind]] ?? NONE) {
      const { user, key } = findCreator(row, posters);
      const date = firstPresent(row, fields.date);
      records.push({
        ...read[kind](row),
        kind,
        userId: user?.id ?? key,
        userName: user?.fullName || firstPresentText(row, fields.user) || nameById.get(key) || '-',
        date: recordDate(date),
        time: readTime(date),
        narration: firstPresentText(row, NARRATION),
        rawId: firstPresentText(row, fields.id),
      });
      yield;
    }
  }
  return records.sort((a, b) => (b.time ?? 0) - (a.time ?? 0));
}

const NONE: ServerRows = [];
