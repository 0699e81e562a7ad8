import { type PressableProps, StyleSheet } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { CardAction, ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { Row } from '@/resource-list/contract/row';
import { armRowAction } from '@/resource-list/engine/cardTaps';
import { useOpenList } from '@/resource-list/engine/useOpenList';
import { ignoreSecondTap } from '@/ui/dialogs/ignoreSecondTap';
import { PlainButton, PlainText, ROUNDED_TEXT_STYLE } from '@/ui/lists/plainElements';

interface CardButtonProps {
  readonly row: Row;
  readonly action: CardAction;
  /** Reloads what the action changes. By default the list. */
  readonly reload?: ReloadHandler;
}

/** Runs an action on a record: the one on the card, or one that its details list. */
export function CardButton({ row, action, reload }: CardButtonProps) {
  const list = useOpenList();
  const { run, label, spoken, disabled, destroys, keepsCardState } = action;
  return (
    <SmallButton
      label={label}
      aria-label={spoken ?? label}
      disabled={disabled}
      destroys={destroys}
      onPressIn={keepsCardState ? () => armRowAction(list) : undefined}
      onPress={() => run(list, row, reload ?? list.reload)}
    />
  );
}

interface SmallButtonProps
  extends Pick<PressableProps, 'aria-label' | 'aria-expanded' | 'disabled' | 'onPressIn' | 'onPress'> {
  readonly label: string;
  readonly destroys?: boolean;
}

/** Coloured text without a box. A filled button in every row would draw more attention than the records. */
export function SmallButton({ label, destroys = false, onPress, ...press }: SmallButtonProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  return (
    <PlainButton
      {...press}
      onPress={(event) => {
        // The second click of a double click would close what the first one opened, or press what now is in its place.
        ignoreSecondTap();
        onPress?.(event);
      }}
      style={[styles.target, isWide && styles.pointed, destroys && styles.apart]}
    >
      {({ pressed }) => (
        <PlainText
          style={[
            styles.label,
            destroys && styles.danger,
            pressed && styles.pressed,
            press.disabled && styles.disabled,
          ]}
        >
          {label}
        </PlainText>
      )}
    </PlainButton>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    // Shifted left by the label's padding, so that the label lines up with other texts.
    target: { minWidth: 44, minHeight: 44, marginLeft: -PREMIUM_SPACE.sm, justifyContent: 'center' },
    pointed: { minHeight: 34 },
    apart: { marginLeft: PREMIUM_SPACE.sm },
    pressed: { backgroundColor: palette.accentSoft },
    disabled: { opacity: 0.5 },
    label: {
      paddingHorizontal: PREMIUM_SPACE.sm,
      paddingVertical: 5,
      borderRadius: PREMIUM_RADIUS.control,
      ...ROUNDED_TEXT_STYLE,
      fontSize: PREMIUM_TYPE.meta,
      lineHeight: 18,
      fontWeight: '700',
      color: accentTextColour(palette),
    },
    danger: { color: palette.danger },
  });
