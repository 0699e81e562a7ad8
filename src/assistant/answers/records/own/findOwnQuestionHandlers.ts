/*
 * Chooses by role the table of handlers that answer about the user's own records. Roles are
 * checked from outside users to staff, and the first match decides. Staff tables are put together
 * from parts, depending on what else the role may see.
 */
import {
  canPostFinancialDocument,
  isCustomerPortalRole,
  isOnlyDriver,
  isOpsRole,
  isSupplierRole,
  isTruckOwnerRole,
  type RoleNames,
} from '@/core/roles/roles';
import { canViewCompanySalaries } from '@/navigation/roles/hrRights';
import { limitsSupplierExpenseFinance } from '@/navigation/roles/staffTaskRights';
import type { OwnQuestionHandlers } from './createOwnQuestionHandler';
import { CUSTOMER_QUESTION_HANDLERS } from './customer';
import { DRIVER_QUESTION_HANDLERS } from './driver';
import { answerOwnRequestsQuestion, STAFF_QUESTION_HANDLERS } from './staff';
import { SUPPLIER_QUESTION_HANDLERS } from './supplier';
import { OWNER_QUESTION_HANDLERS } from './truckOwner';

/**
 * Any one of these rights is enough to leave out the personal answer about requests.
 */
const seesRequests = (role: RoleNames) =>
  isOpsRole(role) || canPostFinancialDocument(role) || limitsSupplierExpenseFinance(role);

/** Returns the topics on which users with this role are told only about their own records. */
export function findOwnQuestionHandlers(role: RoleNames): OwnQuestionHandlers {
  if (isTruckOwnerRole(role)) return OWNER_QUESTION_HANDLERS;
  if (isCustomerPortalRole(role)) return CUSTOMER_QUESTION_HANDLERS;
  if (isSupplierRole(role)) return SUPPLIER_QUESTION_HANDLERS;
  // Must come before the staff table, or these users would be told only of their own pay.
  if (canViewCompanySalaries(role)) return {};
  // A false condition spreads to nothing, and later tables win on a shared topic.
  return {
    ...STAFF_QUESTION_HANDLERS,
    ...(isOnlyDriver(role) && DRIVER_QUESTION_HANDLERS),
    ...(!seesRequests(role) && { payRequests: answerOwnRequestsQuestion }),
  };
}
