import { useSyncExternalStore } from 'react';
import { Dimensions } from 'react-native';

import { createListeners } from '@/platform/listeners';

import { type LayoutBreakpoint, layoutForWindow } from './layout';

let layout: LayoutBreakpoint | undefined;
// All cards of a list share one listener for the window.
const followers = createListeners();
Dimensions.addEventListener('change', () => followers.tell());

/** The layout sizes for the current window. The object changes only with the window's size. */
export function useLayoutBreakpoint(): LayoutBreakpoint {
  return useSyncExternalStore(followers.add, currentLayout, currentLayout);
}

function currentLayout(): LayoutBreakpoint {
  const { width, height } = Dimensions.get('window');
  if (layout?.width !== width || layout.height !== height) layout = layoutForWindow(width, height);
  return layout;
}
