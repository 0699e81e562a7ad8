/*
 * Works out which money tasks a user is offered, and the module, workflow or query that each one
 * opens. Two kinds of user are settled first and leave early: those who only drive get nothing,
 * and truck owners get a single task. For the rest, each right adds its tasks to a list, so the
 * order of the checks is the order of the result.
 */
import type { ModuleId } from '@/core/navigation/moduleIds';
import { isTruckOwnerRole, type RoleNames } from '@/core/roles/roles';
import { canRecordApprovedSalary } from '@/navigation/roles/hrRights';
import { canCreateRecords, canEditRecords, recordRoleKind } from '@/navigation/roles/recordRights';
import { roleNameList } from '@/navigation/roles/roleText';

/**
 * Keys the labels below, so a new id doesn't compile until it has a label.
 */
export type DailyMoneyActionId = 'post_expense' | 'request_payment' | 'make_payment' | 'payroll_payment';

/** A daily task with money, and the module for it. */
export interface DailyMoneyAction {
  readonly id: DailyMoneyActionId;
  readonly label: string;
  readonly help: string;
  readonly moduleId: ModuleId;
  /**
   * A target sets a workflow, a query or neither: salaries open 'hr' by the query 'payroll', and
   * posting an expense needs only the module.
   */
  readonly workflow?: string;
  readonly query?: string;
}

export const DAILY_MONEY_LABELS: Readonly<Record<DailyMoneyActionId, string>> = {
  post_expense: 'Post expense',
  request_payment: 'Request payment',
  make_payment: 'Make payment',
  payroll_payment: 'Pay salaries',
};

/**
 * Takes the label from the shared table, so that a task can't be given a different one here.
 */
function action(id: DailyMoneyActionId, rest: Omit<DailyMoneyAction, 'id' | 'label'>): DailyMoneyAction {
  return { id, label: DAILY_MONEY_LABELS[id], ...rest };
}

/**
 * True for a driver without an office role. Someone who is both driver and clerk is treated as a
 * clerk.
 */
function onlyDrives(roles: RoleNames): boolean {
  const names = roleNameList(roles);
  // 'admin' may be part of a longer role name, while the other two must match exactly.
  const office = (role: string) => role.includes('admin') || role === 'accountant' || role === 'clerk';
  return names.includes('driver') && !names.some(office);
}

/**
 * The money tasks offered to these roles. Unknown roles get some too, because the server checks every request anyway.
 */
export function dailyMoneyActionsForRole(roles: RoleNames): readonly DailyMoneyAction[] {
  if (onlyDrives(roles)) return [];
  // Comes before the checks of rights, so a truck owner gets just this task whatever other rights
  // the roles bring.
  if (isTruckOwnerRole(roles)) {
    const help = 'Record a Personal expense. This does not send money.';
    return [action('post_expense', { help, moduleId: 'personal-expenses', workflow: 'personal' })];
  }
  const actions: DailyMoneyAction[] = [];
  // Either one is enough: the right to create records, or a role of a known kind.
  if (canCreateRecords(roles, true) || recordRoleKind(roles) !== 'other') {
    actions.push(
      action('post_expense', { help: 'Record a Direct, Indirect or Personal cost.', moduleId: 'expenses' }),
      action('request_payment', {
        help: 'Ask for payment on an existing unpaid cost. Does not create a second expense.',
        moduleId: 'requests-approvals',
        workflow: 'request',
      }),
    );
  }
  if (canEditRecords(roles, true)) {
    const help = 'Pay approved items. Approval never sends money.';
    actions.push(action('make_payment', { help, moduleId: 'requests-approvals', workflow: 'pay:requests' }));
  }
  if (canRecordApprovedSalary(roles)) {
    const help = 'Pay the chosen payroll installment.';
    actions.push(action('payroll_payment', { help, moduleId: 'hr', query: 'payroll' }));
  }
  return actions;
}
