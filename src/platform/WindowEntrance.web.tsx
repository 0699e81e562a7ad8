import { StyleSheet, View } from 'react-native';

import type { WindowEntranceProps } from './WindowEntrance';

/**
 * React Native's `Modal` takes the keyboard focus only after its animation. Until then, keys would go to the page
 * below.
 */
export function modalAnimation(): 'none' {
  return 'none';
}

export function WindowEntrance({ animationType = 'none', children }: WindowEntranceProps) {
  return (
    <View style={[styles.content, animationType !== 'none' && [styles.enters, styles[animationType]]]}>{children}</View>
  );
}

/** React Native's style types don't know these CSS properties. */
const enters: object = { animationDuration: '250ms', animationTimingFunction: 'cubic-bezier(0.215, 0.61, 0.355, 1)' };
const fade: object = { animationKeyframes: { '0%': { opacity: 0 }, '100%': { opacity: 1 } } };
const slide: object = {
  animationKeyframes: { '0%': { transform: 'translateY(100%)' }, '100%': { transform: 'translateY(0%)' } },
};
const styles = StyleSheet.create({ content: { flex: 1 }, enters, fade, slide });
