import { useCallback, useRef } from 'react';

import { confirmDiscard } from '@/ui/dialogs/confirmAction';

import type { EmbeddedModuleActions } from './moduleTab';

/** What the screen of the active tab lends to the frame around it; nothing once another tab is active. */
export function useScreenActions(activeKey: string | undefined) {
  const reported = useRef<{ readonly key: string; readonly actions: EmbeddedModuleActions | null } | null>(null);

  const report = useCallback((key: string, actions: EmbeddedModuleActions | null) => {
    // A screen withdraws its actions after the next one has reported its own.
    if (actions || reported.current?.key === key) reported.current = { key, actions };
  }, []);
  const current = () => (reported.current?.key === activeKey ? (reported.current?.actions ?? null) : null);

  /** Goes ahead when no expense is half posted, or when the user gives it up. The same function for every tab. */
  const leave = useCallback(async (goAhead: () => void) => {
    if (!reported.current?.actions?.hasUnsavedPosting?.() || (await confirmDiscard('expense'))) goAhead();
  }, []);
  return { report, current, leave };
}
