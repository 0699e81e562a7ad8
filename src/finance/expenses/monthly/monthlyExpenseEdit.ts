import { coerceBankAccountIdForApi } from '@/core/http/identifiers';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatEditableAmount } from '@/finance/treasury/movements/editableAmount';
import { readExpenseDay, readMonthlyExpenseTotal } from '@/records/expenses/expense';
import { readExpenseSupplierId, readExpenseSupplierName } from '@/records/expenses/expensePayment';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { type MonthlyExpenseFields, validateMonthlyExpensePayload } from './monthlyExpenseDraft';

function readMonthlyAccountId({ account_id, accountId }: JsonRecord): string {
  return coerceBankAccountIdForApi(account_id) || coerceBankAccountIdForApi(accountId) || '';
}

interface KnownOptions {
  readonly trucks?: readonly TypeaheadOption[];
  readonly suppliers?: readonly TypeaheadOption[];
  readonly accounts?: readonly TypeaheadOption[];
}

/** Fills in the form from the record, with the names that the pickers show. */
export function buildMonthlyExpenseEditDraft(expense: JsonRecord, known: KnownOptions = {}): MonthlyExpenseFields {
  const named = (options: readonly TypeaheadOption[] = [], id: string) =>
    options.find((option) => String(option.id) === id)?.label;
  const truck_id = fieldText(expense.truck_id);
  const supplier_id = readExpenseSupplierId(expense);
  const account_id = readMonthlyAccountId(expense);
  const month = Number(fieldText(expense.month) || Number.NaN);
  return {
    truck_id,
    truck_query: named(known.trucks, truck_id) ?? (truck_id || readTruckNumber(expense)),
    supplier_id,
    supplier_query: named(known.suppliers, supplier_id) ?? (readExpenseSupplierName(expense) || supplier_id),
    account_id,
    account_query: named(known.accounts, account_id) ?? account_id,
    month: month >= 1 && month <= 12 ? String(month) : '1',
    amount: formatEditableAmount(readMonthlyExpenseTotal(expense)),
    expense_name: fieldText(expense.expense_name),
    expense_date: readExpenseDay(expense),
    description: fieldText(expense.description),
  };
}

export function buildMonthlyExpenseEditBody(draft: MonthlyExpenseFields): JsonRecord {
  return {
    truck_id: draft.truck_id,
    supplier_id: draft.supplier_id || null,
    account_id: draft.account_id || null,
    month: validateMonthlyExpensePayload(draft).monthInt,
    amount: parseWholeAmountInput(draft.amount),
    expense_name: draft.expense_name.trim(),
    expense_date: draft.expense_date.trim(),
    description: draft.description.trim(),
  };
}
