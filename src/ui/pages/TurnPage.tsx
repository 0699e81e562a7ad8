import { type PropsWithChildren, useRef } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { PanelOnView } from '@/core/navigation/useOnView';
import { useFocusInTurn } from '@/platform/focusReturn';

interface TurnPageProps extends PropsWithChildren {
  /** A page that is kept stays as it was left. */
  readonly isShown?: boolean;
  /** It fills the screen when absent. */
  readonly style?: StyleProp<ViewStyle>;
}

/** One of several pages that take turns in the same place. The keyboard's place comes along, and back. */
export function TurnPage({ isShown = true, style = styles.page, children }: TurnPageProps) {
  const page = useRef<View>(null);
  useFocusInTurn(page, isShown);
  return (
    <View ref={page} collapsable={false} style={isShown ? style : styles.covered}>
      <PanelOnView value={isShown}>{children}</PanelOnView>
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 }, covered: { display: 'none' } });
