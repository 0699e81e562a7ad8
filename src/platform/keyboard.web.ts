import { Keyboard } from 'react-native';

/** When the keyboard opens, the browser moves its page by itself. After this time, it has finished. */
const SETTLED_MS = 300;

/**
 * In browsers, the window ends above the keyboard. So the height is always 0, and a call means that the window has a
 * new size.
 */
export function watchKeyboardHeight(listener: (height: number) => void): () => void {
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

/** Browsers don't say whether there is a keyboard, but a mouse rarely comes without one. */
export function hasPhysicalKeyboard(): boolean {
  return globalThis.window?.matchMedia?.('(hover: hover) and (pointer: fine)').matches ?? false;
}

export function getKeyboardPageShift(): number {
  return globalThis.window?.visualViewport?.offsetTop ?? 0;
}

export function isFieldFocused(): boolean {
  return globalThis.document?.activeElement?.matches('input, textarea') ?? false;
}

export function startTabOrderAt(view: unknown): void {
  if (!(view instanceof HTMLElement)) return;
  view.tabIndex = -1;
  view.focus({ preventScroll: true });
}
