import { loadExpenseRoutes } from '@/finance/expenses/route/expenseRoutes';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadReferences } from '@/resource-list/engine/referenceLists';
import { type RecordForm, recordForms } from '@/resource-list/forms/recordForms';
import { isSending } from '@/resource-list/forms/sendForm';

import {
  EMPTY_SUPPLIER_EXPENSE,
  newSupplierExpense,
  type SupplierExpenseDraft,
  type SupplierExpensePostMode,
} from './supplierExpenseDraft';

/** One for each supplier, by its id. */
export const supplierExpenseForms = recordForms<SupplierExpenseDraft>('supplierExpense', EMPTY_SUPPLIER_EXPENSE);

export function supplierExpenseForm(list: OpenList, supplier: Row): RecordForm<SupplierExpenseDraft> {
  return supplierExpenseForms.at(list, readSupplierId(supplier));
}

/** Shows the form as it was left, ready for a bill of the supplier alone. */
export function startSupplierExpenseComposer(list: OpenList, supplier: Row, mode: SupplierExpensePostMode): void {
  if (!list.opening().rights.canMutate || !readSupplierId(supplier) || isSending(list)) return;
  const form = supplierExpenseForm(list, supplier);
  const fresh = newSupplierExpense(supplier);
  const draft = form.state.draft.lines.length > 0 ? form.state.draft : fresh;
  const { supplier_id, supplier_query } = draft.supplier_id ? draft : fresh;
  form.open({ ...draft, kind: 'supplier', mode, supplier_id, supplier_query });
  void loadReferences(list, ['expenseTypes', 'bankAccounts'], { priority: true });
  // Days and routes of a whole month follow from these rows, so they must not be old.
  void (mode === 'batch' ? loadTruckWays(list, true) : loadExpenseRoutes(list));
}

export function toggleSupplierExpenseComposer(list: OpenList, supplier: Row): void {
  if (isSending(list)) return;
  const form = supplierExpenseForm(list, supplier);
  if (form.state.isOpen) form.close();
  else startSupplierExpenseComposer(list, supplier, 'single');
}

/** The routes and trips that a batch finds its days and routes in. What is here is asked for again when `forced`. */
export async function loadTruckWays(list: OpenList, forced = false): Promise<void> {
  await Promise.all([loadExpenseRoutes(list, forced), loadReferences(list, ['trips'], { priority: true, forced })]);
}
