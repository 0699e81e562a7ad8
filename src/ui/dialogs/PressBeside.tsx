import { useEffect, useEffectEvent } from 'react';
import { Pressable, StyleSheet } from 'react-native';

import { onHardwareKey } from '@/platform/hardwareKeys';

import { useBackToClose } from './useBackToClose';

/** Lies over what stands beside an open panel: a press there, Escape and the browser's back button close the panel. */
export function PressBeside({ onPress }: { onPress(): void }) {
  useBackToClose(onPress);
  const pressKey = useEffectEvent((key: string) => {
    if (key === 'Escape') onPress();
    return key === 'Escape';
  });
  useEffect(() => onHardwareKey((key) => pressKey(key)), []);
  return <Pressable aria-hidden tabIndex={-1} onPress={onPress} style={styles.cover} />;
}

const styles = StyleSheet.create({
  cover: { ...StyleSheet.absoluteFill, zIndex: 2 },
});
