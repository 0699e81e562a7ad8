import type { DeviceInfo } from '@/platform/deviceInfo';

type PlatformName = DeviceInfo['os'];
export type RevealReason = 'focus' | 'adjust';

/** Free space below a focused field, in points. */
export const FORM_FIELD_RESERVE = 96;
export const NUMERIC_FIELD_RESERVE = 88;
/** Free space below a field whose suggestion list is open. */
export const FORM_SUGGESTION_RESERVE = 210;
export const BALANCE_TRANSFER_SUBMIT_BLOCK_HEIGHT = 72;

/** Space between the content and the keyboard or the lower edge of the window. */
const BOTTOM_MARGIN = 8;
/** No field is scrolled closer to the upper edge of the window than this. */
export const FIELD_TOP_GAP = 64;
/** Shorter distances aren't worth scrolling. */
const MOVE_THRESHOLD = 12;
const REVEAL_WAIT_MS = 420;

interface VisibleWindow {
  readonly platform: PlatformName;
  readonly windowHeight: number;
  readonly screenHeight: number;
  readonly keyboardHeight: number;
}

export function visibleContentBottom(window: VisibleWindow): number {
  const { platform, windowHeight, screenHeight } = window;
  const keyboard = Math.max(0, window.keyboardHeight);
  // Browsers always make the window end above the keyboard. Android sometimes does.
  const shrunk = platform === 'web' || (platform === 'android' && screenHeight - windowHeight > keyboard * 0.5);
  return windowHeight - (shrunk ? 0 : keyboard) - BOTTOM_MARGIN;
}

export function keyboardCoveredInset({
  overlap,
  ...window
}: Omit<VisibleWindow, 'keyboardHeight'> & { readonly overlap: number }): number {
  if (window.platform === 'web' || overlap <= 0) return 0;
  const bottom = visibleContentBottom({ ...window, keyboardHeight: overlap });
  return Math.max(0, Math.round(window.windowHeight - bottom - BOTTOM_MARGIN));
}

/** Also true while the heights are still unknown. */
export function scrollCanMove(contentHeight: number, frameHeight: number): boolean {
  if (contentHeight <= 0 || frameHeight < 2) return true;
  return contentHeight > frameHeight + MOVE_THRESHOLD;
}

/** How far to scroll down to show a field and the space below it. */
export function scrollDeltaToReveal({
  fieldY,
  fieldHeight,
  reserveBelow,
  visibleBottom,
  topGap = FIELD_TOP_GAP,
}: {
  readonly fieldY: number;
  readonly fieldHeight: number;
  readonly reserveBelow: number;
  readonly visibleBottom: number;
  readonly topGap?: number;
}): number {
  const overflow = fieldY + fieldHeight + reserveBelow - visibleBottom;
  const room = fieldY - topGap;
  if (overflow <= MOVE_THRESHOLD || room <= MOVE_THRESHOLD) return 0;
  return Math.ceil(Math.min(overflow, room));
}

/** How far to scroll to centre an error message. 0 if it and the field above it are visible. */
export function scrollDeltaToCentre({
  fieldY,
  fieldHeight,
  visibleTop,
  visibleBottom,
}: {
  readonly fieldY: number;
  readonly fieldHeight: number;
  readonly visibleTop: number;
  readonly visibleBottom: number;
}): number {
  const isSeen = fieldY - FORM_FIELD_RESERVE >= visibleTop && fieldY + fieldHeight <= visibleBottom;
  return isSeen ? 0 : Math.round(fieldY + fieldHeight / 2 - (visibleTop + visibleBottom) / 2);
}

/** If the user has scrolled a form, it doesn't scroll by itself until another field gets the focus. */
export function autoScrollAllowed({
  userScrolled,
  reason,
}: {
  readonly userScrolled: boolean;
  readonly reason: RevealReason;
}): boolean {
  return reason === 'focus' || !userScrolled;
}

/** Decides whether to scroll to a field again while the keyboard may still be moving. */
export function revealTiming({
  elapsedMs,
  keyboardGrew,
  reserveGrew,
  waitMs = REVEAL_WAIT_MS,
}: {
  readonly elapsedMs: number;
  readonly keyboardGrew: boolean;
  readonly reserveGrew: boolean;
  readonly waitMs?: number;
}): 'scroll' | 'defer' | 'skip' {
  if (elapsedMs >= waitMs) return 'scroll';
  return keyboardGrew || reserveGrew ? 'defer' : 'skip';
}

export function suggestionListMaxHeight({
  fieldY,
  fieldHeight,
  visibleBottom,
  gap = 6,
}: {
  readonly fieldY: number;
  readonly fieldHeight: number;
  readonly visibleBottom: number;
  readonly gap?: number;
}): number {
  const room = Math.floor(visibleBottom - (fieldY + fieldHeight + gap));
  return room < 72 ? Math.max(48, room) : Math.min(260, room);
}

/** Sizes of a scrolling form and of the submit button that stays below it. */
export function balanceTransferPinnedSubmitLayout({
  windowHeight,
  keyboardOverlap,
  safeTop,
  safeBottom,
  tabBarHeight,
  submitBlockHeight = BALANCE_TRANSFER_SUBMIT_BLOCK_HEIGHT,
}: {
  readonly windowHeight: number;
  readonly keyboardOverlap: number;
  readonly safeTop: number;
  readonly safeBottom: number;
  readonly tabBarHeight: number;
  readonly submitBlockHeight?: number;
}): { readonly formMaxHeight: number; readonly submitPadBottom: number } {
  const keyboardUp = keyboardOverlap > 0;
  const top = Math.max(0, safeTop) + 96;
  const bottom = keyboardUp ? keyboardOverlap : Math.max(0, safeBottom) + Math.max(0, tabBarHeight);
  const submitPadBottom = keyboardUp ? 8 : Math.max(8, safeBottom);
  const free = windowHeight - top - bottom - Math.max(56, submitBlockHeight) - submitPadBottom;
  return { formMaxHeight: Math.max(140, Math.round(free)), submitPadBottom };
}
