import { useEffect, useEffectEvent, useState } from 'react';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { detectLanguage } from '@/core/language/detectLanguage';
import { showMainScreens } from '@/core/navigation/navigationRef';
import { useAuth } from '@/core/session/useAuth';
import { readSessionNav, startupPhase, writeSessionNav } from '@/core/startup/sessionNav';
import { CeoDesktopChrome } from '@/navigation/chrome/CeoDesktopChrome';
import { useCeoChromeActive, useCeoChromeHidesTabBar } from '@/navigation/chrome/chromeActive';
import { currentTab } from '@/navigation/chrome/useCurrentTab';
import { saveCurrentScreen, watchBrowserBackAndForward } from '@/navigation/opening/visitedScreens';
import { appWorkspace } from '@/navigation/roles/workspaces';
import { getBrowserPage } from '@/platform/browserPage';
import { markTextLanguages } from '@/platform/markTextLanguages';
import { buildTabRoutes, findInitialTab, type TabRoute } from './buildTabRoutes';
import { TabHost } from './TabHost';
import { useListWarmup } from './useListWarmup';

/** The main tabs for the user's roles. For office roles, they are inside the office frame. */
export function MainTabs() {
  const { loading, user } = useAuth();
  // The tabs depend on the user's roles, so wait until the user is loaded.
  return loading || !user ? null : <SeatTabs />;
}

function SeatTabs() {
  const { currentRoles } = useAuth();
  const { lang } = useDriverLanguage();
  const inOfficeFrame = useCeoChromeActive();
  const hasBar = !useCeoChromeHidesTabBar();
  const routes = buildTabRoutes({ roles: currentRoles, lang, inOfficeFrame, hasBar });
  const [start] = useState(() => findInitialTab(routes, startup()));
  useBrowserButtons(routes);
  useListWarmup();
  const isDriver = appWorkspace(currentRoles) === 'driver';
  useEffect(() => getBrowserPage()?.setLanguage(isDriver ? lang : 'en'), [isDriver, lang]);
  useEffect(() => markTextLanguages(detectLanguage), []);
  // The navigator reports each change of tab, but not the first tab.
  const noteStart = useEffectEvent(() => routes.filter(({ name }) => name === start).forEach(noteTab));
  useEffect(() => noteStart(), []);

  return (
    <CeoDesktopChrome>
      <TabHost routes={routes} start={start} hasBar={hasBar} onFocus={noteTab} />
    </CeoDesktopChrome>
  );
}

function startup(): Parameters<typeof findInitialTab>[1] {
  return {
    phase: startupPhase(),
    shareWaiting: false,
    href: getBrowserPage()?.address(),
    session: readSessionNav(),
  };
}

/** Saves the user's current place. The "Modules" tab does this itself, after reading the address. */
function noteTab({ name }: TabRoute): void {
  if (name !== 'Modules') saveCurrentScreen({ tab: name });
}

function useBrowserButtons(routes: readonly TabRoute[]): void {
  const names = routes.map(({ name }) => name).join();
  useEffect(
    () =>
      watchBrowserBackAndForward((place) => {
        if (place.tab === currentTab() || !names.split(',').includes(place.tab)) return;
        // If the "Modules" tab hasn't been opened yet, it starts with the saved place.
        writeSessionNav(place);
        showMainScreens(place.tab);
      }),
    [names],
  );
}
