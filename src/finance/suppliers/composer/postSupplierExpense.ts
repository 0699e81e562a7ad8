import { buildRouteExpenseSubmission } from '@/finance/expenses/route/buildRouteExpenseSubmission';
import { getExpenseRoutes } from '@/finance/expenses/route/expenseRoutes';
import { buildExpenseRouteChange } from '@/finance/expenses/route/routeExpenseDraft';
import { confirmDraftRouteForDate } from '@/finance/expenses/route/routeForDate';
import { routeInvoices } from '@/finance/expenses/route/routeInvoices';
import { showAlert } from '@/platform/dialogs';
import { readInvoiceRowFxTzsPerUsd } from '@/records/invoices/invoiceBalance';
import type { ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { isSending } from '@/resource-list/forms/sendForm';
import { submitBookingForm } from '@/resource-list/forms/submitBookingForm';

import { getSupplierExpenseForm } from './supplierComposer';
import { buildSupplierExpenseLine, validateSupplierExpense } from './supplierExpenseBody';
import { createNextExpenseDraft } from './supplierExpenseDraft';

/** If something is missing or wrong, shows it and returns false. */
export function checkSupplierExpenseForm(list: OpenList, supplier: Row): boolean {
  const form = getSupplierExpenseForm(list, supplier);
  const { draft } = form.state;
  const invoice = routeInvoices(list, draft.route_id).rows.find(({ id }) => id === draft.invoice_id);
  const problem = validateSupplierExpense(draft, invoice ? readInvoiceRowFxTzsPerUsd(invoice) : null);
  form.showErrors(problem?.errors ?? {});
  if (problem) void showAlert(problem.title, Object.values(problem.errors).join('\n'));
  return problem === null;
}

/** Posts a bill for the route of one truck. */
export async function postSupplierExpense(list: OpenList, supplier: Row, reload: ReloadHandler): Promise<void> {
  if (isSending(list) || !checkSupplierExpenseForm(list, supplier)) return;
  const form = () => getSupplierExpenseForm(list, supplier);
  const { key } = form();
  await submitBookingForm(list, {
    form: {
      key,
      showRefusal: (errors) => form().showRefusal(errors),
      closeAndReset() {
        const next = createNextExpenseDraft(form().state.draft, supplier);
        form().closeAndReset();
        form().updateDraft(next);
      },
    },
    fieldNames: { total_amount: 'amount' },
    async submissions(token) {
      const routeId = await routeToPostOn(list, supplier);
      const { draft } = form().state;
      const line = buildSupplierExpenseLine(draft, { routeId, day: draft.expense_date, key: `sup-${key}` });
      return [buildRouteExpenseSubmission(token, line)];
    },
    success: () => ['Success', 'Supplier expense added.'],
    reload,
    failure: ['Create failed', 'Failed to create expense.'],
  });
}

/**
 * A bill with an invoice belongs to the invoice's route. Otherwise, the user may be asked which route the date belongs
 * to.
 */
async function routeToPostOn(list: OpenList, supplier: Row): Promise<string> {
  const form = getSupplierExpenseForm(list, supplier);
  const { draft } = form.state;
  if (draft.kind !== 'supplier') return draft.route_id;
  const route = await confirmDraftRouteForDate(draft, getExpenseRoutes(list));
  if (route.id !== draft.route_id) form.updateDraft(buildExpenseRouteChange(draft, route));
  return route.id;
}
