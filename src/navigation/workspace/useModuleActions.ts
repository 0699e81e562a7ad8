import { useEffect, useEffectEvent } from 'react';

import type { ReportModuleActions } from './moduleTab';

/** Lends the toolbar around a panel its way to load anew. */
export function useModuleActions(report: ReportModuleActions | undefined, load: () => void): void {
  const reload = useEffectEvent(load);
  useEffect(() => {
    report?.({ reload: () => reload() });
    return () => report?.(null);
  }, [report]);
}
