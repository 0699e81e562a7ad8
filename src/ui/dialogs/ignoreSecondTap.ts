import { createStore } from 'zustand/vanilla';

import { createListeners } from '@/platform/listeners';
import { type PressPosition, pressListeners } from '@/platform/pressListeners';

const SHIELD_MS = 500;
/**
 * The taps of a double tap are hardly ever further apart than this. Less than half a row of a list, because users who
 * work down a list press just as quickly, and mean every press.
 */
export const MAX_DOUBLE_TAP_DISTANCE = { finger: 16, mouse: 8 } as const;

interface Shielded {
  /** Where presses are ignored for now. */
  readonly place: PressPosition | null;
}

export const tapShieldStore = createStore<Shielded>(() => ({ place: null }));

let last: PressPosition | null = null;
/** Id of the button that was pressed last. Empty after a press elsewhere. */
let pressedButton = '';
let timer: ReturnType<typeof setTimeout>;

/** Called when the user taps the same place again, without having read what has appeared there. */
export const repeatedTapListeners = createListeners<[]>();

pressListeners.add((place) => {
  const isFurther = place !== null && last !== null && isNear(place, last);
  last = place;
  if (isFurther) repeatedTapListeners.tell();
  else pressedButton = '';
  const shield = tapShieldStore.getState().place;
  if (!place || !shield) return;
  if (isNear(place, shield)) ignoreSecondTap(shield);
  // After a press elsewhere, the next press at this place is meant.
  else tapShieldStore.setState({ place: null });
});

function isNear(a: PressPosition, b: PressPosition): boolean {
  return Math.max(Math.abs(a.x - b.x), Math.abs(a.y - b.y)) <= MAX_DOUBLE_TAP_DISTANCE[b.by];
}

/**
 * Call this when something new appears where the user has just pressed. A second tap there was meant for what was there
 * before.
 */
export function ignoreSecondTap(place = last): void {
  if (!place) return;
  tapShieldStore.setState({ place });
  clearTimeout(timer);
  timer = setTimeout(() => tapShieldStore.setState({ place: null }), SHIELD_MS);
}

export function rememberPressedButton(button: string): void {
  pressedButton = button;
}

/** Call this when a button disappears or changes its meaning. */
export function shieldRemovedButton(button: string): void {
  if (pressedButton === button) ignoreSecondTap();
}
