import { useEffect, useEffectEvent, useState } from 'react';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { textLanguage } from '@/core/language/textLanguage';
import { showMainScreens } from '@/core/navigation/navigationRef';
import { useAuth } from '@/core/session/useAuth';
import { readSessionNav, startupPhase, writeSessionNav } from '@/core/startup/sessionNav';
import { CeoDesktopChrome } from '@/navigation/chrome/CeoDesktopChrome';
import { useCeoChromeActive, useCeoChromeHidesTabBar } from '@/navigation/chrome/chromeActive';
import { currentTab } from '@/navigation/chrome/useCurrentTab';
import { enterPlace, subscribeRevisits } from '@/navigation/opening/places';
import { appWorkspace } from '@/navigation/roles/workspaces';
import { browserPage } from '@/platform/browserPage';
import { followTextLanguages } from '@/platform/textLanguages';

import { TabHost } from './TabHost';
import { startTab, type TabRoute, tabPlan } from './tabPlan';

/** Where a signed-in user lives: the tabs of the user's seat, inside the office frame where the seat has one. */
export function MainTabs() {
  const { loading, user } = useAuth();
  // Without the user nobody knows the seat, and so neither the tabs nor the one to start on.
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
  const isDriver = appWorkspace(currentRoles) === 'driver';
  useEffect(() => browserPage()?.setLanguage(isDriver ? lang : 'en'), [isDriver, lang]);
  useEffect(() => followTextLanguages(textLanguage), []);
  // The navigator tells of every change of tab, and so not of the first one.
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

/** Where modules are asked for, the screen notes its own place: it first reads the address. */
function noteTab({ name }: TabRoute): void {
  if (name !== 'Modules') enterPlace({ tab: name });
}

function useBrowserButtons(routes: readonly TabRoute[]): void {
  const names = routes.map(({ name }) => name).join();
  useEffect(
    () =>
      subscribeRevisits((place) => {
        if (place.tab === currentTab() || !names.split(',').includes(place.tab)) return;
        // The module workspace, when it isn't there yet, begins with the stored place.
        writeSessionNav(place);
        showMainScreens(place.tab);
      }),
    [names],
  );
}
