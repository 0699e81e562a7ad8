import { type PropsWithChildren, useRef } from 'react';
import { type StyleProp, StyleSheet, View, type ViewInstance, type ViewStyle } from 'react-native';

import { PanelOnView } from '@/core/navigation/useOnView';
import { useTransferFocus } from '@/platform/useRestoreFocus';

interface TurnPageProps extends PropsWithChildren {
  /** If false, the page is hidden, but keeps its state. */
  readonly isShown?: boolean;
  /** By default, the page fills the screen. */
  readonly style?: StyleProp<ViewStyle>;
}

/** One of several pages that replace each other. The keyboard focus moves with them. */
export function TurnPage({ isShown = true, style = styles.page, children }: TurnPageProps) {
  const page = useRef<ViewInstance>(null);
  useTransferFocus(page, isShown);
  return (
    <View ref={page} collapsable={false} style={isShown ? style : styles.covered}>
      <PanelOnView value={isShown}>{children}</PanelOnView>
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 }, covered: { display: 'none' } });
