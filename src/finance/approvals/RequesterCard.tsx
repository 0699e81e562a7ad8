import { Pressable, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { ShownInParts } from '@/ui/lists/ShownInParts';

import { buildPaymentStyles } from '../payments/paymentStyles';
import { formatCurrencyTotals } from '../payments/queue/queueTotals';
import type { RequesterGroup } from './approvalInbox';
import { buildApprovalStyles } from './approvalStyles';
import { isRequesterGroupOpen } from './approvalsState';
import { filterSelectableItems, toggleRequestSelection } from './bulkSelection';
import { RequestCard } from './RequestCard';
import { APPROVAL_STATUS_LINE_LABELS, approvalEmptySelectionCopy, approvalStatusTotals } from './statusBuckets';
import { useApprovalsWithState } from './useApprovalsContext';

interface RequesterCardProps {
  readonly token: string;
  readonly group: RequesterGroup;
  /** Whether requests can be selected, to approve them together. */
  readonly isBulk: boolean;
}

export function RequesterCard({ token, group, isBulk }: RequesterCardProps) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildApprovalStyles);
  const { isWide } = useLayoutBreakpoint();
  const { viewModel, state } = useApprovalsWithState();
  const { expanded, selection } = state;
  const { key, name, role, items } = group;
  const isOpen = isRequesterGroupOpen(state, group);
  const selectable = filterSelectableItems(items);
  const isWhole = selectable.every(({ id }) => selection.has(id));
  const totals = approvalStatusTotals(items);
  return (
    <View role="group" aria-label={name} style={styles.group}>
      <View style={styles.head}>
        {isBulk && selectable.length > 0 && (
          <CheckPressable
            checked={isWhole}
            aria-label="Select this person’s requests"
            onPress={() => viewModel.store.setState({ selection: toggleRequestSelection(selection, selectable) })}
            style={styles.tick}
          >
            <Text style={styles.tickText}>{isWhole ? '☑' : '☐'}</Text>
          </CheckPressable>
        )}
        <Pressable
          role="button"
          aria-expanded={isOpen}
          onPress={() => viewModel.store.setState({ expanded: new Map(expanded).set(key, !isOpen) })}
          style={styles.name}
        >
          <Text style={text.strong}>{`${isOpen ? '▾' : '▸'} ${joinFilled([name, role], ' · ')}`}</Text>
        </Pressable>
        <View style={styles.buckets}>
          {APPROVAL_STATUS_LINE_LABELS.map(({ key: bucket, label }) => {
            const { count, totals: sums } = totals[bucket];
            const words = `${label} ${count} · ${formatCurrencyTotals(sums)}`;
            return (
              <Text key={bucket} style={[text.hint, isWide && styles.bucket, count > 0 && text.section]}>
                {isWide ? words.replaceAll(' · ', '\n') : words}
              </Text>
            );
          })}
        </View>
      </View>
      {isOpen && isBulk && selectable.length === 0 && (
        <Text style={[text.hint, styles.why]}>{approvalEmptySelectionCopy(items)}</Text>
      )}
      {isOpen && (
        <ShownInParts
          items={items}
          renderItem={(item) => <RequestCard key={item.key} token={token} item={item} isBulk={isBulk} />}
        />
      )}
    </View>
  );
}
