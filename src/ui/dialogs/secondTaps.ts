import { createStore } from 'zustand/vanilla';

import { createListeners } from '@/platform/listeners';
import { type PressPlace, presses } from '@/platform/presses';

const SHIELD_MS = 500;
/** Two taps of one finger are hardly ever further apart. */
export const DOUBLE_TAP_REACH = 32;

interface Shielded {
  /** Where no press counts for now. */
  readonly place: PressPlace | null;
}

export const shielded = createStore<Shielded>(() => ({ place: null }));

let last: PressPlace | null = null;
let pressed: { readonly button: string; readonly place: PressPlace | null } = { button: '', place: null };
let timer: ReturnType<typeof setTimeout>;

/** Hears of presses where the one before was: who taps on and on hasn't read what has come meanwhile. */
export const furtherTaps = createListeners<[]>();

presses.add((place) => {
  const isFurther = place !== null && last !== null && isNear(place, last);
  last = place;
  if (isFurther) furtherTaps.tell();
  const shield = shielded.getState().place;
  if (!place || !shield) return;
  if (isNear(place, shield)) ignoreSecondTap(shield);
  // Whoever has pressed elsewhere means what he presses there next.
  else shielded.setState({ place: null });
});

function isNear(a: PressPlace, b: PressPlace): boolean {
  return Math.max(Math.abs(a.x - b.x), Math.abs(a.y - b.y)) <= DOUBLE_TAP_REACH;
}

/** For what comes to stand where somebody has pressed: a second tap was meant for what stood there before. */
export function ignoreSecondTap(place = last): void {
  if (!place) return;
  shielded.setState({ place });
  clearTimeout(timer);
  timer = setTimeout(() => shielded.setState({ place: null }), SHIELD_MS);
}

export function buttonPressed(button: string): void {
  pressed = { button, place: last };
}

/** Something else takes its place: another button, the next row, the page below a window. */
export function buttonGone(button: string): void {
  if (pressed.button === button) ignoreSecondTap(pressed.place);
}
