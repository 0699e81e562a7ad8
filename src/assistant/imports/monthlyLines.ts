import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { costKindIn } from '@/records/expenses/costKind';
import { monthlySubmission } from '@/records/expenses/saveMonthlyExpense';
import { truckPlatesMatch } from '@/records/trucks/plates';

import type { Booked, SendOnce } from '../money/postOnce';
import { MONTHS, readReplyDate } from '../reading/readReplyDate';
import type { BookedExpense, ExpenseImportRow } from './importTypes';
import { plateOfLine } from './routeResolution';
import { typeKey } from './typeNames';

const TRUCK_ID = fieldList('id', 'truck_id');
const MONTH_NAMED = new RegExp(`\\b(?:${MONTHS})\\b`, 'i');

/** "… ya OKTOBA 2026" above the lines, else the month of their day. */
function monthOf({ letterhead = '', expenseDate, isUndated }: ExpenseImportRow['file']): number {
  const named = isUndated ? MONTH_NAMED.exec(letterhead)?.[0] : undefined;
  const day = (named && readReplyDate(`1 ${named}`)) || expenseDate;
  return Number(day.slice(5, 7));
}

/** Each line says what it is, or the title says it of all: then lines only have whom it is paid to. */
function nameIn(file: ExpenseImportRow['file'], title: string, names: readonly string[]): string | undefined {
  const { description, expenseTypeName, beside = '', section = '', supplierName, letterhead = '' } = file;
  const isNamed = (text: string) => names.find((each) => typeKey(text).includes(typeKey(each)));
  const isOnlyPayee = supplierName !== '' && description === supplierName;
  return (
    isNamed(`${description} ${expenseTypeName} · ${beside} · ${section}`) ??
    (isOnlyPayee || costKindIn(`${description} ${expenseTypeName}`) === null
      ? isNamed(`${letterhead} · ${title}`)
      : undefined)
  );
}

/** What trucks cost by the month has no trip: the names in use tell which lines are such costs. */
export function withMonth(
  row: ExpenseImportRow,
  file: ExpenseImportRow['file'],
  {
    names,
    trucks,
    title,
  }: { readonly names: readonly string[]; readonly trucks: readonly JsonRecord[]; readonly title: string },
): ExpenseImportRow {
  const name = nameIn(file, title, names);
  const plate = plateOfLine(file);
  const truck = plate && trucks.find((each) => truckPlatesMatch(each.registration_number, plate));
  if (!name || !truck) return row;
  const monthly = { name, month: monthOf(file), truckId: firstPresentText(truck, TRUCK_ID) };
  return { ...row, expenseTypeLabel: name, monthly };
}

/** One for each truck and month, whatever it cost. */
export function isSameMonthly({ monthly, file }: ExpenseImportRow, expense: BookedExpense): boolean {
  return (
    monthly !== undefined &&
    expense.month === monthly.month &&
    typeKey(expense.typeName) === typeKey(monthly.name) &&
    truckPlatesMatch(expense.truck, plateOfLine(file))
  );
}

export function postMonthlyRow(
  sendOnce: SendOnce,
  { monthly, file, supplierId }: ExpenseImportRow,
  {
    token,
    title,
    item,
    payment,
  }: { readonly token: string; readonly title: string; readonly item: string; readonly payment: JsonRecord },
): Promise<Booked> {
  const body = {
    month: monthly?.month,
    amount: file.total,
    expense_name: monthly?.name,
    expense_date: file.expenseDate,
    truck_id: monthly?.truckId,
    ...(supplierId && { supplier_id: fieldText(supplierId) }),
    ...payment,
  };
  return sendOnce.submit({ ...monthlySubmission(token, { path: '/monthly-expenses', body }, false), title }, item);
}
