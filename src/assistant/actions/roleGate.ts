import type { ActionKind, AssistantAction } from '../requests/assistantAction';
import type { AssistantUserContext } from '../turn/userContext';

export interface ActionPermission {
  readonly allowed: boolean;
  /** What to tell the user if the action isn't allowed. */
  readonly reason?: string;
}

const refused = (reason: string): ActionPermission => ({ allowed: false, reason });

/** Checks whether the user may run an action. Call this before anything is shown or sent. */
export function roleAllowsAction(
  userContext: Pick<AssistantUserContext, 'isAdmin' | 'isOps'> | null | undefined,
  action: AssistantAction,
): ActionPermission {
  if (!userContext || userContext.isAdmin) return { allowed: true };
  if (action.kind === 'manage_schedule' && 'schedule' in action) {
    return refused('Ratiba za ripoti zinaweza kuwekwa na Admin tu.');
  }
  if (userContext.isOps) return { allowed: true };
  if (action.kind === 'audit_query') return refused('Ukaguzi wa shughuli unapatikana kwa Admin / Ops tu.');
  if (action.kind === 'crud_create') return refused('Huna ruhusa ya kuongeza rekodi mpya.');
  return { allowed: true };
}

/**
 * Kinds of entries in the audit trail that record money or a new customer or supplier. Most of them come from
 * conversations about money, which aren't actions.
 */
const MONEY_WRITES: ReadonlySet<string> = new Set([
  'balance_transfer',
  'invoice_create',
  'invoice_payment',
  'supplier_balance_add',
  'personal_finance',
  'cash_withdraw',
  'supplier_topup',
  'monthly_expense',
  'truck_edit',
  'expense_import',
  'customer_expense',
  'bank_reconciliation',
  'crud_create' satisfies ActionKind,
]);

export function isMoneyWriteActionKind(kind: string): boolean {
  return MONEY_WRITES.has(kind);
}
