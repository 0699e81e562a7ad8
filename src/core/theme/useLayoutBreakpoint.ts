import { useSyncExternalStore } from 'react';
import { Dimensions } from 'react-native';

import { createListeners } from '@/platform/listeners';

import { type LayoutBreakpoint, layoutForWindow } from './layout';

let layout: LayoutBreakpoint | undefined;
// Each card of a list asks several times: the window itself is followed once for all.
const followers = createListeners();
Dimensions.addEventListener('change', () => followers.tell());

/** The sizes of the current window; a new object only when the window's size has changed. */
export function useLayoutBreakpoint(): LayoutBreakpoint {
  return useSyncExternalStore(followers.add, currentLayout, currentLayout);
}

function currentLayout(): LayoutBreakpoint {
  const { width, height } = Dimensions.get('window');
  if (layout?.width !== width || layout.height !== height) layout = layoutForWindow(width, height);
  return layout;
}
