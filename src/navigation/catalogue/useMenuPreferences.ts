import { useSyncExternalStore } from 'react';

import { useAuth } from '@/core/session/useAuth';

import type { UserMenuPreferences } from './applyMenuEdit';
import { getUserMenuPreferences, subscribeUserMenuPreferences } from './menuPreferences';

/** The signed-in user's menu. Call `loadUserMenuPreferences` to load it. */
export function useMenuPreferences(): UserMenuPreferences {
  const userId = useAuth().user?.id ?? '';
  return useSyncExternalStore(subscribeUserMenuPreferences, () => getUserMenuPreferences(userId));
}
