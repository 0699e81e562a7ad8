import { type PropsWithChildren, useEffect, useEffectEvent, useRef } from 'react';
import { type StyleProp, View, type ViewInstance, type ViewStyle } from 'react-native';

import { onDismissal } from '@/platform/dismissal';
import { useFocusReturn } from '@/platform/focusReturn';

import { useBackToClose } from './useBackToClose';

interface OpenPanelProps extends PropsWithChildren {
  onClose(): void;
  readonly style?: StyleProp<ViewStyle>;
}

/** A panel inside the page. The back button, Escape and a press outside close it. */
export function OpenPanel({ onClose, style, children }: OpenPanelProps) {
  const panel = useRef<ViewInstance>(null);
  useBackToClose(onClose);
  useFocusReturn(panel);
  const close = useEffectEvent(onClose);
  useEffect(() => onDismissal(panel.current, () => close()), []);
  return (
    <View ref={panel} collapsable={false} style={style}>
      {children}
    </View>
  );
}
