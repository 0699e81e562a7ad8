import { useEffect, useEffectEvent } from 'react';

import { useOnView } from '@/core/navigation/useOnView';

import type { Desk } from './desk';

/** Loads a desk's data when its screen opens, and reloads outdated data while the screen is on view. */
export function useDesk({ reads, load }: Pick<Desk<unknown>, 'reads' | 'load'>): void {
  const isOnView = useOnView();
  const open = useEffectEvent(load);
  useEffect(() => {
    void open();
    return reads.start();
  }, [reads]);
  useEffect(() => reads.show(isOnView), [reads, isOnView]);
}
