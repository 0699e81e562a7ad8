import { useFocusEffect, useNavigation, useRoute } from '@react-navigation/native';
import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { subscribeAuthorizedDestination, takeAuthorizedDestination } from '@/core/navigation/authorizedDestination';
import { type ModuleId, readModuleId } from '@/core/navigation/moduleIds';
import { showMainScreens } from '@/core/navigation/navigationRef';
import { whenNavigationReady } from '@/core/navigation/whenNavigationReady';
import { consumeWindowDeepLink } from '@/core/startup/sessionNav';
import { saveCurrentPlace } from '@/navigation/opening/places';

import { type DriverPlace, placeOfModule, placeOfNotice } from './driverPlaces';

/** Opens one of the driver's pages. The home screen and "More" receive it as a parameter, through `useAskedPlace`. */
export function openPlace(place: DriverPlace): void {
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
    const place = notice ? placeOfNotice(notice.screen) : link && placeOfModule(link.moduleId);
    if (place) openPlace(place);
    setLinkRead(true);
  });
  useEffect(() => {
    start();
    // The notification opens this tab first, so the right page has to wait for that.
    return subscribeAuthorizedDestination(({ screen }) => queueMicrotask(() => openPlace(placeOfNotice(screen))));
  }, []);

  const asked = isJsonRecord(params) ? readModuleId(params.openModuleId) : undefined;
  const follow = useEffectEvent((moduleId: ModuleId) => {
    // Cleared, so that the same link works a second time.
    navigation.setParams({ openModuleId: undefined });
    const place = placeOfModule(moduleId);
    if (place) openPlace(place);
  });
  useEffect(() => {
    if (asked) follow(asked);
  }, [asked]);

  useFocusEffect(
    useCallback(() => {
      if (isLinkRead) saveCurrentPlace({ tab: 'Modules' });
    }, [isLinkRead]),
  );
}

/** Calls `open` when `openPlace` asks for a page of this screen. */
export function useAskedPlace(open: (place: DriverPlace) => void): void {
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
