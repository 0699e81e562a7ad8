import type { ExpensePaymentDraft } from '@/records/funding/expensePaymentDraft';

/** Who carries a cost: a supplier or an account, or a customer whose invoice is reduced by it. */
export type ExpensePostMode = 'supplier' | 'customer';

/** How the expense form starts for a workflow. */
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
