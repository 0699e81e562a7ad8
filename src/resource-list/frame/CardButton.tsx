import { Pressable, type PressableProps, StyleSheet, Text, View } from 'react-native';

import { accentText } from '@/core/theme/accentText';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { CardAction, ReadAgain } from '@/resource-list/contract/cardHeader';
import type { Row } from '@/resource-list/contract/row';
import { armRowAction } from '@/resource-list/engine/cardTaps';
import { useOpenList } from '@/resource-list/engine/useOpenList';

interface CardButtonProps {
  readonly row: Row;
  readonly action: CardAction;
  /** What a write of the action has changed, where that isn't the list itself. */
  readonly readAgain?: ReadAgain;
}

/** Does something with a record: the row of its card, or one that the row's details show. */
export function CardButton({ row, action, readAgain }: CardButtonProps) {
  const list = useOpenList();
  const { run, label, spoken, disabled, keepsCard } = action;
  return (
    <SmallButton
      label={label}
      aria-label={spoken ?? label}
      disabled={disabled}
      onPressIn={keepsCard ? () => armRowAction(list) : undefined}
      onPress={() => run(list, row, readAgain ?? list.reload)}
    />
  );
}

interface SmallButtonProps
  extends Pick<PressableProps, 'aria-label' | 'aria-expanded' | 'disabled' | 'onPressIn' | 'onPress'> {
  readonly label: string;
}

/** Looks smaller than the finger that it is made for. */
export function SmallButton({ label, ...press }: SmallButtonProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  return (
    <Pressable role="button" {...press} style={[styles.target, isWide && styles.pointed]}>
      {({ pressed }) => (
        <View style={[styles.button, pressed && styles.pressed, press.disabled && styles.disabled]}>
          <Text numberOfLines={2} style={styles.label}>
            {label}
          </Text>
        </View>
      )}
    </Pressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    target: { minWidth: 44, minHeight: 44, justifyContent: 'center' },
    pointed: { minHeight: 34 },
    button: {
      minWidth: 68,
      alignItems: 'center',
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: 5,
      borderRadius: PREMIUM_RADIUS.pill,
      backgroundColor: palette.accentSoft,
    },
    pressed: { opacity: 0.7 },
    disabled: { opacity: 0.5 },
    label: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, fontWeight: '700', color: accentText(palette) },
  });
