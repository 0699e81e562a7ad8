import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';
import { FieldError } from '@/ui/inputs/FieldError';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { SelcomPaymentProofActions } from '@/ui/payouts/SelcomPaymentProofActions';

import { AddPayoutDestination } from './AddPayoutDestination';
import type { OwnerPayoutViewModel } from './ownerPayoutViewModel';
import { allowedOwnerRequestActions, formatOwnerAmount, type OwnerPayoutRequest } from './ownerRequest';

interface OwnerRequestCardProps {
  readonly viewModel: OwnerPayoutViewModel;
  readonly request: OwnerPayoutRequest;
}

export function OwnerRequestCard({ viewModel, token, request }: OwnerRequestCardProps & { readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const isSaved = useStore(viewModel.store, ({ savedId }) => savedId === request.id);
  const isAddingTo = useStore(viewModel.store, ({ addingTo }) => addingTo === request.id);
  const isOpen = useStore(viewModel.store, ({ openId }) => openId === request.id);
  const { id, kindLabel, status, purpose, approved, paid, remaining, truck, destinationLabel } = request;
  const title = `${kindLabel} · ${status.replaceAll('_', ' ')}`;
  return (
    <View role="group" aria-label={`${title} · ${purpose}`} style={[styles.card, isSaved && styles.highlighted]}>
      <View>
        <Text style={styles.strong}>{title}</Text>
        <Text style={styles.text}>{purpose}</Text>
        {request.needsDestination && <Text style={styles.message}>Payout details required</Text>}
        {destinationLabel !== '' && <Text style={styles.text}>{destinationLabel}</Text>}
        <Text style={styles.text}>{`Requested ${formatOwnerAmount(request.requested)}`}</Text>
        <Text style={styles.text}>{`Approved ${approved === null ? '—' : formatOwnerAmount(approved)}`}</Text>
        <Text style={styles.text}>{`Paid ${formatOwnerAmount(paid)} · Remaining ${formatOwnerAmount(remaining)}`}</Text>
        {truck !== '' && <Text style={styles.hint}>{`Truck reference ${truck} (not a truck operating expense)`}</Text>}
      </View>
      <Steps viewModel={viewModel} request={request} />
      {isAddingTo && <AddPayoutDestination viewModel={viewModel} request={request} />}
      {request.hasProof && <SelcomPaymentProofActions token={token} requestId={id} />}
      <View style={styles.links}>
        <ActionButton
          tone="quiet"
          label={isOpen ? 'Hide details' : 'Open details'}
          onPress={() => viewModel.toggleDetails(id)}
        />
      </View>
      {isOpen && <Details viewModel={viewModel} />}
    </View>
  );
}

function Steps({ viewModel, request }: OwnerRequestCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const running = useStore(viewModel.store, ({ busy }) => busy.get('panel'));
  // After a lost answer, the list may be out of date. The buttons stay disabled until it has been reloaded.
  const isKnown = useStore(viewModel.store, ({ requests }) => requests.status === 'ready');
  const { canCancel, canAnswerIncrease, canAddDestination } = allowedOwnerRequestActions(request);
  const step = (name: string) => ({
    busy: running === `${name} ${request.id}`,
    disabled: running !== undefined || !isKnown,
  });
  if (!canCancel && !canAddDestination) return null;
  return (
    <View style={styles.row}>
      {canAnswerIncrease && (
        <>
          <ActionButton
            tone="plain"
            label={`Accept increase ${formatOwnerAmount(request.proposed)}`}
            {...step('accept')}
            onPress={() => void viewModel.answerIncrease(request, true)}
          />
          <ActionButton
            tone="plain"
            label="Decline increase"
            {...step('decline')}
            onPress={() => void viewModel.answerIncrease(request, false)}
          />
        </>
      )}
      {canAddDestination && (
        <ActionButton
          tone="plain"
          label="Add Bank / Mobile Money details"
          disabled={running !== undefined || !isKnown}
          onPress={() => viewModel.addDestination(request)}
        />
      )}
      {canCancel && (
        <ActionButton
          tone="danger"
          label="Cancel and release reservation"
          {...step('cancel')}
          onPress={() => void viewModel.cancelRequest(request)}
        />
      )}
    </View>
  );
}

function Details({ viewModel }: Pick<OwnerRequestCardProps, 'viewModel'>) {
  const styles = useStyles(buildCardPageStyles);
  const { status, value, message } = useStore(viewModel.store, ({ details }) => details);
  if (status === 'loading') return <Spinner />;
  return (
    <View role="group" aria-label="Details">
      <FieldError message={message} />
      {value?.attachment && <Text style={styles.text}>{`Attachment ${value.attachment}`}</Text>}
      {value?.events.map(({ id, text }) => (
        <Text key={id} style={styles.hint}>
          {text}
        </Text>
      ))}
      {value?.ledgerId && <Text style={styles.text}>{`Receipt / ledger ${value.ledgerId}`}</Text>}
    </View>
  );
}
