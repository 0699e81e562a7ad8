import { apiPath } from '@/core/http/apiPath';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { isAdminRole, normalizeRoleName } from '@/core/roles/roles';

export type OwnerStatusLabel = 'Active' | 'Inactive';

export function canManageTruckOwnerStatus(role: string): boolean {
  return isAdminRole(role) || /accountant|finance/.test(normalizeRoleName(role));
}

export function ownerStatusLabel(status: unknown): OwnerStatusLabel {
  return fieldText(status).toLowerCase() === 'inactive' ? 'Inactive' : 'Active';
}

/** The server's question before an owner with open trips is deactivated, or null. */
export function readStatusConfirmBlock(failure: unknown): JsonRecord | null {
  const body = failure instanceof ApiRequestError ? failure.response?.data : null;
  if (!isJsonRecord(body)) return null;
  const asked = [body.data, body.details, body].filter(isJsonRecord);
  return asked.find(({ requires_confirm }) => requires_confirm === true) ?? null;
}

export function ownerDeactivationWarning(block: JsonRecord): string {
  const plates = joinFilled(
    readRecords(block.open_trip_trucks).map(({ registration_number }) => fieldText(registration_number)),
    ', ',
  );
  const message = fieldText(block.message) || 'Open trips or active assignments remain.';
  return plates ? `${message}\n\nTrucks: ${plates}` : message;
}

export interface StatusChange {
  readonly status: 'active' | 'inactive';
  readonly reason: string;
  /** True if the user has confirmed despite open trips. */
  readonly confirm: boolean;
}

export async function updateOwnerStatus(token: string, ownerId: string, change: StatusChange): Promise<void> {
  await mutateAuthedResource('PUT', apiPath`/reports/truck-owners/${ownerId}/status`, token, { ...change });
}
