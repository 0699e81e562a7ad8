import { sessionUserKey } from '@/core/session/sessionUserRules';
import type { AuthContextValue } from '@/core/session/useAuth';
import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import type { ListOpening } from '@/resource-list/contract/openList';
import type { RecordKind } from '@/resource-list/contract/recordKind';

import { endpointFlags } from './endpointFlags';
import { listRights } from './listRights';

export function listOpening(
  props: ResourceListScreenProps,
  { token, user, currentRoles }: Pick<AuthContextValue, 'token' | 'user' | 'currentRoles'>,
  kinds: readonly RecordKind[],
): ListOpening {
  const flags = endpointFlags(props.endpoint);
  return {
    props,
    flags,
    kinds,
    session: { token, userId: user?.id.trim() ?? '', userKey: sessionUserKey(user), roles: currentRoles },
    rights: listRights(currentRoles, flags),
  };
}
