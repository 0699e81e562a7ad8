import { useCallback, useRef } from 'react';

import { confirmDiscard } from '@/ui/dialogs/confirmAction';

import type { EmbeddedModuleActions } from './moduleTab';
import type { TabForms } from './tabForms';

/** What the toolbar can do with the screen of the active tab. */
export function useScreenActions(activeKey: string | undefined, tabForms: TabForms) {
  const reported = useRef<{ readonly key: string; readonly actions: EmbeddedModuleActions | null } | null>(null);

  const report = useCallback((key: string, actions: EmbeddedModuleActions | null) => {
    // The previous screen withdraws its actions after the new one has reported its own.
    if (actions || reported.current?.key === key) reported.current = { key, actions };
  }, []);
  const current = () => (reported.current?.key === activeKey ? (reported.current?.actions ?? null) : null);

  /**
   * Runs `goAhead`, but asks first if an expense or invoice isn't saved. Stays the same function for every tab.
   * `isStaying` is true if the active tab stays on screen, where the user may go on typing.
   */
  const leave = useCallback(
    async (goAhead: () => void, isStaying = false) => {
      const { key = '', actions } = reported.current ?? {};
      if (actions?.hasUnsavedPosting?.()) {
        if (!(await confirmDiscard(actions.posting ?? 'expense'))) return;
        // The form stays until its tab closes, but isn't asked about again unless the tab is visible once more.
        if (!isStaying) tabForms.delete(key);
      }
      goAhead();
    },
    [tabForms],
  );
  return { report, current, leave };
}
