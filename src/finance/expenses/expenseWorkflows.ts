import type { ExpensePaymentDraft } from '@/records/funding/expensePaymentDraft';

/** "supplier": the cost belongs to a supplier or a bank account. "customer": it is taken off a customer's invoice. */
export type ExpensePostMode = 'supplier' | 'customer';

/** The form's first settings for a workflow. */
export interface ExpenseWorkflowDraft extends Pick<ExpensePaymentDraft, 'intent' | 'funding'> {
  readonly postMode: ExpensePostMode;
}

const UNPAID: ExpenseWorkflowDraft = {
  postMode: 'supplier',
  intent: 'unpaid',
  funding: 'supplier_available_funds',
};

const WORKFLOWS: ReadonlyMap<string, ExpenseWorkflowDraft> = new Map([
  ['customer', { ...UNPAID, postMode: 'customer' }],
  ['selcom_request', { ...UNPAID, intent: 'request_payment', funding: 'selcom_disbursement' }],
  ['record_payment', { ...UNPAID, intent: 'record_payment' }],
]);

export function applyExpenseWorkflowDraft(workflow: string): ExpenseWorkflowDraft {
  return WORKFLOWS.get(workflow) ?? UNPAID;
}
