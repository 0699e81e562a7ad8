import { useEffect, useEffectEvent } from 'react';

import { useOnView } from '@/core/navigation/useOnView';

import type { Desk } from './desk';

/** Reads what a desk shows when its screen opens, and again when it has grown old: at once while it is on view. */
export function useDesk({ reads, load }: Pick<Desk<unknown>, 'reads' | 'load'>): void {
  const isOnView = useOnView();
  const open = useEffectEvent(load);
  useEffect(() => {
    void open();
    return reads.start();
  }, [reads]);
  useEffect(() => reads.show(isOnView), [reads, isOnView]);
}
