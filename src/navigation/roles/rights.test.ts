/*
 * Checks the functions that answer what a user may do, given one role, several roles or null. The
 * first table covers the kind that a user counts as, and the second pairs each right with roles
 * that must have it and roles that must not. The last test calls four record rights with a second
 * argument, the answer for roles they don't know.
 */
import type { RoleNames } from '@/core/roles/roles';

import { canApproveFleetModule, canManageFleetModule, canOpenFleetModule, canPostFleetExpense } from './fleetRights';
import {
  canApproveMileage,
  canOpenHrModule,
  canPostMileagePayment,
  canRecordApprovedSalary,
  canRedirectMileageSupplier,
  canRequestMileage,
  canViewCompanySalaries,
} from './hrRights';
import {
  canCreateRecords,
  canDeleteExpenseOrInvoice,
  canDeleteRecords,
  canEditRecords,
  canManageAccess,
  canManageBankAccountDetails,
  recordRoleKind,
} from './recordRights';
import {
  canApproveBalanceTransfer,
  canApproveStaffExpense,
  canApproveStaffPayment,
  canManageSupplierDestinations,
  canSettleStaffPayment,
  isStaffTaskRole,
  limitsSupplierExpenseFinance,
} from './staffTaskRights';

// A second role can change the kind: Finance alone counts as accountant, but Finance with Driver
// as other, and an administrator who is also a truck owner isn't admin.
it.each<[RoleNames, string]>([
  ['Admin', 'admin'],
  [['Admin', 'Clerk'], 'clerk'],
  ['Head of Accounting', 'accountant'],
  ['Finance', 'accountant'],
  [['Finance', 'Driver'], 'other'],
  [['Truck Owner', 'Admin'], 'other'],
  [null, 'other'],
])('counts %j as %s', (roles, kind) => {
  expect(recordRoleKind(roles)).toBe(kind);
});

/**
 * An accountant who also has a single-task role. The rows that use it list it among the refused,
 * though Accountant alone may post a mileage payment.
 */
const MIXED: RoleNames = ['Accountant', 'Supplier Expense Entry'];

/**
 * An inner list is one user with several roles, not several users: `['Admin', 'Clerk']` may manage
 * bank account details, though Clerk alone may not.
 */
const cases: readonly (readonly [
  (roles: RoleNames) => boolean,
  yes: readonly RoleNames[],
  no: readonly RoleNames[],
])[] = [
  [canCreateRecords, ['Admin', 'Clerk', 'Management', ['Invoice Submission', 'Clerk']], ['Driver']],
  [canEditRecords, ['Admin', 'Finance', 'management'], ['Clerk', ['Admin', 'Clerk']]],
  [canDeleteRecords, ['CEO'], ['Accountant', 'Management', ['Admin', 'Clerk']]],
  [canDeleteExpenseOrInvoice, ['Admin', 'Accountant'], ['Clerk', 'Management']],
  [
    canManageBankAccountDetails,
    ['Management', ['Admin', 'Clerk'], ['Truck Owner', 'Admin']],
    ['Clerk', 'Driver', 'Invoice_Submission'],
  ],
  [canManageAccess, ['Super-Admin'], ['Accountant', ['Admin', 'Clerk'], ['Truck Owner', 'Admin']]],
  [isStaffTaskRole, ['Maintenance-Officer', ['Payment Approval']], ['Clerk', ['Payment Approval', 'Driver']]],
  [limitsSupplierExpenseFinance, ['Payment Approval'], [['Payment Approval', 'Clerk'], 'Invoice Submission']],
  [canApproveStaffExpense, ['Admin', 'Expense Approval'], ['Accountant', 'Payment Approval']],
  [canApproveStaffPayment, ['CEO', 'Payment Approval'], ['Accountant', 'Management']],
  [canApproveBalanceTransfer, ['Admin', ['Driver', 'Balance Transfer Approval']], ['Accountant']],
  [canManageSupplierDestinations, ['Accountant', 'Management'], ['Clerk', 'Payment Approval']],
  [canSettleStaffPayment, ['Accountant', 'Payment Approval'], ['Clerk', 'Expense Approval']],
  [canViewCompanySalaries, ['HR Manager', 'Admin', 'Finance'], ['Clerk', 'Management', MIXED, ['CEO', 'Client']]],
  [canRecordApprovedSalary, ['HR Manager', 'Clerk'], ['Driver', MIXED]],
  [canOpenHrModule, ['Staff', 'Truck Driver', ['Tracking', 'Clerk']], ['Tracking', 'Management', MIXED, null]],
  [canApproveMileage, ['HR Manager'], ['Clerk']],
  [canPostMileagePayment, ['Clerk', 'Accountant'], ['HR Manager', 'Driver', MIXED]],
  [canRedirectMileageSupplier, ['Accountant'], ['HR Manager', 'Clerk']],
  [canRequestMileage, ['Driver', ['Driver', 'Supplier']], ['Clerk', MIXED]],
  [
    canManageFleetModule,
    ['Maintenance Officer', 'Clerk', 'CEO Management', ['Admin', 'Truck Owner']],
    ['Management', 'Management Clerk', 'Driver', 'Truck Owner'],
  ],
  [canApproveFleetModule, ['Admin', 'Accountant'], ['Clerk', 'Maintenance Officer', 'Management']],
  [canPostFleetExpense, ['Clerk', 'Admin'], ['Maintenance Officer']],
  [canOpenFleetModule, ['Driver', 'Truck Owner', 'Maintenance Officer'], ['Management', 'Employee']],
];

// Puts the function's own name first in the row, because `%s` takes the first value for the test's
// title.
it.each(cases.map((entry) => [entry[0].name, ...entry] as const))('%s', (_name, may, yes, no) => {
  // Collects the roles with a wrong answer, so a failure shows which ones they are.
  expect(yes.filter((roles) => !may(roles))).toEqual([]);
  expect(no.filter((roles) => may(roles))).toEqual([]);
});

it('leaves unknown roles to the fallback, but no change to who only submits invoices, and no deletion to a supplier', () => {
  // The order counts: the last expectation compares the answers by position, create and edit
  // first, then the two deletions.
  const rights = [canCreateRecords, canEditRecords, canDeleteRecords, canDeleteExpenseOrInvoice];
  expect(rights.every((may) => may('Dispatcher', true))).toBe(true);
  // The fallback is true, so each refusal comes from the invoice limit, which Driver doesn't lift.
  // Clerk does, as the table shows for creating records.
  expect(rights.some((may) => may(['Invoice Submission', 'Driver'], true))).toBe(false);
  expect(rights.map((may) => may('Supplier', true))).toEqual([true, true, false, false]);
});
