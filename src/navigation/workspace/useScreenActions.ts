import { useCallback, useRef } from 'react';

import { confirmDiscard } from '@/ui/dialogs/confirmAction';

import type { EmbeddedModuleActions } from './moduleTab';

/** What the toolbar can do with the screen of the active tab. */
export function useScreenActions(activeKey: string | undefined) {
  const reported = useRef<{ readonly key: string; readonly actions: EmbeddedModuleActions | null } | null>(null);
  /** The tabs whose unsaved expense or invoice the user has agreed to lose. Their forms stay until the tab closes. */
  const discarded = useRef(new Set<string>());

  const report = useCallback((key: string, actions: EmbeddedModuleActions | null) => {
    // The tab is visible again, so the user may go on typing.
    if (actions) discarded.current.delete(key);
    // The previous screen withdraws its actions after the new one has reported its own.
    if (actions || reported.current?.key === key) reported.current = { key, actions };
  }, []);
  const current = () => (reported.current?.key === activeKey ? (reported.current?.actions ?? null) : null);

  /** Runs `goAhead`, but asks first if an expense or invoice isn't saved. Stays the same function for every tab. */
  const leave = useCallback(async (goAhead: () => void) => {
    const { key = '', actions } = reported.current ?? {};
    if (actions?.hasUnsavedPosting?.()) {
      if (!(await confirmDiscard(actions.posting ?? 'expense'))) return;
      discarded.current.add(key);
    }
    goAhead();
  }, []);
  const isDiscarded = (key: string) => discarded.current.has(key);
  return { report, current, leave, isDiscarded };
}
