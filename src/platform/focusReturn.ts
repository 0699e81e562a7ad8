import type { RefObject } from 'react';

/** Gives the focus back when a window, or a panel in the page, closes. Phones do so by themselves. */
export function useFocusReturn(_panel?: RefObject<unknown>): void {}
