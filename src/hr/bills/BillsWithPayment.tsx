import { type PropsWithChildren, type ReactNode, useState } from 'react';
import { View } from 'react-native';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { StaysInSight } from '@/ui/lists/StaysInSight';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

interface BillsWithPaymentProps extends PropsWithChildren {
  /** Number of bills selected for payment. */
  readonly count: number;
  readonly payment: ReactNode;
}

/** A list of bills beside its payment form. On a phone, a button scrolls to the form below. */
export function BillsWithPayment({ count, payment, children }: BillsWithPaymentProps) {
  const styles = useStyles(buildCardPageStyles);
  const { isWide } = useLayoutBreakpoint();
  const [isWanted, setWanted] = useState(false);
  const half = useScrollIntoView(isWanted, () => setWanted(false));
  return (
    <View style={styles.halves}>
      <View style={styles.half}>
        {children}
        {count > 0 && !isWide && (
          <StaysInSight>
            <ActionButton tone="plain" label={`Pay selected (${count})`} onPress={() => setWanted(true)} />
          </StaysInSight>
        )}
      </View>
      <View ref={half} collapsable={false} style={[styles.half, BESIDE]}>
        <StaysInSight at="top">{payment}</StaysInSight>
      </View>
    </View>
  );
}

/** As tall as the list, so that the payment form stays visible while the list scrolls. */
const BESIDE = { alignSelf: 'stretch' } as const;
