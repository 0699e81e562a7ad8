/*
 * Answers which staff tasks a user may do, such as approving an expense or settling a payment.
 * Role names are first normalized, then compared as whole names with the constants below or
 * searched for words such as clerk. The office roles build on each other: administrators,
 * management and accountants, then clerks as well, and that widest group lifts the limits that
 * come with a task role. The results depend on the argument alone, so the order of calls doesn't
 * matter.
 */
import { isAccountantRoleName, type RoleNames } from '@/core/roles/roles';

import { hasRoleWord, isAdminRoleName, normalizeRecordRole, roleNameList } from './roleText';

/** Roles for a single task, without the rights of accountants and clerks. */
export const INVOICE_SUBMISSION_ROLE = 'invoice submission';
/**
 * Compared with normalized names, so the text must stay in lower case with single blanks:
 * 'Supplier_Expense-Entry' arrives as 'supplier expense entry'.
 */
export const SUPPLIER_EXPENSE_ENTRY_ROLE = 'supplier expense entry';
export const EXPENSE_APPROVAL_ROLE = 'expense approval';
export const PAYMENT_APPROVAL_ROLE = 'payment approval';
export const BALANCE_TRANSFER_APPROVAL_ROLE = 'balance transfer approval';
export const MAINTENANCE_OFFICER_ROLE = 'maintenance officer';

const STAFF_TASK_ROLES: readonly string[] = [
  INVOICE_SUBMISSION_ROLE,
  SUPPLIER_EXPENSE_ENTRY_ROLE,
  EXPENSE_APPROVAL_ROLE,
  PAYMENT_APPROVAL_ROLE,
  BALANCE_TRANSFER_APPROVAL_ROLE,
  MAINTENANCE_OFFICER_ROLE,
];

/**
 * True only if the task role is the user's sole role: `['Payment Approval', 'Driver']` is joined
 * to 'payment approval,driver', which isn't in the list.
 */
export function isStaffTaskRole(role: RoleNames): boolean {
  return STAFF_TASK_ROLES.includes(normalizeRecordRole(role));
}

/**
 * Looks at each role on its own, so further roles don't hide a match as they do in
 * `isStaffTaskRole`.
 */
function holds(roles: RoleNames, ...names: readonly string[]): boolean {
  return roleNameList(roles).some((role) => names.includes(role));
}

export function hasInvoiceSubmission(roles: RoleNames): boolean {
  return holds(roles, INVOICE_SUBMISSION_ROLE);
}

export function hasSupplierExpenseEntry(roles: RoleNames): boolean {
  return holds(roles, SUPPLIER_EXPENSE_ENTRY_ROLE);
}

export function hasExpenseApproval(roles: RoleNames): boolean {
  return holds(roles, EXPENSE_APPROVAL_ROLE);
}

export function hasMaintenanceOfficer(roles: RoleNames): boolean {
  return holds(roles, MAINTENANCE_OFFICER_ROLE);
}

function hasAdminRoleName(roles: RoleNames): boolean {
  return roleNameList(roles).some(isAdminRoleName);
}

function isOfficeDestinationManager(roles: RoleNames): boolean {
  return roleNameList(roles).some(
    (role) => isAdminRoleName(role) || hasRoleWord(role, 'management') || isAccountantRoleName(role),
  );
}

export function hasFullFinanceRole(roles: RoleNames): boolean {
  return isOfficeDestinationManager(roles) || roleNameList(roles).some((role) => hasRoleWord(role, 'clerk'));
}

/** True for users who may submit invoices, but not create, edit or delete any other records. */
export function limitsInvoiceFinance(roles: RoleNames): boolean {
  return hasInvoiceSubmission(roles) && !hasFullFinanceRole(roles);
}

/**
 * Payment Approval alone is limited, but Clerk next to it lifts the limit.
 */
export function limitsSupplierExpenseFinance(roles: RoleNames): boolean {
  return (
    holds(
      roles,
      SUPPLIER_EXPENSE_ENTRY_ROLE,
      EXPENSE_APPROVAL_ROLE,
      PAYMENT_APPROVAL_ROLE,
      BALANCE_TRANSFER_APPROVAL_ROLE,
    ) && !hasFullFinanceRole(roles)
  );
}

export function canApproveStaffExpense(roles: RoleNames): boolean {
  return hasAdminRoleName(roles) || hasExpenseApproval(roles);
}

/**
 * Accountants are refused here, but can still settle a payment through `canSettleStaffPayment`.
 */
export function canApproveStaffPayment(roles: RoleNames): boolean {
  return hasAdminRoleName(roles) || holds(roles, PAYMENT_APPROVAL_ROLE);
}

export function canApproveBalanceTransfer(roles: RoleNames): boolean {
  return hasAdminRoleName(roles) || holds(roles, BALANCE_TRANSFER_APPROVAL_ROLE);
}

export function canManageSupplierDestinations(roles: RoleNames): boolean {
  return !limitsSupplierExpenseFinance(roles) && isOfficeDestinationManager(roles);
}

export function canSettleStaffPayment(roles: RoleNames): boolean {
  return isOfficeDestinationManager(roles) || canApproveStaffPayment(roles);
}
