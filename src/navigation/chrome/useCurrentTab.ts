import { useSyncExternalStore } from 'react';

import { navigationRef } from '@/core/navigation/navigationRef';

/** Name of the main tab on screen. */
export function useCurrentTab(): string | undefined {
  return useSyncExternalStore(subscribe, currentTab);
}

function subscribe(listener: () => void): () => void {
  const endings = [navigationRef.addListener('state', listener), navigationRef.addListener('ready', listener)];
  return () => {
    for (const end of endings) end();
  };
}

export function currentTab(): string | undefined {
  if (!navigationRef.isReady()) return undefined;
  const tabs = navigationRef.getRootState()?.routes.findLast(({ name }) => name === 'Main')?.state;
  return tabs?.routes[tabs.index ?? 0]?.name;
}
