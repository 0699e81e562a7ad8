import type { RefObject } from 'react';

/** Gives the focus back when a window, or a panel in the page, closes. Phones do so by themselves. */
export function useFocusReturn(_panel?: RefObject<unknown>): void {}

/** Has the focus come along when one page takes the place of another. */
export function useFocusInTurn(_page: RefObject<unknown>, _isShown: boolean): void {}
