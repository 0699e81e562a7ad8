/*
 * Translates between daily money work and the tasks that handle it. One direction takes a counter
 * and returns the full task with label, help, module and workflow; the other takes a workflow text
 * and returns just the id of a task. Both have a fallback, so unknown input still leads somewhere.
 */
import { DAILY_MONEY_LABELS, type DailyMoneyAction, type DailyMoneyActionId } from './dailyMoneyActions';

const APPROVED_UNPAID =
  'Approved unpaid items. Ready and Needs attention are a breakdown of this total, not extra debt.';

const AWAITING_APPROVAL: DailyMoneyAction = {
  id: 'request_payment',
  label: 'Awaiting approval',
  help: 'Pending requests. Totals are requested amounts, not a payable debt.',
  moduleId: 'requests-approvals',
  workflow: 'request',
};

/**
 * Found by query and not by workflow, so code that reads a target must look at both fields.
 */
const PAY_SALARIES: DailyMoneyAction = {
  id: 'payroll_payment',
  label: DAILY_MONEY_LABELS.payroll_payment,
  help: 'Pay the chosen payroll installment.',
  moduleId: 'hr',
  query: 'payroll',
};

/** The task behind a counter of daily money work. Unknown counters open the payments. */
export function dailyWorkTarget(counter: string): DailyMoneyAction {
  switch (counter) {
    case 'awaiting_approval':
      return AWAITING_APPROVAL;
    case 'payroll_payment':
      return PAY_SALARIES;
    // Leads to the history and not to the payable items, since these payments have already been
    // started.
    case 'processing': {
      const help = 'Pending or unknown provider payments. Check status. Do not resend.';
      return makePayment('Processing', 'pay:history', help);
    }
    case 'ready':
      return makePayment('Ready to pay', 'pay:ready', APPROVED_UNPAID);
    case 'attention':
      return makePayment('Needs attention', 'pay:attention', APPROVED_UNPAID);
    default:
      return makePayment(DAILY_MONEY_LABELS.make_payment, 'pay:requests', APPROVED_UNPAID);
  }
}

/**
 * These tasks share id and module and differ in the workflow, whose part after 'pay:' names the
 * view.
 */
function makePayment(label: string, workflow: string, help: string): DailyMoneyAction {
  return { id: 'make_payment', label, help, moduleId: 'requests-approvals', workflow };
}

/** The task that a module opens with. */
export function dailyWorkFromInitial(workflow: string | null | undefined): DailyMoneyActionId {
  // Null, undefined and blank text all become '', which ends up as 'request_payment'.
  const text = workflow?.trim().toLowerCase() ?? '';
  if (text.startsWith('payroll')) return 'payroll_payment';
  // The colon matters: 'pay:ready' is a payment to make, but 'payment' matches nothing here and
  // falls through to 'request_payment'.
  if (text.startsWith('pay:') || text === 'pay' || text === 'make_payment') return 'make_payment';
  return text === 'post' || text === 'post_expense' ? 'post_expense' : 'request_payment';
}
