import { useFocusEffect, useNavigation, useRoute } from '@react-navigation/native';
import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { subscribeAuthorizedDestination, takeAuthorizedDestination } from '@/core/navigation/authorizedDestination';
import { type ModuleId, readModuleId } from '@/core/navigation/moduleIds';
import { showMainScreens } from '@/core/navigation/navigationRef';
import { whenNavigationReady } from '@/core/navigation/whenNavigationReady';
import { consumeWindowDeepLink } from '@/core/startup/sessionNav';
import { saveCurrentScreen } from '@/navigation/opening/visitedScreens';

import { type DriverModulePage, findPageForModule, findPageForNotification } from './driverModulePages';

/**
 * Opens one of the driver's pages. The home screen and "More" receive it as a parameter, through
 * `useRequestedModulePage`.
 */
export function openDriverModulePage(place: DriverModulePage): void {
  whenNavigationReady(() => showMainScreens(place === 'requests' ? 'Dashboard' : 'Profile', { openPlace: place }));
}

/**
 * Notifications and links to modules open the tab with the driver's mileage. From there, this hook opens the right
 * page.
 */
export function useModuleLinks(): void {
  const { params } = useRoute();
  const navigation = useNavigation();
  const [isLinkRead, setLinkRead] = useState(false);

  const start = useEffectEvent(() => {
    const link = consumeWindowDeepLink();
    const notice = takeAuthorizedDestination();
    const place = notice ? findPageForNotification(notice.screen) : link && findPageForModule(link.moduleId);
    if (place) openDriverModulePage(place);
    setLinkRead(true);
  });
  useEffect(() => {
    start();
    // The notification opens this tab first, so the right page has to wait for that.
    return subscribeAuthorizedDestination(({ screen }) =>
      queueMicrotask(() => openDriverModulePage(findPageForNotification(screen))),
    );
  }, []);

  const asked = isJsonRecord(params) ? readModuleId(params.openModuleId) : undefined;
  const follow = useEffectEvent((moduleId: ModuleId) => {
    // Cleared, so that the same link works a second time.
    navigation.setParams({ openModuleId: undefined });
    const place = findPageForModule(moduleId);
    if (place) openDriverModulePage(place);
  });
  useEffect(() => {
    if (asked) follow(asked);
  }, [asked]);

  useFocusEffect(
    useCallback(() => {
      if (isLinkRead) saveCurrentScreen({ tab: 'Modules' });
    }, [isLinkRead]),
  );
}

/** Calls `open` when `openDriverModulePage` asks for a page of this screen. */
export function useRequestedModulePage(open: (place: DriverModulePage) => void): void {
  const { params } = useRoute();
  const navigation = useNavigation();
  const asked = isJsonRecord(params) ? params.openPlace : undefined;
  const follow = useEffectEvent((place: unknown) => {
    navigation.setParams({ openPlace: undefined });
    if (place === 'hr' || place === 'vehicle' || place === 'requests') open(place);
  });
  useEffect(() => {
    if (asked) follow(asked);
  }, [asked]);
}
