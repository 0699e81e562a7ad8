/** Time in milliseconds for a change of focus and for the keyboard to start moving. */
export const KEYBOARD_SETTLE_MS = 80;

export function loginScrollPadding(platform: string, keyboardHeight: number): number {
  return platform !== 'ios' && keyboardHeight > 0 ? 24 : 32;
}

/** How far to scroll so that a field is just below the top edge of the screen. */
export function loginFieldScrollY(top: number, margin = 16): number {
  return Number.isFinite(top) ? Math.max(0, top - margin) : 0;
}
