import { expenseRoutes } from '@/finance/expenses/route/expenseRoutes';
import { expenseSubmission } from '@/finance/expenses/route/postExpenseLine';
import { chooseRoute } from '@/finance/expenses/route/routeExpenseDraft';
import { confirmedRoute } from '@/finance/expenses/route/routeForDate';
import { routeInvoices } from '@/finance/expenses/route/routeInvoices';
import { showAlert } from '@/platform/dialogs';
import { readInvoiceRowFxTzsPerUsd } from '@/records/invoices/invoiceBalance';
import type { Reload } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { bookForm } from '@/resource-list/forms/bookForm';
import { isSending } from '@/resource-list/forms/sendForm';

import { supplierExpenseForm } from './supplierComposer';
import { supplierExpenseLine, supplierExpenseProblem } from './supplierExpenseBody';
import { nextSupplierExpense } from './supplierExpenseDraft';

/** If something is missing or wrong, shows it and returns false. */
export function isCompleteSupplierExpense(list: OpenList, supplier: Row): boolean {
  const form = supplierExpenseForm(list, supplier);
  const { draft } = form.state;
  const invoice = routeInvoices(list, draft.route_id).rows.find(({ id }) => id === draft.invoice_id);
  const problem = supplierExpenseProblem(draft, invoice ? readInvoiceRowFxTzsPerUsd(invoice) : null);
  form.showErrors(problem?.errors ?? {});
  if (problem) void showAlert(problem.title, Object.values(problem.errors).join('\n'));
  return problem === null;
}

/** Posts a bill for the route of one truck. */
export async function postSupplierExpense(list: OpenList, supplier: Row, reload: Reload): Promise<void> {
  if (isSending(list) || !isCompleteSupplierExpense(list, supplier)) return;
  const form = () => supplierExpenseForm(list, supplier);
  const { key } = form();
  await bookForm(list, {
    form: {
      key,
      refuse: (errors) => form().refuse(errors),
      finish() {
        const next = nextSupplierExpense(form().state.draft, supplier);
        form().finish();
        form().type(next);
      },
    },
    fieldNames: { total_amount: 'amount' },
    async submissions(token) {
      const routeId = await routeToPostOn(list, supplier);
      const { draft } = form().state;
      const line = supplierExpenseLine(draft, { routeId, day: draft.expense_date, key: `sup-${key}` });
      return [expenseSubmission(token, line)];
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
  const form = supplierExpenseForm(list, supplier);
  const { draft } = form.state;
  if (draft.kind !== 'supplier') return draft.route_id;
  const route = await confirmedRoute(draft, expenseRoutes(list));
  if (route.id !== draft.route_id) form.type(chooseRoute(draft, route));
  return route.id;
}
