import { Text, View } from 'react-native';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { requestMoney } from '@/records/requests/requestSummary';
import { canShowSelcomProof } from '@/reports/payouts/paymentProof';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { Notice } from '@/ui/pages/Notice';
import { SelcomPaymentProofActions } from '@/ui/payouts/SelcomPaymentProofActions';

import { buildPaymentStyles } from '../payments/paymentStyles';
import { requestCorrectionPrefill } from './approvalCenter';
import type { ApprovalItem } from './approvalItem';
import { buildApprovalStyles } from './approvalStyles';
import { useApprovalsDesk } from './approvalsDesk';
import { cardDetails, cardFacts, cardWarnings, statusLine } from './cardLines';
import { DecisionButtons, DecisionPanels } from './DecisionControls';
import { RequestExports } from './RequestExports';
import { approvalStatusBucket } from './statusBuckets';

interface RequestCardProps {
  readonly token: string;
  readonly item: ApprovalItem;
  readonly isBulk: boolean;
}

/** One request: what it is about, how its money stands, and what can be done with it. */
export function RequestCard({ token, item, isBulk }: RequestCardProps) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildApprovalStyles);
  const { isWide } = useLayoutBreakpoint();
  const { state } = useApprovalsDesk();
  const { key, id, reference, purpose, receipt, row, isEligible } = item;
  const isSelected = isBulk && isEligible && state.selection.has(id);
  return (
    <View
      role="group"
      aria-label={`Request ${reference || id}`}
      style={[styles.item, isSelected && styles.selected, id === state.focusId && styles.focused]}
    >
      {isBulk && <Tick item={item} isSelected={isSelected} />}
      <View style={isWide ? styles.columns : styles.stack}>
        <View style={isWide && styles.facts}>
          <Text style={text.strong}>{reference}</Text>
          <Text style={text.text}>{`Purpose: ${purpose || '—'}`}</Text>
          <Text style={text.section}>{statusLine(item)}</Text>
          {cardWarnings(item).map((line) => (
            <Text key={line} style={text.warning}>
              {line}
            </Text>
          ))}
          {cardFacts(item).map((line) => (
            <Text key={line} style={text.hint}>
              {line}
            </Text>
          ))}
        </View>
        {item.category !== 'diesel_fuel' && <Amounts item={item} />}
        <DecisionButtons item={item} />
      </View>
      {state.toldAt === key && <Notice told={state.told} />}
      <DecisionPanels token={token} item={item} />
      <Correction item={item} />
      {canShowSelcomProof(row) && <SelcomPaymentProofActions token={token} requestId={id} receipt={receipt} />}
      <ExpandableDetails label="Help / Details">
        <Text style={text.text}>{cardDetails(item).join('\n')}</Text>
        <RequestExports item={item} />
      </ExpandableDetails>
    </View>
  );
}

function Tick({ item, isSelected }: { readonly item: ApprovalItem; readonly isSelected: boolean }) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildApprovalStyles);
  const { desk, state } = useApprovalsDesk();
  const { id, isEligible, ineligibleReason, reference } = item;
  const isAwaiting = approvalStatusBucket(item) === 'awaiting_approval';
  if (!isEligible) {
    const why = ineligibleReason || (isAwaiting && 'This request cannot be approved.');
    return why && <Text style={text.hint}>{why}</Text>;
  }
  const toggle = () => {
    const selection = new Set(state.selection);
    if (!selection.delete(id)) selection.add(id);
    desk.store.setState({ selection });
  };
  return (
    <CheckPressable checked={isSelected} aria-label={`Select ${reference}`} onPress={toggle} style={styles.tick}>
      <Text style={styles.tickText}>{isSelected ? '☑ Selected' : '☐ Select'}</Text>
    </CheckPressable>
  );
}

function Amounts({ item }: { readonly item: ApprovalItem }) {
  const text = useStyles(buildPaymentStyles);
  const { isWide } = useLayoutBreakpoint();
  const styles = useStyles(buildApprovalStyles);
  const { currency, requested, approved, paid, outstanding } = item;
  const amounts = { Requested: requested, Approved: approved, Paid: paid, Outstanding: outstanding };
  if (!isWide) {
    const parts = Object.entries(amounts).map(([name, amount]) => `${name} ${requestMoney(amount, currency)}`);
    return <Text style={text.section}>{parts.join(' · ')}</Text>;
  }
  return (
    <View style={styles.amounts}>
      {Object.entries(amounts).map(([name, amount]) => (
        <View key={name} style={styles.amount}>
          <Text style={styles.caption}>{name}</Text>
          <Text style={[styles.figure, amount === 0 && styles.pale]}>{requestMoney(amount, currency)}</Text>
        </View>
      ))}
    </View>
  );
}

function Correction({ item }: { readonly item: ApprovalItem }) {
  const text = useStyles(buildPaymentStyles);
  const { desk } = useApprovalsDesk();
  const kept = requestCorrectionPrefill(item);
  if (!kept) return null;
  const { purpose, currency, amount } = kept;
  return (
    <View style={text.row}>
      <ActionButton
        tone="plain"
        label="Correct and resubmit"
        onPress={() => desk.openWork({ id: 'post_expense', label: '', help: '', moduleId: 'expenses', query: purpose })}
      />
      <Text style={text.hint}>
        {`Kept ${purpose || 'the purpose'} · ${currency} ${amount || '—'}. Change only what was rejected.`}
      </Text>
    </View>
  );
}
