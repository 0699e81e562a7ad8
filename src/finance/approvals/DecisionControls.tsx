import { useState } from 'react';
import { Text, View } from 'react-native';

import { isReady } from '@/core/actions/loaded';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { buildPaymentStyles } from '../payments/paymentStyles';
import {
  type ApprovalDecision,
  canSettleApprovalItem,
  decisionHint,
  getAvailableDecisions,
  payoutNotSentWarning,
} from './approvalDecisions';
import type { ApprovalItem } from './approvalItem';
import { buildApprovalStyles } from './approvalStyles';
import { isApprovalsModuleUnavailable } from './approvalsState';
import { useApprovalsContext, useApprovalsSelector } from './useApprovalsContext';

const OwnerPayoutSettlePanel = createLazyComponent(
  async () => (await import('./OwnerPayoutSettlePanel')).OwnerPayoutSettlePanel,
);
const OfficeDieselActions = createLazyComponent(
  async () => (await import('@/finance/office-diesel/OfficeDieselActions')).OfficeDieselActions,
);
const OwnerNamedSelcomPanel = createLazyComponent(
  async () => (await import('../payments/owner-payout/OwnerNamedSelcomPanel')).OwnerNamedSelcomPanel,
);

interface DecisionProps {
  readonly item: ApprovalItem;
}

export function DecisionButtons({ item }: DecisionProps) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildApprovalStyles);
  const { isWide } = useLayoutBreakpoint();
  const decisions = getAvailableDecisions(item);
  const changes = decisions.filter(({ changesAmount }) => changesAmount);
  const hint = decisionHint(item);
  return (
    <View style={[styles.actions, isWide && styles.wideActions]}>
      {decisions
        .filter(({ changesAmount }) => !changesAmount)
        .map((decision) => (
          <DecisionButton key={decision.label} item={item} decision={decision} />
        ))}
      {hint !== '' && <Text style={text.hint}>{hint}</Text>}
      {changes.length > 0 && (
        <ExpandableDetails label="Amount change">
          <View style={styles.actions}>
            {changes.map((decision) => (
              <DecisionButton key={decision.label} item={item} decision={decision} />
            ))}
          </View>
        </ExpandableDetails>
      )}
    </View>
  );
}

function DecisionButton({ item, decision }: DecisionProps & { readonly decision: ApprovalDecision }) {
  const { decide } = useApprovalsContext();
  const working = useApprovalsSelector(({ busy }) => busy.get('decision'));
  const isOff = useApprovalsSelector(isApprovalsModuleUnavailable);
  return (
    <ActionButton
      tone={decision.isMain ? 'plain' : 'quiet'}
      label={decision.label}
      busy={working === `${item.key} ${decision.label}`}
      disabled={working !== undefined || isOff}
      onPress={() => void decide(item, decision)}
    />
  );
}

/** Loads the diesel request, so it stays closed until the user opens it or a notification leads to it. */
function DieselPanel({ token, item: { id } }: DecisionProps & { readonly token: string }) {
  const { load } = useApprovalsContext();
  const isFocused = useApprovalsSelector(({ focusId }) => focusId === id);
  const [isOpen, setOpen] = useState<boolean | null>(null);
  return (
    <ExpandableDetails label="Approve, order and issue diesel" isOpen={isOpen ?? isFocused} onToggle={setOpen}>
      <OfficeDieselActions token={token} requestId={id} onDone={load} />
    </ExpandableDetails>
  );
}

/** Decisions that take more than one press. */
export function DecisionPanels({ token, item }: DecisionProps & { readonly token: string }) {
  const text = useStyles(buildPaymentStyles);
  const viewModel = useApprovalsContext();
  const payouts = useApprovalsSelector((state) => state.payouts);
  const isOff = useApprovalsSelector(isApprovalsModuleUnavailable);
  const { id, category, lacksPayoutDetails, payoutDestination, hasOwnReview } = item;
  const warning = payoutNotSentWarning(item);
  if (category === 'diesel_fuel') return <DieselPanel token={token} item={item} />;
  if (category !== 'owner_payout') return null;
  return (
    <>
      {canSettleApprovalItem(item) &&
        !isOff &&
        // Without the list of payouts, a payout to a bank would look like one that is only recorded in the books.
        (isReady(payouts) ? (
          <ExpandableDetails label="Pay this owner request">
            <OwnerPayoutSettlePanel
              token={token}
              requestId={id}
              detailsRequired={lacksPayoutDetails}
              requiresExternalPayout={payoutDestination !== '' && !lacksPayoutDetails}
              onDone={viewModel.load}
              loadRequestStatus={() => viewModel.loadRequestStatus(item)}
              tell={(told) => viewModel.store.setState({ message: told, messageRequestKey: item.key })}
            />
          </ExpandableDetails>
        ) : (
          <Text style={text.warning}>
            {payouts.message
              ? `Couldn't load the owner's payout details: ${payouts.message} Refresh before you pay this request.`
              : "Loading the owner's payout details…"}
          </Text>
        ))}
      {warning !== '' && <Text style={text.warning}>{warning}</Text>}
      {hasOwnReview && (
        <ExpandableDetails label="Payment review">
          <OwnerNamedSelcomPanel token={token} requestId={id} />
        </ExpandableDetails>
      )}
    </>
  );
}
