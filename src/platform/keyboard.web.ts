import { Keyboard } from 'react-native';

/**
 * In a browser the window itself ends above the keyboard: the height stays 0, and each call says
 * that the window has another size.
 */
export function onKeyboardHeight(listener: (height: number) => void): () => void {
  const viewport = globalThis.window?.visualViewport;
  const resized = () => listener(0);
  viewport?.addEventListener('resize', resized);
  return () => viewport?.removeEventListener('resize', resized);
}

export function dismissKeyboard(): void {
  Keyboard.dismiss();
}

export function pageShift(): number {
  return globalThis.window?.visualViewport?.offsetTop ?? 0;
}
