import { memo } from 'react';
import { Text, View } from 'react-native';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { formatShortDate } from '@/core/time/businessTime';
import { formatRequestAmount } from '@/records/requests/requestSummary';
import { canShowSelcomProof } from '@/reports/payouts/paymentProof';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { Notice } from '@/ui/pages/Notice';
import { SelcomPaymentProofActions } from '@/ui/payouts/SelcomPaymentProofActions';

import { buildPaymentStyles } from '../payments/paymentStyles';
import {
  approvalCardDetails,
  approvalCardFacts,
  approvalCardWarnings,
  formatApprovalStatusLine,
} from './approvalCardLines';
import { requestCorrectionPrefill } from './approvalCenter';
import type { ApprovalItem } from './approvalItem';
import { buildApprovalStyles } from './approvalStyles';
import { toggleRequestSelection } from './bulkSelection';
import { DecisionButtons, DecisionPanels } from './DecisionControls';
import { RequestExports } from './RequestExports';
import { approvalStatusBucket } from './statusBuckets';
import { useApprovalsContext, useApprovalsSelector } from './useApprovalsContext';

interface RequestCardProps {
  readonly token: string;
  readonly item: ApprovalItem;
  readonly isBulk: boolean;
}

export const RequestCard = memo(function RequestCard({ token, item, isBulk }: RequestCardProps) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildApprovalStyles);
  const { isWide } = useLayoutBreakpoint();
  const { key, id, reference, requestedOn, purpose, receipt, row, isEligible, ineligibleReason } = item;
  const isAwaiting = approvalStatusBucket(item) === 'awaiting_approval';
  const whyNot = ineligibleReason || (isAwaiting && 'This request cannot be approved.');
  const { store } = useApprovalsContext();
  const isSelected = useApprovalsSelector(({ selection }) => isBulk && isEligible && selection.has(id));
  const isFocused = useApprovalsSelector(({ focusId }) => focusId === id);
  const isNext = useApprovalsSelector(({ nextKey }) => nextKey === key);
  const card = useScrollIntoView(isNext, () => store.setState({ nextKey: '' }));
  const told = useApprovalsSelector((state) => (state.messageRequestKey === key ? state.message : null));
  return (
    <View
      ref={card}
      role="group"
      aria-label={`Request ${reference || id}`}
      style={[styles.item, isSelected && styles.selected, isFocused && styles.focused]}
    >
      <View style={isWide ? styles.columns : styles.stack}>
        <View style={isWide && styles.facts}>
          <View style={styles.named}>
            {isBulk && isEligible && (
              <CheckPressable
                checked={isSelected}
                aria-label={`Select ${reference}`}
                onPress={() =>
                  store.setState(({ selection }) => ({ selection: toggleRequestSelection(selection, [item]) }))
                }
                style={!isWide && styles.tick}
              >
                <Text style={styles.tickText}>{isSelected ? '☑ Selected' : '☐ Select'}</Text>
              </CheckPressable>
            )}
            <Text style={[text.strong, text.shrinks]}>{reference}</Text>
          </View>
          {requestedOn !== '' && <Text style={text.hint}>{`Requested on ${formatShortDate(requestedOn)}`}</Text>}
          {isBulk && !isEligible && whyNot && <Text style={text.hint}>{whyNot}</Text>}
          <Text style={text.text}>{`Purpose: ${purpose || '—'}`}</Text>
          <Text style={text.section}>{formatApprovalStatusLine(item)}</Text>
          {approvalCardWarnings(item).map((line) => (
            <Text key={line} style={text.warning}>
              {line}
            </Text>
          ))}
          {approvalCardFacts(item).map((line) => (
            <Text key={line} style={text.hint}>
              {line}
            </Text>
          ))}
        </View>
        {item.category !== 'diesel_fuel' && <Amounts item={item} />}
        <DecisionButtons item={item} />
      </View>
      <DecisionPanels token={token} item={item} />
      {told && <Notice message={told} />}
      <Correction item={item} />
      {canShowSelcomProof(row) && <SelcomPaymentProofActions token={token} requestId={id} receipt={receipt} />}
      <ExpandableDetails label="Help / Details">
        <Text style={text.text}>{approvalCardDetails(item).join('\n')}</Text>
        <RequestExports item={item} />
      </ExpandableDetails>
    </View>
  );
});

function Amounts({ item }: { readonly item: ApprovalItem }) {
  const { isWide } = useLayoutBreakpoint();
  const styles = useStyles(buildApprovalStyles);
  const { currency, requested, approved, paid, outstanding } = item;
  const amounts = { Requested: requested, Approved: approved, Paid: paid, Outstanding: outstanding };
  return (
    <View style={[styles.amounts, !isWide && styles.twoByTwo]}>
      {Object.entries(amounts).map(([name, amount]) => (
        <View key={name} style={[styles.amount, !isWide && styles.half]}>
          <Text style={styles.caption}>{name}</Text>
          <Text style={[styles.figure, amount === 0 && styles.pale]}>{formatRequestAmount(amount, currency)}</Text>
        </View>
      ))}
    </View>
  );
}

function Correction({ item }: { readonly item: ApprovalItem }) {
  const text = useStyles(buildPaymentStyles);
  const { openWork } = useApprovalsContext();
  const kept = requestCorrectionPrefill(item);
  if (!kept) return null;
  const { purpose, currency, amount } = kept;
  return (
    <View style={text.row}>
      <ActionButton
        tone="plain"
        label="Correct and resubmit"
        onPress={() => openWork({ id: 'post_expense', label: '', help: '', moduleId: 'expenses', query: purpose })}
      />
      <Text style={text.hint}>
        {`Kept ${purpose || 'the purpose'} · ${currency} ${amount || '—'}. Change only what was rejected.`}
      </Text>
    </View>
  );
}
