import { createListeners } from '../../src/platform/listeners';

const listeners = createListeners<[height: number]>();

/** Opens the on-screen keyboard with this height. 0 closes it. */
export const setKeyboardHeight = listeners.tell;

export const watchKeyboardHeight = listeners.add;

export function dismissKeyboard(): void {
  setKeyboardHeight(0);
}

export const hasPhysicalKeyboard = () => false;

export function getKeyboardPageShift(): number {
  return 0;
}

let focused = false;

export function setFieldFocused(isFocused: boolean): void {
  focused = isFocused;
}

export const isFieldFocused = () => focused;

export function startTabOrderAt(): void {}
