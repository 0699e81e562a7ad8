import { useMemo } from 'react';
import { useWindowDimensions } from 'react-native';

import { type LayoutBreakpoint, layoutForWindow } from './layout';

/** The sizes of the current window; a new object only when the window's size has changed. */
export function useLayoutBreakpoint(): LayoutBreakpoint {
  const { width, height } = useWindowDimensions();
  return useMemo(() => layoutForWindow(width, height), [width, height]);
}
