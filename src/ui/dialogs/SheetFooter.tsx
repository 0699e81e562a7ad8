import { createContext, type PropsWithChildren, type ReactNode, use, useId, useLayoutEffect } from 'react';
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';

/** Hands the buttons to the window, which shows them at its lower edge. */
export const SheetFooterContext = createContext<((buttons: ReactNode) => void) | null>(null);

/**
 * The buttons at the end of a form. A `SheetWindow` always keeps them on screen. Elsewhere they appear where they are
 * written.
 */
export function SheetFooter({ children }: PropsWithChildren) {
  const show = use(SheetFooterContext);
  // With its own key, a form's next step doesn't reuse the buttons of the last one.
  const id = useId();
  const buttons = (
    <View key={id} style={styles.buttons}>
      {children}
    </View>
  );
  useLayoutEffect(() => {
    show?.(buttons);
    return () => show?.(null);
  }, [show, buttons]);
  return show ? null : buttons;
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
});
