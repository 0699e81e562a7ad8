import { useEffect } from 'react';

import { type CommonList, scheduleCommonListWarmup } from '@/core/caches/listWarmup';
import { sessionUserKey } from '@/core/session/sessionUserRules';
import { useAuth } from '@/core/session/useAuth';
import { type AppWorkspace, appWorkspace } from '@/navigation/roles/workspaces';

const OFFICE: readonly CommonList[] = [
  '/trucks',
  '/suppliers',
  '/trucks/owners/all',
  '/bank-accounts',
  '/customers',
  '/expense-types',
  '/expenses',
  '/balance-transfer',
];

/** What "Tracking" shows first. The whole history is many times longer, and only Trips needs it. */
const OPEN_ROUTES = '/reports/tracking?filter=open_routes';

/** The lists that the user's modules and forms need. */
const LISTS: { readonly [Workspace in AppWorkspace]?: readonly CommonList[] } = {
  management: [...OFFICE, OPEN_ROUTES],
  supplier: [...OFFICE, OPEN_ROUTES],
  finance: OFFICE,
  clerk: OFFICE,
  tracking: ['/trucks', OPEN_ROUTES],
};

/** Loads the user's most important lists ahead, so that they open with rows. */
export function useListWarmup(): void {
  const { token, user, currentRoles } = useAuth();
  const userKey = sessionUserKey(user);
  const lists = LISTS[appWorkspace(currentRoles)];
  useEffect(
    () => (token && userKey && lists ? scheduleCommonListWarmup(token, userKey, lists) : undefined),
    [token, userKey, lists],
  );
}
