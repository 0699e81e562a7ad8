import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { mergeIdsWithLatest } from '@/core/json/mergeListWithLatest';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { changedFields, filledFields } from '@/core/json/sentFields';
import { setUserPasswordApi } from '@/core/session/accountCalls';
import { type RoleOption, roleAssignmentPayload, roleCombinationError } from '@/navigation/access/roleAssignment';
import { showAlert } from '@/platform/dialogs';
import { genericRecordId } from '@/records/genericRecordId';
import { normalizeUserPhoneForForm } from '@/records/users/readPhoneNumbers';
import {
  type UserFieldErrors,
  type UserFormDraft,
  validateNewUserFields,
  validateUserEditFields,
} from '@/records/users/userForm';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadReferenceLists, readReferenceList } from '@/resource-list/engine/referenceLists';
import { openRowDetails } from '@/resource-list/engine/rowDetails';
import { loadLatestRow } from '@/resource-list/forms/loadLatestRow';
import { mergeDraftWithLatest, readDraftFieldText } from '@/resource-list/forms/mergeDraftWithLatest';
import { createRecordForms, NEW_RECORD_ID, type RecordForm } from '@/resource-list/forms/recordForms';
import { sendCorrection } from '@/resource-list/forms/sendCorrection';
import { sendForm } from '@/resource-list/forms/sendForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';

const EMPTY: UserFormDraft = {
  role_id: '',
  additional_role_ids: [],
  role_query: '',
  first_name: '',
  middle_name: '',
  last_name: '',
  phone_number: '',
  gender: 'male',
  email: '',
  password: '',
};

export const userForms = createRecordForms<UserFormDraft>('users', EMPTY);
export const userPasswordForms = createRecordForms('userPasswords', { password: '' });

interface UserNotice {
  readonly userId: string;
  readonly kind: 'error' | 'success';
  readonly text: string;
}

/** Result of the last change to a user. It appears in the user's open row. */
export const userNoticeSlice: ListSlice<{ readonly notice: UserNotice | null }> = {
  id: 'userNotice',
  createInitialState: () => ({ notice: null }),
  follow: (_state, now, before) => (now.flags === before.flags ? {} : { notice: null }),
};

function note(list: OpenList, userId: string, kind: UserNotice['kind'], text: string): void {
  list.write(userNoticeSlice, { notice: { userId, kind, text } });
}

const ROLE_NAME = fieldList('role_name', 'name');

const rolesIn = memoizeByObject((rows: readonly Row[]): readonly RoleOption[] =>
  rows.flatMap((row) => {
    const [id, label] = [genericRecordId(row), firstFilledText(row, ROLE_NAME)];
    return id && label ? [{ id, label }] : [];
  }),
);

export function roleOptions(list: OpenList): readonly RoleOption[] {
  return rolesIn(readReferenceList(list, 'roles').rows);
}

/** Why the chosen roles can't be combined, such as truck owner and clerk. Null if they can. */
function rolesError(list: OpenList, { role_id, additional_role_ids }: UserFormDraft): string | null {
  const options = roleOptions(list);
  const names = [role_id, ...additional_role_ids].flatMap((id) => options.find((role) => role.id === id)?.label ?? []);
  return roleCombinationError(names);
}

/** Shows what is wrong with a form, below its fields and in one alert. True if the form can be sent. */
function isFit(
  list: OpenList,
  form: RecordForm<UserFormDraft>,
  errors: UserFieldErrors,
  userId = NEW_RECORD_ID,
): boolean {
  const messages = Object.entries(errors).flatMap(([field, text]) => (text ? [[field, text] as const] : []));
  const forbidden = messages.length === 0 ? rolesError(list, form.state.draft) : null;
  form.showErrors(forbidden ? { role_id: forbidden } : Object.fromEntries(messages));
  const first = forbidden ?? messages[0]?.[1];
  if (!first) return true;
  if (userId) note(list, userId, 'error', first);
  const isNew = userId === NEW_RECORD_ID;
  if (forbidden) void showAlert('Roles', forbidden);
  else void showAlert('Missing details', isNew ? 'Please correct the user form.' : first);
  return false;
}

function userFields(draft: UserFormDraft) {
  return {
    ...roleAssignmentPayload(draft.role_id, draft.additional_role_ids),
    first_name: draft.first_name.trim(),
    middle_name: draft.middle_name.trim(),
    last_name: draft.last_name.trim(),
    phone_number: draft.phone_number.trim(),
    gender: draft.gender.trim().toLowerCase(),
    email: draft.email.trim(),
  };
}

export function createUser(list: OpenList): void {
  const form = userForms.getForm(list, NEW_RECORD_ID);
  const { draft } = form.state;
  if (!isFit(list, form, validateNewUserFields(draft))) return;
  void sendForm(list, {
    form,
    send: (token) =>
      mutateAuthedResource('POST', '/users', token, {
        ...filledFields(userFields(draft)),
        password: draft.password,
      }),
    success: () => ['Success', 'User created successfully.'],
    failure: ['Create failed', 'Failed to create user.'],
  });
}

function additionalRoles({ roles, role_id }: Row): readonly string[] {
  const ids = readRecords(roles).flatMap((role) => (role.primary ? [] : fieldText(role.role_id) || fieldText(role.id)));
  return ids.filter((id) => id !== '' && id !== fieldText(role_id));
}

function formOf(user: Row): UserFormDraft {
  const text = (name: string) => fieldText(user[name]);
  return {
    role_id: text('role_id'),
    additional_role_ids: additionalRoles(user),
    role_query: text('role_name'),
    first_name: text('first_name'),
    middle_name: text('middle_name'),
    last_name: text('last_name'),
    phone_number: normalizeUserPhoneForForm(user.phone_number),
    gender: text('gender').toLowerCase() || 'male',
    email: text('email'),
    password: '',
  };
}

