import type { ReactNode } from 'react';
import { Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { type PayAttempt, payResultLabel } from '@/records/payouts/payAttempt';
import { CheckPressable } from '@/ui/buttons/CheckPressable';

import { buildPaymentStyles } from '../../paymentStyles';
import { isCombinedPaySelectable, type PaymentQueueItem, paymentItemKey } from '../../queue/queueItem';
import { usePaymentViewModel } from '../paymentViewModel';
import { buildPaymentWorkspaceStyles } from '../paymentWorkspaceStyles';
import { SumLine, type SumLineProps } from './SumLine';

interface ObligationRowProps extends SumLineProps {
  readonly item: PaymentQueueItem;
  readonly title: string;
  /** The last attempt to pay this item. */
  readonly attempt?: PayAttempt | null;
  readonly children: ReactNode;
}

export function ObligationRow({ item, title, attempt, children, ...sum }: ObligationRowProps) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildPaymentWorkspaceStyles);
  const { isWide } = useLayoutBreakpoint();
  const { viewModel, state } = usePaymentViewModel();
  const canSelect = isCombinedPaySelectable(item);
  const isSelected = canSelect && state.selected.has(paymentItemKey(item));
  return (
    <View
      role="group"
      aria-label={`${title} ${item.reference}`}
      style={[styles.item, isWide && styles.wideItem, isSelected && styles.selectedItem]}
    >
      <View style={isWide && styles.wideFacts}>
        <Text style={text.strong}>{title}</Text>
        <SumLine {...sum} />
        {attempt && (
          <Text style={attempt.result === 'not_sent' ? text.hint : text.warning}>
            {joinFilled([payResultLabel(attempt.result), attempt.message], ' · ')}
          </Text>
        )}
      </View>
      <View style={[styles.controls, isWide && styles.wideControls]}>
        {children}
        {canSelect && (
          <CheckPressable
            checked={isSelected}
            aria-label={`Select ${item.reference}`}
            onPress={() => viewModel.toggle(item)}
            style={styles.checkbox}
          >
            <Text style={styles.checkboxText}>{isSelected ? '☑ Selected' : '☐ Select'}</Text>
          </CheckPressable>
        )}
      </View>
    </View>
  );
}
