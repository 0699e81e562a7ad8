import { useEffect, useEffectEvent, useState } from 'react';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { textLanguage } from '@/core/language/textLanguage';
import { showMainScreens } from '@/core/navigation/navigationRef';
import { useAuth } from '@/core/session/useAuth';
import { readSessionNav, startupPhase, writeSessionNav } from '@/core/startup/sessionNav';
import { CeoDesktopChrome } from '@/navigation/chrome/CeoDesktopChrome';
import { useCeoChromeActive, useCeoChromeHidesTabBar } from '@/navigation/chrome/chromeActive';
import { currentTab } from '@/navigation/chrome/useCurrentTab';
import { onBrowserBackOrForward, saveCurrentPlace } from '@/navigation/opening/places';
import { appWorkspace } from '@/navigation/roles/workspaces';
import { browserPage } from '@/platform/browserPage';
import { followTextLanguages } from '@/platform/textLanguages';

import { TabHost } from './TabHost';
import { startTab, type TabRoute, tabPlan } from './tabPlan';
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
  const routes = tabPlan({ roles: currentRoles, lang, inOfficeFrame, hasBar });
  const [start] = useState(() => startTab(routes, startup()));
  useBrowserButtons(routes);
  useListWarmup();
  const isDriver = appWorkspace(currentRoles) === 'driver';
  useEffect(() => browserPage()?.setLanguage(isDriver ? lang : 'en'), [isDriver, lang]);
  useEffect(() => followTextLanguages(textLanguage), []);
  // The navigator reports each change of tab, but not the first tab.
  const noteStart = useEffectEvent(() => routes.filter(({ name }) => name === start).forEach(noteTab));
  useEffect(() => noteStart(), []);

  return (
    <CeoDesktopChrome>
      <TabHost routes={routes} start={start} hasBar={hasBar} onFocus={noteTab} />
    </CeoDesktopChrome>
  );
}

function startup(): Parameters<typeof startTab>[1] {
  return {
    phase: startupPhase(),
    shareWaiting: false,
    href: browserPage()?.address(),
    session: readSessionNav(),
  };
}

/** Saves the user's current place. The "Modules" tab does this itself, after reading the address. */
function noteTab({ name }: TabRoute): void {
  if (name !== 'Modules') saveCurrentPlace({ tab: name });
}

function useBrowserButtons(routes: readonly TabRoute[]): void {
  const names = routes.map(({ name }) => name).join();
  useEffect(
    () =>
      onBrowserBackOrForward((place) => {
        if (place.tab === currentTab() || !names.split(',').includes(place.tab)) return;
        // If the "Modules" tab hasn't been opened yet, it starts with the saved place.
        writeSessionNav(place);
        showMainScreens(place.tab);
      }),
    [names],
  );
}
