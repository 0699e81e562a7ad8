import { sessionUserKey } from '@/core/session/sessionUserRules';
import type { AuthContextValue } from '@/core/session/useAuth';
import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import type { OpenListSetup } from '@/resource-list/contract/openList';
import type { RecordKind } from '@/resource-list/contract/recordKind';

import { readEndpointFlags } from './endpointFlags';
import { getListPermissions } from './getListPermissions';

export function buildOpenListSetup(
  props: ResourceListScreenProps,
  { token, user, currentRoles }: Pick<AuthContextValue, 'token' | 'user' | 'currentRoles'>,
  kinds: readonly RecordKind[],
): OpenListSetup {
  const flags = readEndpointFlags(props.endpoint);
  return {
    props,
    flags,
    kinds,
    session: { token, userId: user?.id.trim() ?? '', userKey: sessionUserKey(user), roles: currentRoles },
    rights: getListPermissions(currentRoles, flags),
  };
}
