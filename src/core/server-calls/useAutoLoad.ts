import { useEffect, useEffectEvent, useRef } from 'react';

import { useOnView } from '@/core/navigation/useOnView';

import { type AutoReload, createAutoReload } from './autoReload';

/**
 * Loads the data of a screen when it opens and when its `reloadKey` changes. Loads it again, with `isAgain`, when a
 * write may have changed the answer of one of the addresses: at once while the screen is on view, otherwise when it
 * comes back.
 */
export function useAutoLoad(addresses: readonly string[], load: (isAgain: boolean) => void, reloadKey = ''): void {
  const isOnView = useOnView();
  const followed = useRef<AutoReload>(null);
  const begin = useEffectEvent(() => {
    const reads = createAutoReload(
      () => addresses,
      () => reload(),
    );
    reads.setVisible(isOnView);
    followed.current = reads;
    load(false);
    return reads.start();
  });
  const reload = useEffectEvent(() => load(true));
  // biome-ignore lint/correctness/useExhaustiveDependencies: another subject is read anew
  useEffect(() => begin(), [reloadKey]);
  useEffect(() => followed.current?.setVisible(isOnView), [isOnView]);
}

/** For a view model that created its own `AutoReload`, because it also reloads after its own writes. */
export function useAutoReloadLifecycle(autoReload: AutoReload): void {
  const isOnView = useOnView();
  useEffect(() => autoReload.start(), [autoReload]);
  useEffect(() => autoReload.setVisible(isOnView), [autoReload, isOnView]);
}
