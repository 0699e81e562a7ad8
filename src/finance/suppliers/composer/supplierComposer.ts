import { loadExpenseRoutes } from '@/finance/expenses/route/expenseRoutes';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadReferenceLists } from '@/resource-list/engine/referenceLists';
import { closeDatedForm } from '@/resource-list/forms/closeDatedForm';
import { createRecordForms, type RecordForm } from '@/resource-list/forms/recordForms';
import { isSending } from '@/resource-list/forms/sendForm';

import {
  createSupplierExpenseDraft,
  EMPTY_SUPPLIER_EXPENSE,
  type SupplierExpenseDraft,
  type SupplierExpensePostMode,
} from './supplierExpenseDraft';

/** By supplier id. */
export const supplierExpenseForms = createRecordForms<SupplierExpenseDraft>('supplierExpense', EMPTY_SUPPLIER_EXPENSE);

export function getSupplierExpenseForm(list: OpenList, supplier: Row): RecordForm<SupplierExpenseDraft> {
  return supplierExpenseForms.getForm(list, readSupplierId(supplier));
}

/** Opens the supplier's draft, and resets the kind of bill to "supplier". */
export function startSupplierExpenseComposer(list: OpenList, supplier: Row, mode: SupplierExpensePostMode): void {
  if (!list.getSetup().rights.canMutate || !readSupplierId(supplier) || isSending(list)) return;
  const form = getSupplierExpenseForm(list, supplier);
  const fresh = createSupplierExpenseDraft(supplier);
  const draft = form.state.draft.lines.length > 0 ? form.state.draft : fresh;
  const { supplier_id, supplier_query } = draft.supplier_id ? draft : fresh;
  const expense_date = draft.expense_date || fresh.expense_date;
  form.open({ ...draft, kind: 'supplier', mode, supplier_id, supplier_query, expense_date });
  void loadReferenceLists(list, ['expenseTypes', 'bankAccounts'], { priority: true });
  // The lines' dates and routes are looked up in these records, so they must be up to date.
  void (mode === 'batch' ? loadRoutesAndTrips(list, true) : loadExpenseRoutes(list));
}

export function toggleSupplierExpenseComposer(list: OpenList, supplier: Row): void {
  if (isSending(list)) return;
  const form = getSupplierExpenseForm(list, supplier);
  if (form.state.isOpen) closeDatedForm(form, 'expense_date');
  else startSupplierExpenseComposer(list, supplier, 'single');
}

/** Loads the records in which the lines' dates and routes are looked up. */
export async function loadRoutesAndTrips(list: OpenList, forced = false): Promise<void> {
  await Promise.all([loadExpenseRoutes(list, forced), loadReferenceLists(list, ['trips'], { priority: true, forced })]);
}
