/** Lets a focus change and the keyboard's first movement settle. */
export const SETTLE_MS = 80;

/** The space below the sign-in card. */
export function loginScrollPadding(platform: string, keyboardHeight: number): number {
  return platform !== 'ios' && keyboardHeight > 0 ? 24 : 32;
}

/** How far to scroll so that a field stands just below the upper edge. */
export function loginFieldScrollY(top: number, margin = 16): number {
  return Number.isFinite(top) ? Math.max(0, top - margin) : 0;
}
