import { useEffect, useEffectEvent } from 'react';

import type { ModuleActionsListener } from './moduleTab';

/** Lets the toolbar's "Load" button reload this screen. */
export function useToolbarReload(report: ModuleActionsListener | undefined, load: () => void): void {
  const reload = useEffectEvent(load);
  useEffect(() => {
    report?.({ reload: () => reload() });
    return () => report?.(null);
  }, [report]);
}
