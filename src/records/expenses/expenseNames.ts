import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import {
  fieldList,
  fieldTexts,
  firstFilledText,
  firstPresentText,
  joinFilled,
  nestedRecord,
} from '@/core/json/recordFields';

import { readTruckNumber } from '@/records/trucks/truckNumber';
import { readExpenseAccountLabel, readExpenseSupplierId, readExpenseSupplierName } from './expensePayment';

const TRUCK_COMPANY = fieldList('truck.registration_name');
const TYPE_NAME = fieldList(
  'expenseType.type_name',
  'expense_type.type_name',
  'expenseType.name',
  'expense_type.name',
  'expense_type_name',
  'type_name',
);
const RECORDER_ROLE = fieldList('added_by_role_name', 'role_name', 'addedBy.role_name');
const RECORDER_NAME = fieldList(
  'added_by_name',
  'posted_by_name',
  'created_by_name',
  'user_name',
  'added_by_display_name',
  'addedBy.name',
  'added_by.name',
);
const RECORDER_USERS = ['addedBy', 'added_by', 'addedByUser', 'added_by_user'] as const;
const RECORDER_NAME_PARTS = fieldList('added_by_first_name', 'added_by_middle_name', 'added_by_last_name');
const USER_NAME_PARTS = fieldList('first_name', 'middle_name', 'last_name');
const USER_NAME = fieldList('name', 'full_name', 'email');

export const readExpenseRowSupplier = readExpenseSupplierName;
export const readExpenseRowAccountLabel = readExpenseAccountLabel;

export function readExpenseRowTruck(expense: JsonRecord): string {
  return readTruckNumber(expense) || firstFilledText(expense, TRUCK_COMPANY);
}

export function readExpenseRowTypeName(expense: JsonRecord): string {
  // A number in this field is the id of the type.
  const type = typeof expense.expense_type === 'string' ? fieldText(expense.expense_type) : '';
  return type && !looksLikeUuid(type) ? type : firstFilledText(expense, TYPE_NAME, looksLikeUuid);
}

/** The user who recorded the expense, such as "Staff Alpha (Accountant)". */
export function readExpenseRowPostedBy(expense: JsonRecord): string {
  const role = firstFilledText(expense, RECORDER_ROLE);
  const given = firstFilledText(expense, RECORDER_NAME) || recorderUserName(expense);
  const name = given && !looksLikeUuid(given) ? given : joinFilled(fieldTexts(expense, RECORDER_NAME_PARTS), ' ');
  if (!name) return role;
  return role && !name.toLowerCase().includes(role.toLowerCase()) ? `${name} (${role})` : name;
}

function recorderUserName(expense: JsonRecord): string {
  for (const field of RECORDER_USERS) {
    const user = nestedRecord(expense, field);
    const name = user && (joinFilled(fieldTexts(user, USER_NAME_PARTS), ' ') || firstPresentText(user, USER_NAME));
    if (name) return name;
  }
  return '';
}

export function readExpenseRowPayee(expense: JsonRecord): string {
  return (
    readExpenseSupplierName(expense) || (readExpenseSupplierId(expense) ? 'Supplier' : readExpenseAccountLabel(expense))
  );
}

export function readExpenseRowPayeeLabel(expense: JsonRecord): string {
  const supplier = readExpenseSupplierName(expense);
  if (supplier) return `Supplier: ${supplier}`;
  if (readExpenseSupplierId(expense)) return 'Supplier: (linked — name loading)';
  const account = readExpenseAccountLabel(expense);
  return account ? `Bank: ${account}` : 'Paid to: not recorded';
}
