import { createListeners } from './listeners';
import type { PressPlace } from './presses';

export const presses = createListeners<[place: PressPlace | null]>();

globalThis.window?.addEventListener?.(
  'pointerdown',
  ({ clientX: x, clientY: y, pointerType }) => presses.tell({ x, y, by: pointerType === 'mouse' ? 'mouse' : 'finger' }),
  true,
);
globalThis.window?.addEventListener?.('keydown', () => presses.tell(null), true);

export const PRESS_REPORTER: object = {};
