import type { RefObject } from 'react';

/** Returns the keyboard focus to its earlier place when a window or panel closes. Phones do this by themselves. */
export function useRestoreFocus(_panel?: RefObject<unknown>): void {}

/** Moves the keyboard focus along when one page replaces another. */
export function useTransferFocus(_page: RefObject<unknown>, _isShown: boolean): void {}
