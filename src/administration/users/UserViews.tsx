import { StyleSheet, Text, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { AssignedSuppliersPanel } from '@/navigation/access/AssignedSuppliersPanel';
import { AssignedVehiclesPanel } from '@/navigation/access/AssignedVehiclesPanel';
import { RoleAssignmentEditor } from '@/navigation/access/RoleAssignmentEditor';
import { genericRecordId } from '@/records/genericRecordId';
import { formatPhoneDisplay } from '@/records/users/readPhoneNumbers';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { RowForm } from '@/resource-list/forms/RowForm';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { isSending } from '@/resource-list/forms/sendForm';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { CardButton } from '@/resource-list/frame/CardButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FieldError } from '@/ui/inputs/FieldError';

import {
  formatUserRoles,
  isActiveUser,
  roleOptions,
  saveUserEdit,
  saveUserPassword,
  toggleUserActive,
  toggleUserEdit,
  toggleUserPasswordForm,
  userForms,
  userNoticeSlice,
  userPasswordForms,
} from './users';

const GENDERS = [
  { id: 'male', label: 'Male' },
  { id: 'female', label: 'Female' },
] as const;

export function UserFields({ rowId }: Pick<RowViewProps, 'rowId'>) {
  const { draft, errors, form } = useRecordForm(userForms, rowId);
  const roles = useListState(roleOptions);
  return (
    <>
      <RoleAssignmentEditor
        roles={roles}
        primaryId={draft.role_id}
        additionalIds={draft.additional_role_ids}
        onChange={({ primaryId, additionalIds }) =>
          form.updateDraft({
            role_id: primaryId,
            additional_role_ids: additionalIds,
            role_query: roles.find(({ id }) => id === primaryId)?.label ?? '',
          })
        }
      />
      <FieldError message={errors.role_id} />
      <FieldRow>
        <FormText forms={userForms} rowId={rowId} field="first_name" placeholder="First name" />
        <FormText forms={userForms} rowId={rowId} field="middle_name" placeholder="Middle name (optional)" />
        <FormText forms={userForms} rowId={rowId} field="last_name" placeholder="Last name" />
      </FieldRow>
      <FormText
        forms={userForms}
        rowId={rowId}
        field="phone_number"
        placeholder="Phone (10 digits)"
        keyboardType="phone-pad"
      />
      <CompactChoiceRow
        label="Gender"
        value={draft.gender === 'female' ? 'female' : 'male'}
        options={GENDERS}
        onChange={(gender) => form.updateDraft({ gender })}
        error={errors.gender}
      />
      <FormText
        forms={userForms}
        rowId={rowId}
        field="email"
        placeholder="Email (optional)"
        keyboardType="email-address"
        autoCapitalize="none"
      />
      {rowId === NEW_RECORD_ID && (
        <FormText
          forms={userForms}
          rowId={rowId}
          field="password"
          placeholder="Password (min 6)"
          secureTextEntry
          autoComplete="new-password"
        />
      )}
    </>
  );
}

export function UserDetails({ row }: RowViewProps) {
  const styles = useStyles(buildStyles);
  const isManager = useListState((list) => list.getSetup().rights.canManageUsers);
  return (
    <View style={styles.details}>
      {factsOf(row).map((fact) => (
        <Text key={fact} selectable style={styles.line}>
          {fact}
        </Text>
      ))}
      {isManager && <UserManagement user={row} />}
    </View>
  );
}

function UserManagement({ user }: { readonly user: Row }) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const id = genericRecordId(user);
  const canEdit = useListState((open) => open.getSetup().rights.canEdit);
  const token = useListState((open) => open.getSetup().session.token);
  const { notice } = useListState((open) => open.read(userNoticeSlice));
  const isEditing = useListState((open) => userForms.getForm(open, id).state.isOpen);
  const password = useRecordForm(userPasswordForms, id);
  const disabled = useListState(isSending);
  const editLabel = isEditing ? 'Close edit' : 'Edit user';
  return (
    <>
      <Text style={styles.line}>Login password: hidden. Set a new password below to replace it.</Text>
      <Text style={styles.help}>
        Hariri taarifa, badilisha hali, au weka nenosiri. / Edit details, change status, or set password.
      </Text>
      {notice?.userId === id && (
        <Text role="status" style={notice.kind === 'error' ? styles.error : styles.success}>
          {notice.text}
        </Text>
      )}
      <View style={styles.buttons}>
        {canEdit && (
          <CardButton
            row={user}
            action={{ name: 'edit', run: toggleUserEdit, label: disabled ? 'Please wait...' : editLabel, disabled }}
          />
        )}
        <CardButton
          row={user}
          action={{
            name: 'password',
            run: toggleUserPasswordForm,
            label: password.isOpen ? 'Cancel password' : 'Set password',
            disabled: disabled || id === '',
          }}
        />
        <CardButton
          row={user}
          action={{
            name: 'status',
            run: toggleUserActive,
            label: disabled ? '...' : isActiveUser(user) ? 'Deactivate' : 'Activate',
            destroys: isActiveUser(user),
            disabled,
          }}
        />
      </View>
      <RowForm
        forms={userForms}
        rowId={id}
        title="Hariri / Edit user"
        help="Scroll down for Save changes."
        sendLabel="Save changes"
        isSentByEnter
        onSend={() => saveUserEdit(list, user, list.reload)}
      >
        <UserFields rowId={id} />
        <AssignedSuppliersPanel token={token} userId={id} />
        <AssignedVehiclesPanel token={token} userId={id} />
      </RowForm>
      <RowForm
        forms={userPasswordForms}
        rowId={id}
        title="Nenosiri jipya / New password (any role, including Customer)"
        sendLabel="Save password"
        isSentByEnter
        onSend={() => saveUserPassword(list, user, list.reload)}
      >
        <FormText
          forms={userPasswordForms}
          rowId={id}
          field="password"
          placeholder="New password (min 6)"
          secureTextEntry
          autoComplete="new-password"
        />
      </RowForm>
    </>
  );
}

const STATUS = fieldList('status', 'trip_status');

function factsOf(user: Row): readonly string[] {
  const said = (value: unknown) => fieldText(value) || '-';
  return [
    `Phone: ${formatPhoneDisplay(user.phone_number) || '-'}`,
    `Email: ${said(user.email)}`,
    `Roles: ${rolesOf(user)}`,
    `Gender: ${said(user.gender)}`,
    `Status: ${firstFilledText(user, STATUS) || '-'}`,
  ];
}

function rolesOf(user: Row): string {
  const { role_names, role_name } = user;
  const hasRoles = Array.isArray(user.roles) && user.roles.length > 0;
  const names = !hasRoles && Array.isArray(role_names) ? role_names.map(fieldText).filter(Boolean).join(', ') : '';
  return formatUserRoles(user) || names || fieldText(role_name) || '-';
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    details: { gap: PREMIUM_SPACE.xs },
    line: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.ink },
    help: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, color: palette.muted },
    error: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.danger },
    success: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.success },
    buttons: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
  });
