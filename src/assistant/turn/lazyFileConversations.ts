/*
 * Pairs a session slot and a start test with an `import()` for each of four file conversations.
 * The start tests are imported statically, so checking how a message begins doesn't need the
 * conversation's own module. The last function applies the same idea to a turn that may have
 * checks to close.
 */
import { isCustomerExpenseStart } from '../imports/customer-expense/customerExpenseStart';
import { isExpenseImportStart } from '../imports/importCommands';
import { isReconciliationStart } from '../reconciliation/reconciliationStart';
import { isCustomerStatementStart } from '../statements/statementRequest';
import { createLazyConversation } from './createLazyConversation';
import type { Turn } from './turn';

/** Imports, reconciliations and statements. Most chats don't need them, so their code is loaded separately. */
export const lazyBankReconciliation = createLazyConversation(
  { slot: 'bankReconDraft', isStart: isReconciliationStart },
  async () => (await import('../reconciliation/bankReconciliationConversation')).bankReconciliationConversation,
);

export const expenseImport = createLazyConversation(
  { slot: 'expenseImport', isStart: ({ typedText }) => isExpenseImportStart(typedText) },
  async () => (await import('../imports/expenseImport')).expenseImport,
);

export const lazyCustomerExpense = createLazyConversation(
  { slot: 'customerInvoiceExpenseDraft', isStart: ({ typedText }) => isCustomerExpenseStart(typedText) },
  async () => (await import('../imports/customer-expense/customerExpenseConversation')).customerExpenseConversation,
);

/**
 * Shared by the conversation below and `closeSettledChecksIfOpen`. Repeated calls get the same
 * module, since `import()` evaluates it once.
 */
const statements = () => import('../statements/customerStatementConversation');

export const lazyCustomerStatement = createLazyConversation(
  { slot: 'customerInvoiceStatementDraft', isStart: isCustomerStatementStart },
  async () => (await statements()).customerStatementConversation,
);

/**
 * Without a statement or batch check draft, the same `turn` comes back and the statements module
 * isn't requested. Callers must await it either way.
 */
export async function closeSettledChecksIfOpen(turn: Turn): Promise<Turn> {
  const { customerInvoiceStatementDraft: statement, invoiceBatchCheckDraft: check } = turn.session;
  return (statement ?? check) ? (await statements()).closeSettledChecks(turn) : turn;
}
