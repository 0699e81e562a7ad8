import { isOwnerHarboApp } from '@/core/edition/buildVariant';
import { isTruckOwnerRole } from '@/core/roles/roles';

import { endSession } from './endSession';
import { clearQuickLogin } from './quickSignIn';
import type { SessionStore } from './sessionStore';
import type { SessionUser } from './sessionUser';
import { sessionUserRole } from './sessionUserRules';

/** The owners' edition is for truck owners alone; every other edition is for everybody. */
export function editionAdmits(user: SessionUser): boolean {
  return !isOwnerHarboApp() || isTruckOwnerRole(sessionUserRole(user));
}

/** Ends the session and forgets how to begin it again. */
export async function refuseAccount(store: SessionStore): Promise<void> {
  clearQuickLogin().catch(() => {});
  await endSession(store);
}
