import { useAuth } from '@/core/session/useAuth';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { appWorkspace } from '@/navigation/roles/workspaces';

import { ceoChromeEnabledForWorkspace } from './sideNav';

/** True if the user's tabs are inside the office frame (header and sidebar). */
export function useCeoChromeActive(): boolean {
  return ceoChromeEnabledForWorkspace(appWorkspace(useAuth().currentRoles));
}

/** On wide windows, the sidebar replaces the tab bar. */
export function useCeoChromeHidesTabBar(): boolean {
  const { isWide } = useLayoutBreakpoint();
  return useCeoChromeActive() && isWide;
}
