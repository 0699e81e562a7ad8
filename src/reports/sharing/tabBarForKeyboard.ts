import { useEffect, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

import { watchKeyboardHeight } from '@/platform/keyboard';
import { subscribeNativeChromeRestore } from './nativeChrome';

/** True while the tab bar is hidden to make room for the keyboard. */
export function useHideTabBarForKeyboard(): boolean {
  const [hidden, setHidden] = useState(false);
  useEffect(() => {
    const stopKeyboard = watchKeyboardHeight((height) => setHidden(height > 0));
    const stopRestore = subscribeNativeChromeRestore(() => setHidden(false));
    return () => {
      stopKeyboard();
      stopRestore();
    };
  }, []);
  return hidden;
}

export function tabBarStyleForKeyboard(style: StyleProp<ViewStyle>, hidden: boolean): StyleProp<ViewStyle> {
  return hidden ? [style, HIDDEN] : style;
}

const HIDDEN: ViewStyle = {
  height: 0,
  minHeight: 0,
  paddingTop: 0,
  paddingBottom: 0,
  borderTopWidth: 0,
  opacity: 0,
  overflow: 'hidden',
  pointerEvents: 'none',
};
