import { createContext, type PropsWithChildren, type ReactNode, use, useId, useLayoutEffect } from 'react';
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';

/** Takes the buttons to where the window shows them. */
export const SheetFooterContext = createContext<((buttons: ReactNode) => void) | null>(null);

/**
 * The buttons that end a form. In a `SheetWindow` they are always in sight, however deep in the form they are written;
 * elsewhere they stand where they are.
 */
export function SheetFooter({ children }: PropsWithChildren) {
  const show = use(SheetFooterContext);
  // Those of the next step are other buttons, although they stand in the same place.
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
