import type { PropsWithChildren } from 'react';

import { JustAppearedContext, useHasJustAppeared } from '@/ui/dialogs/useHasJustAppeared';

/**
 * Buttons inside ignore presses for half a second. Use this for buttons that pay or book and appear after a press,
 * because a double tap would press them.
 */
export function RestsAtFirst({ children }: PropsWithChildren) {
  return <JustAppearedContext value={useHasJustAppeared()}>{children}</JustAppearedContext>;
}
