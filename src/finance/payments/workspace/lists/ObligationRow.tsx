import type { ReactNode } from 'react';
import { Pressable, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { type PayAttempt, payResultLabel } from '@/records/payouts/payAttempt';

import { buildPaymentStyles } from '../../paymentStyles';
import { isCombinedPaySelectable, itemKey, type PaymentQueueItem } from '../../queue/queueItem';
import { usePaymentDesk } from '../paymentDesk';
import { buildWorkspaceStyles } from '../workspaceStyles';

interface ObligationRowProps {
  readonly item: PaymentQueueItem;
  readonly title: string;
  readonly facts: string;
  /** What it is for; on a wide screen it follows the facts. */
  readonly note?: string;
  /** The last attempt to pay it. */
  readonly attempt?: PayAttempt | null;
  readonly children: ReactNode;
}

/** One thing that is owed: what it is, and beside or below that what can be done. */
export function ObligationRow({ item, title, facts, note, attempt, children }: ObligationRowProps) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildWorkspaceStyles);
  const { isWide } = useLayoutBreakpoint();
  const { desk, state } = usePaymentDesk();
  const canSelect = isCombinedPaySelectable(item);
  const isSelected = canSelect && state.selected.has(itemKey(item));
  return (
    <View
      role="group"
      aria-label={`${title} ${item.reference}`}
      style={[styles.item, isWide && styles.wideItem, isSelected && styles.selectedItem]}
    >
      <View style={isWide ? styles.facts : styles.phoneFacts}>
        <Text style={text.strong}>{title}</Text>
        <Text style={text.text}>
          {facts}
          {note ? <Text style={text.hint}>{`${isWide ? '   ' : '\n'}${note}`}</Text> : null}
        </Text>
        {attempt && (
          <Text style={attempt.result === 'not_sent' ? text.hint : text.warning}>
            {joinFilled([payResultLabel(attempt.result), attempt.message], ' · ')}
          </Text>
        )}
      </View>
      <View style={styles.controls}>
        {children}
        {canSelect && (
          <Pressable
            role="checkbox"
            aria-checked={isSelected}
            aria-label={`Select ${item.reference}`}
            onPress={() => desk.toggle(item)}
            style={styles.checkbox}
          >
            <Text style={styles.checkboxText}>{isSelected ? '☑ Selected' : '☐ Select'}</Text>
          </Pressable>
        )}
      </View>
    </View>
  );
}
