import { loadExpenseRoutes } from '@/finance/expenses/route/expenseRoutes';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadReferenceLists } from '@/resource-list/engine/referenceLists';
import { closeDatedForm, openDatedForm } from '@/resource-list/forms/datedForms';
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
  const { draft } = form.state;
  const fresh = createSupplierExpenseDraft(supplier);
  if (draft.lines.length === 0) form.open(fresh);
  else openDatedForm(form, 'expense_date');
  const { supplier_id, supplier_query } = draft.supplier_id ? draft : fresh;
  form.suggest({ kind: 'supplier', mode, supplier_id, supplier_query });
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
