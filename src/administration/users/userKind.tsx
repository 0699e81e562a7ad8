import type { RecordKind } from '@/resource-list/contract/recordKind';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { CreateForm } from '@/resource-list/forms/CreateForm';
import { NEW_RECORD } from '@/resource-list/forms/recordForms';
import { lazyPart } from '@/ui/lazy/lazyPart';

import { createUser, startUsers, userForms } from './users';

const UserFields = lazyPart(async () => (await import('./UserViews')).UserFields);
const UserDetails = lazyPart(async () => (await import('./UserViews')).UserDetails);

function UserCreateForm() {
  const list = useOpenList();
  const mayCreate = useListState((open) => open.opening().rights.canManageUsers);
  if (!mayCreate) return null;
  return (
    <CreateForm forms={userForms} title="Create user" isSentByEnter onSend={() => createUser(list)}>
      <UserFields rowId={NEW_RECORD} />
    </CreateForm>
  );
}

export const userKind: RecordKind = {
  start: startUsers,
  header: { createForm: UserCreateForm },
  card: { details: UserDetails },
  create(list) {
    if (list.opening().rights.canManageUsers) userForms.at(list, NEW_RECORD).open();
  },
};
