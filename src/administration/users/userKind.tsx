import type { RecordKind } from '@/resource-list/contract/recordKind';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { CreateForm } from '@/resource-list/forms/CreateForm';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { createUser, startUserList, userForms } from './users';

const UserFields = createLazyComponent(async () => (await import('./UserViews')).UserFields);
const UserDetails = createLazyComponent(async () => (await import('./UserViews')).UserDetails);

function UserCreateForm() {
  const list = useOpenList();
  const mayCreate = useListState((open) => open.getSetup().rights.canManageUsers);
  if (!mayCreate) return null;
  return (
    <CreateForm forms={userForms} title="Create user" isSentByEnter onSend={() => createUser(list)}>
      <UserFields rowId={NEW_RECORD_ID} />
    </CreateForm>
  );
}

export const userKind: RecordKind = {
  start: startUserList,
  header: { createForm: UserCreateForm },
  card: { details: UserDetails },
  create(list) {
    if (list.getSetup().rights.canManageUsers) userForms.getForm(list, NEW_RECORD_ID).open();
  },
};
