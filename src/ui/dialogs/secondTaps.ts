import { createStore } from 'zustand/vanilla';

import { createListeners } from '@/platform/listeners';
import { type PressPlace, presses } from '@/platform/presses';

const SHIELD_MS = 500;
/**
 * The taps of a double tap are hardly ever further apart than this. Less than half a row of a list, because users who
 * work down a list press just as quickly, and mean every press.
 */
export const DOUBLE_TAP_REACH = { finger: 16, mouse: 8 } as const;

interface Shielded {
  /** Where presses are ignored for now. */
  readonly place: PressPlace | null;
}

export const shielded = createStore<Shielded>(() => ({ place: null }));

let last: PressPlace | null = null;
/** Id of the button that was pressed last. Empty after a press elsewhere. */
let pressedButton = '';
let timer: ReturnType<typeof setTimeout>;

/** Called when the user taps the same place again, without having read what has appeared there. */
export const furtherTaps = createListeners<[]>();

presses.add((place) => {
  const isFurther = place !== null && last !== null && isNear(place, last);
  last = place;
  if (isFurther) furtherTaps.tell();
  else pressedButton = '';
  const shield = shielded.getState().place;
  if (!place || !shield) return;
  if (isNear(place, shield)) ignoreSecondTap(shield);
  // After a press elsewhere, the next press at this place is meant.
  else shielded.setState({ place: null });
});

function isNear(a: PressPlace, b: PressPlace): boolean {
  return Math.max(Math.abs(a.x - b.x), Math.abs(a.y - b.y)) <= DOUBLE_TAP_REACH[b.by];
}

/**
 * Call this when something new appears where the user has just pressed. A second tap there was meant for what was there
 * before.
 */
export function ignoreSecondTap(place = last): void {
  if (!place) return;
  shielded.setState({ place });
  clearTimeout(timer);
  timer = setTimeout(() => shielded.setState({ place: null }), SHIELD_MS);
}

export function buttonPressed(button: string): void {
  pressedButton = button;
}

/** Call this when a button disappears or changes its meaning. */
export function buttonGone(button: string): void {
  if (pressedButton === button) ignoreSecondTap();
}
