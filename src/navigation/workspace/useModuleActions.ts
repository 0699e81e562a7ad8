import { useEffect, useEffectEvent } from 'react';

import type { ReportModuleActions } from './moduleTab';

/** Lets the toolbar's "Load" button reload this screen. */
export function useModuleActions(report: ReportModuleActions | undefined, load: () => void): void {
  const reload = useEffectEvent(load);
  useEffect(() => {
    report?.({ reload: () => reload() });
    return () => report?.(null);
  }, [report]);
}
