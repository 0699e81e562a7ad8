import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';

/** The signed-in user, in the form that all screens use. */
export interface SessionUser {
  readonly id: string;
  readonly name: string;
  readonly first_name?: string;
  readonly middle_name?: string;
  readonly last_name?: string;
  readonly gender?: string;
  readonly email: string;
  readonly phone_number: string;
  readonly role_id?: string;
  readonly role_name: string;
  readonly role: string;
  readonly role_names: readonly string[];
}

/** Reads a user in any form that the server sends. Null if the data contains no user. */
export function mapUserFromApi(payload: unknown): SessionUser | null {
  if (!isJsonRecord(payload)) return null;
  const id = fieldText(payload.id ?? payload.user_id);
  const email = typeof payload.email === 'string' ? payload.email : '';
  const phone = fieldText(payload.phone_number ?? payload.phoneNumber);
  if (!id && !email.trim() && !phone) return null;

  const first = fieldText(payload.first_name ?? payload.firstName);
  const middle = fieldText(payload.middle_name ?? payload.middleName);
  const last = fieldText(payload.last_name ?? payload.lastName);
  const givenName = typeof payload.name === 'string' ? payload.name : '';
  const roleId = fieldText(payload.role_id ?? payload.roleId);
  const role = pickRoleDisplayName(payload);
  return {
    id,
    name: [first, middle, last].filter(Boolean).join(' ') || givenName,
    first_name: first || undefined,
    middle_name: middle || undefined,
    last_name: last || undefined,
    gender: fieldText(payload.gender).toLowerCase() || undefined,
    email,
    phone_number: phone,
    role_id: looksLikeUuid(roleId) ? roleId : undefined,
    role_name: role,
    role,
    role_names: roleNameList(payload, role),
  };
}

/** The name of the role to show. Servers send the role as a text, an object or a list. An id isn't a name. */
export function pickRoleDisplayName(payload: JsonRecord): string {
  const { role } = payload;
  const listed: unknown = Array.isArray(role) ? role[0] : undefined;
  return (
    fieldText(payload.role_name) ||
    (isJsonRecord(role) && fieldText(role.role_name ?? role.name)) ||
    fieldText(payload.roleName) ||
    (isJsonRecord(listed) && fieldText(listed.role_name ?? listed.name)) ||
    (typeof role === 'string' && !looksLikeUuid(role) && role.trim()) ||
    ''
  );
}

/** All roles of the user, including the displayed one. */
export function roleNameList(payload: JsonRecord, displayRole: string): readonly string[] {
  const named = namesIn(payload.role_names, fieldText);
  const names = named.length
    ? named
    : namesIn(payload.roles, (role) => (isJsonRecord(role) ? fieldText(role.name ?? role.role_name) : ''));
  const known = names.some((name) => name.toLowerCase() === displayRole.toLowerCase());
  return displayRole && !known ? [displayRole, ...names] : names;
}

function namesIn(list: unknown, nameOf: (item: unknown) => string): readonly string[] {
  return Array.isArray(list) ? list.map(nameOf).filter(Boolean) : [];
}
