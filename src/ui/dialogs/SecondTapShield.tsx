import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';

import type { PressPosition } from '@/platform/pressListeners';
import { keepFocusViewProps } from '@/ui/inputs/keepFocus';

import { MAX_DOUBLE_TAP_DISTANCE, tapShieldStore } from './ignoreSecondTap';

/** An invisible cover that catches the second tap of a double tap and leaves the focus where it is. */
export function SecondTapShield({ coversAll = false }: { readonly coversAll?: boolean }) {
  const { place } = useStore(tapShieldStore);
  if (!place && !coversAll) return null;
  return (
    <View
      aria-hidden
      {...keepFocusViewProps()}
      onStartShouldSetResponder={() => true}
      style={place && !coversAll ? squareAround(place) : StyleSheet.absoluteFill}
    />
  );
}

function squareAround({ x, y, by }: PressPosition) {
  const reach = MAX_DOUBLE_TAP_DISTANCE[by];
  return { position: 'absolute', left: x - reach, top: y - reach, width: 2 * reach, height: 2 * reach } as const;
}