export const toggleUserEdit: RowAction = (list, user) => {
  const id = genericRecordId(user);
  if (!id) return;
  const form = userForms.getForm(list, id);
  list.write(userNoticeSlice, { notice: null });
  if (form.state.isOpen) {
    form.close();
    return;
  }
  userPasswordForms.getForm(list, id).closeAndReset();
  form.open(formOf(user));
};

export const saveUserEdit: RowAction = (list, user, reload) => {
  const id = genericRecordId(user);
  const form = userForms.getForm(list, id);
  const { isOpen, openedDraft, draft } = form.state;
  if (!isOpen || !isFit(list, form, validateUserEditFields(draft), id)) return;
  list.write(userNoticeSlice, { notice: null });
  const changes = changedFields(userFields(openedDraft), userFields(draft));
  void sendCorrection(list, changes, {
    form,
    reload,
    async send(token) {
      const latest = formOf(await loadLatestRow(token, '/users', user, genericRecordId));
      const corrected = mergeDraftWithLatest(form, latest, {
        lists: { additional_role_ids: mergeIdsWithLatest },
        valueText: (field, now) => readDraftFieldText(field === 'role_id' ? 'role_query' : field, now),
      });
      // A colleague may have given the user a role that can't be combined with the one chosen here.
      const forbidden = rolesError(list, corrected);
      if (forbidden) throw new Error(forbidden);
      const body = changedFields(userFields(latest), userFields(corrected));
      return mutateAuthedResource('PUT', apiPath`/users/${id}`, token, body);
    },
    saved: (reply) => {
      if (isJsonRecord(reply)) list.putRows([{ ...user, ...reply, id: user.id }]);
      note(list, id, 'success', editedText(reply));
    },
    success: (reply) => ['Success', editedText(reply)],
    failure: ['Update failed', 'Failed to update user.'],
    failed: (sentence) => note(list, id, 'error', sentence),
  });
};

function editedText(reply: unknown): string {
  const roles = isJsonRecord(reply) ? formatUserRoles(reply) : '';
  return roles ? `User updated. Assigned roles: ${roles}.` : 'User updated successfully.';
}

/** Such as "Clerk (primary), Accountant". Empty if the user has no list of roles. */
export function formatUserRoles({ roles }: Row): string {
  const names = readRecords(roles).map((role) => {
    const name = fieldText(role.name);
    return name && (role.primary ? `${name} (primary)` : name);
  });
  return joinFilled(names, ', ');
}

export function isActiveUser({ status }: Row): boolean {
  return fieldText(status).toLowerCase() === 'active';
}

export const toggleUserActive: RowAction = async (list, user, reload) => {
  const id = genericRecordId(user);
  const [verb, path] = isActiveUser(user)
    ? (['Deactivate', apiPath`/users/deactivate/${id}`] as const)
    : (['Activate', apiPath`/users/activate/${id}`] as const);
  const options = { confirmText: verb, destructive: verb === 'Deactivate' };
  if (!id || !(await confirmAction(`${verb} user`, `${verb} this user?`, options))) return;
  await sendForm(list, {
    reload,
    send: (token) => mutateAuthedResource('PUT', path, token, {}),
    success: () => ['Success', `User ${verb.toLowerCase()}d.`],
    failure: ['Failed', 'Could not update user status.'],
  });
};

export const toggleUserPasswordForm: RowAction = (list, user) => {
  const id = genericRecordId(user);
  if (!id) return;
  const form = userPasswordForms.getForm(list, id);
  list.write(userNoticeSlice, { notice: null });
  if (form.state.isOpen) {
    form.closeAndReset();
    return;
  }
  userForms.getForm(list, id).close();
  form.open({ password: '' });
};

export const saveUserPassword: RowAction = (list, user) => {
  const id = genericRecordId(user);
  const form = userPasswordForms.getForm(list, id);
  const password = form.state.draft.password.trim();
  if (password.length < 6) {
    const text = 'Password must be at least 6 characters.';
    note(list, id, 'error', text);
    void showAlert('Invalid', text);
    return;
  }
  list.write(userNoticeSlice, { notice: null });
  void sendForm(list, {
    form,
    // The list doesn't show passwords, so nobody waits for it to reload.
    reload: async () => list.reloadSoon(),
    send: (token) => setUserPasswordApi(token, id, password),
    saved: () => note(list, id, 'success', 'Password updated.'),
    success: () => ['Success', 'Password updated.'],
    failure: ['Failed', 'Could not set password.'],
    failed: (sentence) => note(list, id, 'error', sentence),
  });
};

/** Loads the roles. If the list was opened to edit one user, also opens that user's form, but only once. */
export function startUserList(list: OpenList): () => void {
  if (!list.getSetup().rights.canManageUsers) return () => {};
  void loadReferenceLists(list, ['roles']);
  let handled: string | undefined;
  const follow = () => {
    const { focusId = '', opening = '' } = list.getSetup().props;
    const wanted = focusId.trim();
    if (!wanted || handled === `${wanted} ${opening}`) return;
    const user = list.rows('loaded').find((row) => genericRecordId(row) === wanted);
    if (!user) return;
    handled = `${wanted} ${opening}`;
    openRowDetails(list, list.rowId(user));
    if (!userForms.getForm(list, wanted).state.isOpen) toggleUserEdit(list, user, list.reload);
  };
  follow();
  return list.subscribe(follow);
}
