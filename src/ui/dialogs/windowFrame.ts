import { createContext, type ReactNode, use } from 'react';
import { type EdgeInsets, SafeAreaInsetsContext } from 'react-native-safe-area-context';

interface WindowFrame {
  /** What notches and system bars cover of the whole screen. */
  readonly insets: EdgeInsets;
  /** Shown above the content of each window. It leaves space for the status bar. */
  readonly notice: ReactNode;
}

/**
 * A window covers the whole screen, with the page's notices and the header that leaves space for the status bar. So
 * windows need their own.
 */
export const WindowFrameContext = createContext<WindowFrame | null>(null);

/** What notches and system bars cover of a window's content. */
export function useWindowInsets(): EdgeInsets {
  const page = use(SafeAreaInsetsContext);
  const frame = use(WindowFrameContext);
  const insets = frame?.insets ?? page ?? { top: 0, right: 0, bottom: 0, left: 0 };
  return frame?.notice ? { ...insets, top: 0 } : insets;
}

/** For a window that is opened by the notice itself, or whose content must stay in its place on the screen. */
export function useFrameWithoutNotice(): WindowFrame | null {
  const frame = use(WindowFrameContext);
  return frame && { ...frame, notice: null };
}
