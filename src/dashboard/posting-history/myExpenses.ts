/*
 * Lists the expenses entered by one user, with texts ready to show. The creator is looked up in
 * the directory's map of everybody, and the rows are then filtered by the creator's id. Order
 * follows the creation time, not the expense date.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstFilledText, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { readTimestamp } from '@/records/rowDates';

import type { ServerRows } from '../load/dashboardData';
import { findRecordCreator } from './creatorKeys';
import { recordDate } from './recordTexts';
import type { UserDirectory } from './userDirectory';

export interface MyExpenseRow {
  readonly id: string;
  /**
   * The id of the user found. If the directory doesn't know the creator, the first key in the
   * record, which may be a lowercased name or email.
   */
  readonly createdById: string;
  readonly userName: string;
  readonly name: string;
  readonly truck: string;
  readonly createdDate: string;
  readonly expenseDate: string;
  /** NaN if the amount can't be read. */
  readonly amount: number;
}

const ID = fieldList('id', 'expense_id');
const USER = fieldList('user.name', 'created_by.name', 'created_by_name', 'user_name');
/**
 * `expense_type_id` may hold a bare id, which is why `readMyExpense` passes `looksLikeUuid` along
 * with this list.
 */
const NAME = fieldList(
  'expense_name',
  'expense_type.name',
  'expense_type_name',
  'expense_type_id',
  'expenseType.name',
  'expenseType_name',
);
const TRUCK = fieldList(
  'truck_registration_number',
  'registration_number',
  'truck.registration_number',
  'route.truck.registration_number',
);
const CREATED = fieldList('created_at', 'created_date');
const DATE = fieldList('expense_date', 'date');
const AMOUNT = fieldList('total_amount', 'amount');

/** The expenses that this user has entered, newest first. */
export function buildMyExpenseRows(
  expenses: ServerRows,
  directory: UserDirectory,
  userId: string,
): readonly MyExpenseRow[] {
  // Without this check, an empty user id would match the expenses that name no creator, because
  // their `createdById` is empty too.
  if (!userId) return [];
  // The time travels beside the row because the row itself has only the date's text. An unreadable
  // time counts as 0, the start of 1970, and so sorts after present-day expenses. The first `map`
  // makes a new array, so sorting doesn't reorder `expenses`.
  return expenses
    .map((expense) => ({
      row: readMyExpense(expense, directory),
      time: readTimestamp(firstPresent(expense, CREATED)) ?? 0,
    }))
    .sort((a, b) => b.time - a.time)
    .map(({ row }) => row)
    .filter(({ createdById }) => createdById === userId);
}

/**
 * The name comes from the directory if it knows the creator, otherwise from the expense's own
 * fields, and last from `nameById` under the first key.
 */
function readMyExpense(expense: JsonRecord, { everybody, nameById }: UserDirectory): MyExpenseRow {
  const { user, key } = findRecordCreator(expense, everybody);
  return {
    id: firstPresentText(expense, ID),
    createdById: user?.id ?? key,
    userName: user?.fullName || firstPresentText(expense, USER) || nameById.get(key) || '-',
    name: firstFilledText(expense, NAME, looksLikeUuid) || 'Expense',
    truck: firstPresentText(expense, TRUCK) || '-',
    createdDate: recordDate(firstPresent(expense, CREATED)),
    expenseDate: recordDate(firstPresent(expense, DATE)),
    amount: amountValue(firstPresent(expense, AMOUNT)),
  };
}
