/*
 * Draws the steps of a payment as a wrapping row of numbered chips. Comparing each chip's index
 * with step decides its look: lower ones are done, the equal one is current and also marked for
 * screen readers, and higher ones stay plain. The component keeps no state, so the parent moves
 * the mark by passing another step.
 */
import { StyleSheet, Text, View } from 'react-native';

import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { PAYMENT_FLOW_STEPS } from '@/records/funding/paymentChannels';

interface PaymentFlowStepsProps {
  /** The current step, counted from 0. */
  readonly step: number;
  /**
   * The labels are also the React keys, so they must differ from each other.
   */
  readonly steps?: readonly string[];
}

/** Shows the steps of a payment and which one is current. The steps can't be pressed. */
export function PaymentFlowSteps({ step, steps = PAYMENT_FLOW_STEPS }: PaymentFlowStepsProps) {
  // Indexes start at 0 but the printed numbers at 1: step 1 highlights the chip numbered 2 and
  // shows only the first as done.
  const styles = useStyles(buildStyles);
  return (
    <View role="list" aria-label="Payment steps" style={styles.row}>
      {steps.map((label, index) => (
        <View
          key={label}
          role="listitem"
          {...(index === step && { 'aria-current': 'step' })}
          style={[styles.chip, index < step && styles.done, index === step && styles.current]}
        >
          <Text style={[styles.text, index === step && styles.currentText]}>{`${index + 1}. ${label}`}</Text>
        </View>
      ))}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.xs },
    chip: {
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.xs,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: palette.lineStrong,
      borderRadius: PREMIUM_RADIUS.pill,
    },
    done: { borderColor: accentTextColour(palette), backgroundColor: palette.accentSoft },
    current: { borderColor: palette.accent, backgroundColor: palette.accent },
    text: { fontSize: PREMIUM_TYPE.caption, fontWeight: '700', color: palette.ink },
    currentText: { color: '#FFFFFF' },
  });
