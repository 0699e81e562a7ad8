/*
 * Ties each of these conversations to a session slot and a test of the opening words, and hands
 * `laterConversation` a function that imports the conversation's own module. The start tests are
 * imported statically, so they can be asked before any such module is there.
 */
import { isCustomerExpenseStart } from '../imports/customer-expense/startWords';
import { startsImport } from '../imports/importWords';
import { startsReconciliation } from '../reconciliation/reconciliationStart';
import { startsStatement } from '../statements/statementRequest';
import { laterConversation } from './laterConversation';
import type { Turn } from './turn';

/** Imports, reconciliations and statements. Most chats don't need them, so their code is loaded separately. */
export const bankReconciliation = laterConversation(
  { slot: 'bankReconDraft', starts: startsReconciliation },
  async () => (await import('../reconciliation/reconciliation')).bankReconciliation,
);

export const expenseImport = laterConversation(
  { slot: 'expenseImport', starts: ({ words }) => startsImport(words) },
  async () => (await import('../imports/expenseImport')).expenseImport,
);

export const customerExpense = laterConversation(
  { slot: 'customerInvoiceExpenseDraft', starts: ({ words }) => isCustomerExpenseStart(words) },
  async () => (await import('../imports/customer-expense/customerExpense')).customerExpense,
);

/**
 * Shared by the statement conversation and `closeSettledChecks`. Repeated calls are cheap, because
 * a module that is already loaded isn't run again.
 */
const statements = () => import('../statements/customerStatement');

export const customerStatement = laterConversation(
  { slot: 'customerInvoiceStatementDraft', starts: startsStatement },
  async () => (await statements()).customerStatement,
);

export async function closeSettledChecks(turn: Turn): Promise<Turn> {
  const { customerInvoiceStatementDraft: statement, invoiceBatchCheckDraft: check } = turn.session;
  // One draft of either kind is enough. With neither, the same turn comes back and the statements
  // module isn't loaded.
  return (statement ?? check) ? (await statements()).closeSettledChecks(turn) : turn;
}
