import { isCustomerPortalRole, isSupplierRole, isTruckOwnerRole } from '@/core/roles/roles';
import { roleNameList } from '@/navigation/roles/roleText';

/** A role from the server's list of roles. */
export interface RoleOption {
  readonly id: string;
  readonly label: string;
}

/** One user's roles. `primaryId` is empty if there is no primary role. */
export interface RoleAssignment {
  readonly primaryId: string;
  readonly additionalIds: readonly string[];
}

interface Replacement {
  readonly previousPrimaryId: string;
  readonly nextPrimaryId: string;
  readonly additionalIds: readonly string[];
  /** Keeps the previous primary role as the first additional one. */
  readonly retainPreviousPrimary: boolean;
}

function cleanIds(ids: readonly string[], ...without: readonly string[]): readonly string[] {
  const clean = new Set(ids.map((id) => id.trim()));
  for (const id of ['', ...without]) clean.delete(id);
  return [...clean];
}

/** The role's name, or its id if the role isn't in the list. */
export function roleLabel(roles: readonly RoleOption[], roleId: string): string {
  return roles.find(({ id }) => id === roleId)?.label ?? roleId;
}

export function replacePrimaryAssignment({
  previousPrimaryId,
  nextPrimaryId,
  additionalIds,
  retainPreviousPrimary,
}: Replacement): RoleAssignment {
  const next = nextPrimaryId.trim();
  const previous = previousPrimaryId.trim();
  if (!next) return { primaryId: previous, additionalIds: cleanIds(additionalIds) };
  const others = cleanIds(additionalIds, next, previous);
  const kept = retainPreviousPrimary && previous && previous !== next;
  return { primaryId: next, additionalIds: kept ? [previous, ...others] : others };
}

export function assignedRolePreview(
  roles: readonly RoleOption[],
  primaryId: string,
  additionalIds: readonly string[],
): { readonly primary: string; readonly additional: readonly string[]; readonly removedHint: string } {
  const additional = cleanIds(additionalIds, primaryId).map((id) => roleLabel(roles, id));
  return {
    primary: roleLabel(roles, primaryId) || 'None',
    additional,
    removedHint: primaryId || additional.length > 0 ? '' : 'No roles are selected.',
  };
}

/** The request fields for a user's roles. */
export function roleAssignmentPayload(primaryId: string, additionalIds: readonly string[]) {
  const role_id = primaryId.trim();
  return { role_id, additional_role_ids: cleanIds(additionalIds, role_id) };
}

export function filterRolesByName(roles: readonly RoleOption[], query: string): readonly RoleOption[] {
  const text = query.trim().toLowerCase();
  return text ? roles.filter(({ label }) => label.toLowerCase().includes(text)) : roles;
}

/** Roles that match the query and that the user doesn't have yet. */
export function unusedSearch(
  roles: readonly RoleOption[],
  query: string,
  primaryId: string,
  additionalIds: readonly string[],
): readonly RoleOption[] {
  return filterRolesByName(roles, query).filter(({ id }) => id !== primaryId && !additionalIds.includes(id));
}

/** Truck owners, customers and suppliers can't have a second role. Returns the error message, or null. */
export function roleCombinationError(roleNames: readonly string[]): string | null {
  const names = roleNameList(roleNames);
  const kind = names.map(outsideKind).find((found) => found !== null);
  return kind && names.length > 1 ? `The ${kind} role cannot be combined with an internal staff role.` : null;
}

function outsideKind(role: string): string | null {
  if (isTruckOwnerRole(role)) return 'Truck Owner';
  if (isCustomerPortalRole(role)) return 'Customer';
  return isSupplierRole(role) ? 'Supplier' : null;
}
