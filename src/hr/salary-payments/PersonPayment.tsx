import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

interface PersonPaymentProps {
  readonly name: string;
  /** The amount due, and where the money goes. */
  readonly facts: ReactNode;
  readonly amountLabel: string;
  readonly amount: string;
  readonly error: string | null;
  onAmount(text: string): void;
  readonly method: ReactNode;
  readonly children?: ReactNode;
}

/** One employee of a salary batch, with the amount to pay now and the payment method. */
export function PersonPayment(props: PersonPaymentProps) {
  const { name, amountLabel, onAmount } = props;
  const page = useStyles(buildCardPageStyles);
  const styles = useStyles(buildStyles);
  return (
    <View role="group" aria-label={name} style={styles.person}>
      <View>
        <Text style={page.strong}>{name}</Text>
        {props.facts}
      </View>
      <View style={page.fields}>
        <FormTextField
          label={amountLabel}
          accessibilityLabel={`${amountLabel}, ${name}`}
          number="whole"
          value={props.amount}
          onChangeText={(typed) => onAmount(formatWholeAmountTyping(typed))}
          error={props.error}
          containerStyle={styles.amount}
        />
        <View style={styles.method}>{props.method}</View>
      </View>
      {props.children}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    person: {
      gap: PREMIUM_SPACE.sm,
      paddingTop: PREMIUM_SPACE.md,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palette.line,
    },
    // On a wide screen, the payment methods fit on one line beside the amount.
    amount: { flexGrow: 1, flexBasis: 130 },
    method: { flexGrow: 6, flexShrink: 1, flexBasis: 350 },
  });
