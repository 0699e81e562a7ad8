import { useEffect, useEffectEvent, useRef } from 'react';

import { useOnView } from '@/core/navigation/useOnView';

import { type AutoReload, createAutoReload } from './autoReload';

/**
 * Loads the data of a screen when it opens and when its `subject` changes. Loads it again, with `isAgain`, when a write
 * may have changed the answer of one of the addresses: at once while the screen is on view, otherwise when it comes
 * back.
 */
export function useAutoLoad(addresses: readonly string[], read: (isAgain: boolean) => void, subject = ''): void {
  const isOnView = useOnView();
  const followed = useRef<AutoReload>(null);
  const begin = useEffectEvent(() => {
    const reads = createAutoReload(
      () => addresses,
      () => reload(),
    );
    reads.show(isOnView);
    followed.current = reads;
    read(false);
    return reads.start();
  });
  const reload = useEffectEvent(() => read(true));
  // biome-ignore lint/correctness/useExhaustiveDependencies: another subject is read anew
  useEffect(() => begin(), [subject]);
  useEffect(() => followed.current?.show(isOnView), [isOnView]);
}

/** For a view model that created its own `AutoReload`, because it also reloads after its own writes. */
export function useAutoReloadLifecycle(followed: AutoReload): void {
  const isOnView = useOnView();
  useEffect(() => followed.start(), [followed]);
  useEffect(() => followed.show(isOnView), [followed, isOnView]);
}
