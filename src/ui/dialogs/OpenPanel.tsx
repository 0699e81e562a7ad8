import { type PropsWithChildren, useEffect, useEffectEvent, useRef } from 'react';
import { type StyleProp, View, type ViewInstance, type ViewStyle } from 'react-native';
import { useRestoreFocus } from '@/platform/useRestoreFocus';
import { watchPanelDismissal } from '@/platform/watchPanelDismissal';

import { useBackToClose } from './useBackToClose';

interface OpenPanelProps extends PropsWithChildren {
  onClose(): void;
  readonly style?: StyleProp<ViewStyle>;
}

/** A panel inside the page. The back button, Escape and a press outside close it. */
export function OpenPanel({ onClose, style, children }: OpenPanelProps) {
  const panel = useRef<ViewInstance>(null);
  useBackToClose(onClose);
  useRestoreFocus(panel);
  const close = useEffectEvent(onClose);
  useEffect(() => watchPanelDismissal(panel.current, () => close()), []);
  return (
    <View ref={panel} collapsable={false} style={style}>
      {children}
    </View>
  );
}
