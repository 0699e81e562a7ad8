import type { ScrollViewInstance } from 'react-native';

/** The element that scrolls in a browser. On phones, which React Native's types describe, a number stands for it. */
export function scrollingElement(view: ScrollViewInstance | null): HTMLElement | null {
  const element: unknown = view?.getScrollableNode();
  return element instanceof HTMLElement ? element : null;
}
