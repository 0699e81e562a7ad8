import { useEffect, useEffectEvent, useRef } from 'react';

import { useOnView } from '@/core/navigation/useOnView';

import { createFollowedReads, type FollowedReads } from './followReads';

/**
 * Reads what a screen shows: when it opens or has another `subject`, and again, with `isAgain`, when one of the
 * addresses has grown old. That is at once while the screen is on view, else when it comes back. Nobody needs to tell
 * it of a write.
 */
export function useFreshReads(addresses: readonly string[], read: (isAgain: boolean) => void, subject = ''): void {
  const isOnView = useOnView();
  const followed = useRef<FollowedReads>(null);
  const begin = useEffectEvent(() => {
    const reads = createFollowedReads(
      () => addresses,
      () => readAgain(),
    );
    reads.show(isOnView);
    followed.current = reads;
    read(false);
    return reads.start();
  });
  const readAgain = useEffectEvent(() => read(true));
  // biome-ignore lint/correctness/useExhaustiveDependencies: another subject is read anew
  useEffect(() => begin(), [subject]);
  useEffect(() => followed.current?.show(isOnView), [isOnView]);
}

/** For a desk that follows its reads itself, since it also reads after its own writes. */
export function useFollowedReads(followed: FollowedReads): void {
  const isOnView = useOnView();
  useEffect(() => followed.start(), [followed]);
  useEffect(() => followed.show(isOnView), [followed, isOnView]);
}
