import { Keyboard } from 'react-native';

/** A browser moves its page by itself when the keyboard opens; by then it is done. */
const SETTLED_MS = 300;

/** In a browser the window ends above the keyboard: the height stays 0, and a call says that the window has changed. */
export function onKeyboardHeight(listener: (height: number) => void): () => void {
  const viewport = globalThis.window?.visualViewport;
  let timer: ReturnType<typeof setTimeout>;
  const resized = () => {
    clearTimeout(timer);
    timer = setTimeout(() => listener(0), SETTLED_MS);
  };
  viewport?.addEventListener('resize', resized);
  return () => {
    clearTimeout(timer);
    viewport?.removeEventListener('resize', resized);
  };
}

export function dismissKeyboard(): void {
  Keyboard.dismiss();
}

/** Nobody can ask for a keyboard, but who has a mouse has one. */
export function hasOwnKeyboard(): boolean {
  return globalThis.window?.matchMedia?.('(hover: hover) and (pointer: fine)').matches ?? false;
}

export function pageShift(): number {
  return globalThis.window?.visualViewport?.offsetTop ?? 0;
}

export function isFieldFocused(): boolean {
  return globalThis.document?.activeElement?.matches('input, textarea') ?? false;
}

export function leadTabInto(view: unknown): void {
  if (!(view instanceof HTMLElement)) return;
  view.tabIndex = -1;
  view.focus({ preventScroll: true });
}
