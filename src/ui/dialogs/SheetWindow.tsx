import type { PropsWithChildren } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';

import { floatingCard, OverlayWindow, SHADE } from './OverlayWindow';

interface SheetWindowProps extends PropsWithChildren {
  readonly title: string;
  /** Where a screen reader should say something else than the title and "Close". */
  readonly spoken?: { readonly title: string; readonly close: string };
  /** Also for the system's back action. A form that would be lost asks first. */
  onClose(): void;
  /** On a desk; as wide as a form is good to read when absent. */
  readonly maxWidth?: number;
}

/** A record or a form over the page: its title stays, the rest scrolls. */
export function SheetWindow({ title, spoken, onClose, maxWidth = 720, children }: SheetWindowProps) {
  const styles = useStyles(buildStyles);
  return (
    <OverlayWindow animationType="slide" aria-label={spoken?.title ?? title} onRequestClose={onClose}>
      <View style={styles.page}>
        <View style={[styles.card, { maxWidth }]}>
          <View style={styles.top}>
            <Text role="heading" style={styles.title}>
              {title}
            </Text>
            <ActionButton label="Close" accessibilityLabel={spoken?.close} tone="quiet" onPress={onClose} />
          </View>
          <FormScrollView style={styles.body} contentContainerStyle={styles.content}>
            {children}
          </FormScrollView>
        </View>
      </View>
    </OverlayWindow>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      padding: PREMIUM_SPACE.md,
      backgroundColor: SHADE,
    },
    card: { ...floatingCard(palette), maxHeight: '92%', overflow: 'hidden' },
    top: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: PREMIUM_SPACE.sm,
      paddingLeft: PREMIUM_SPACE.lg,
      paddingRight: PREMIUM_SPACE.xs,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: palette.line,
    },
    title: { flexShrink: 1, fontSize: PREMIUM_TYPE.section, fontWeight: '800', color: palette.ink },
    body: { flexGrow: 0, flexShrink: 1 },
    content: { gap: PREMIUM_SPACE.md, padding: PREMIUM_SPACE.lg },
  });
