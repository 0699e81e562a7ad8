import { useEffect } from 'react';

import { useAuth } from '@/core/session/useAuth';
import { usesAssignedDriverTrip, workspaceTabNames } from '@/navigation/roles/workspaces';
import { AppScreensContext } from '@/navigation/screens/appScreens';
import { MainTabs } from '@/navigation/tabs/MainTabs';

import { appScreens } from './appScreens';
import { type HomeScreen, saveHomeScreen } from './firstScreen';

export function MainScreens() {
  const home = findHomeScreen(useAuth().currentRoles);
  useEffect(() => saveHomeScreen(home), [home]);
  return (
    <AppScreensContext value={appScreens}>
      <MainTabs />
    </AppScreensContext>
  );
}

function findHomeScreen(roles: readonly string[]): HomeScreen {
  if (usesAssignedDriverTrip(roles)) return 'driver';
  return workspaceTabNames(roles).includes('Dashboard') ? 'office' : 'none';
}
