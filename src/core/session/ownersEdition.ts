import { isOwnerHarboApp } from '@/core/edition/buildVariant';
import { isTruckOwnerRole } from '@/core/roles/roles';

import { endSession } from './endSession';
import { clearQuickLogin } from './quickSignIn';
import type { SessionStore } from './sessionStore';
import type { SessionUser } from './sessionUser';
import { sessionUserRole } from './sessionUserRules';

/** Only truck owners can use the owners' edition of the app. All users can use the other editions. */
export function canUseEdition(user: SessionUser): boolean {
  return !isOwnerHarboApp() || isTruckOwnerRole(sessionUserRole(user));
}

/** Ends the session and deletes the saved quick sign-in. */
export async function rejectAccount(store: SessionStore): Promise<void> {
  clearQuickLogin().catch(() => {});
  await endSession(store);
}
