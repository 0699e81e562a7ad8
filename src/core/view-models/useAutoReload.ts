import { useEffect, useEffectEvent } from 'react';

import { useOnView } from '@/core/navigation/useOnView';

import type { ViewModel } from './viewModel';

/** Loads a view model's data when its screen opens, and reloads outdated data while the screen is on view. */
export function useAutoReload({ reads, load }: Pick<ViewModel<unknown>, 'reads' | 'load'>): void {
  const isOnView = useOnView();
  const open = useEffectEvent(load);
  useEffect(() => {
    void open();
    return reads.start();
  }, [reads]);
  useEffect(() => reads.setVisible(isOnView), [reads, isOnView]);
}
