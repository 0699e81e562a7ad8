import { useAuth } from '@/core/session/useAuth';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { appWorkspace } from '@/navigation/roles/workspaces';

import { ceoChromeEnabledForWorkspace } from './sideNav';

/** True for users whose tabs stand inside the office frame. */
export function useCeoChromeActive(): boolean {
  return ceoChromeEnabledForWorkspace(appWorkspace(useAuth().currentRoles));
}

/** On wide windows the rail takes the place of the tab bar. */
export function useCeoChromeHidesTabBar(): boolean {
  const { isWide } = useLayoutBreakpoint();
  return useCeoChromeActive() && isWide;
}
