import { createListeners } from './listeners';
import type { PressPosition } from './pressListeners';

export const pressListeners = createListeners<[place: PressPosition | null]>();

/** In pixels. Users who move the pointer further than this during a press don't want to press the button after all. */
const HELD_REACH = 10;

/** The last `pointerdown`, until its click. */
let began: PointerEvent | null = null;

globalThis.window?.addEventListener?.(
  'pointerdown',
  (event) => {
    began = event;
    pressListeners.tell({ x: event.clientX, y: event.clientY, by: event.pointerType === 'mouse' ? 'mouse' : 'finger' });
  },
  true,
);
globalThis.window?.addEventListener?.('keydown', () => pressListeners.tell(null), true);
globalThis.window?.addEventListener?.('click', countForPressedButton, true);

/**
 * If the page moves during a press, browsers send the click to whatever is under the pointer at its end. Sends it to
 * the button on which the press began, as on phones. If something covers that button now, the press is ignored.
 */
function countForPressedButton(click: MouseEvent): void {
  const start = began;
  began = null;
  const button = start?.target instanceof Element ? start.target.closest('button, a, [tabindex]') : null;
  if (!start || !button?.isConnected) return;
  const { clientX: x, clientY: y } = click;
  const isHeld = Math.hypot(x - start.clientX, y - start.clientY) <= HELD_REACH;
  const { left, right, top, bottom } = button.getBoundingClientRect();
  const isOverButton = x >= left && x <= right && y >= top && y <= bottom;
  if (!isHeld || isOverButton) return;
  click.stopPropagation();
  click.preventDefault();
  button.dispatchEvent(new MouseEvent('click', click));
}

export const PRESS_TRACKING_PROPS: object = {};
