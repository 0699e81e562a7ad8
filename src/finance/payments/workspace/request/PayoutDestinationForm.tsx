import { Pressable, StyleSheet, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { destinationTitle, type PayoutDestination } from '@/records/payouts/payoutDestination';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { PayableInstitutionFields } from '@/ui/payouts/PayableInstitutionFields';

import { DestinationsState } from '../../destinations/DestinationsState';
import { savedDestinationsKey, useSavedDestinations } from '../../destinations/useSavedDestinations';
import { buildPaymentStyles } from '../../paymentStyles';
import type { PaymentQueueItem } from '../../queue/queueItem';
import { usePaymentViewModel } from '../paymentViewModel';
import { FAVOURITE_ACCOUNTS_PATH } from './requestAccountActions';
import type { RequestAccountDraft } from './requestAccountDraft';

const CHANNELS = [
  { id: 'mobile_money', label: 'Mobile Money' },
  { id: 'bank', label: 'Bank' },
] as const;

interface EntryProps {
  readonly entry: RequestAccountDraft;
}

/** Form for the account on which a request is paid. After a change, the request may need a new approval. */
export function PayoutDestinationForm({ payee }: { readonly payee: PaymentQueueItem }) {
  const styles = useStyles(buildPaymentStyles);
  const { viewModel, state } = usePaymentViewModel();
  const entry = state.destination;
  if (!entry) return null;
  const { channel, draft, isConfirmed, error } = entry;
  const { lookupPaused } = state.verification;
  const isWaitedFor = state.running !== null && state.running !== 'preview';
  const isIncomplete = draft.institutionCode === '' || draft.account.trim() === '';
  return (
    <View role="group" aria-label="Add payout destination" style={[styles.innerBox, styles.innerForm]}>
      <Text role="heading" style={styles.strong}>
        Add payout destination
      </Text>
      <Text style={styles.text}>{`${payee.payee} · ${payee.reference}`}</Text>
      <Text style={styles.hint}>
        Search or pick a saved destination. Confirm the name. A new destination on an approved request needs reapproval.
      </Text>
      <View style={layout.halves}>
        <View style={layout.half}>
          <View role="group" aria-label="Payout channel" style={styles.row}>
            {CHANNELS.map(({ id, label }) => (
              <ChoiceChip
                key={id}
                label={label}
                selected={id === channel}
                onPress={() => viewModel.chooseDestinationChannel(id)}
              />
            ))}
          </View>
          <Favourites key={savedDestinationsKey(state.token, FAVOURITE_ACCOUNTS_PATH)} entry={entry} />
        </View>
        <View style={layout.half}>
          <PayableInstitutionFields
            channel={channel}
            value={draft}
            onChange={viewModel.enterDestination}
            isKept={false}
            error={error}
          />
          <ConfirmRecipient entry={entry} />
        </View>
      </View>
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          label={lookupPaused ? 'Look up paused' : 'Look up name'}
          busy={state.running === 'lookup'}
          disabled={isWaitedFor || lookupPaused || isIncomplete}
          onPress={() => void viewModel.lookupPayoutDestination()}
        />
        <ActionButton
          label={lookupPaused ? 'Save unverified details' : 'Save destination'}
          busy={state.running === 'destination'}
          disabled={isWaitedFor || isIncomplete || !(isConfirmed || lookupPaused)}
          onPress={() => void viewModel.savePayoutDestination()}
        />
        <ActionButton tone="quiet" label="Cancel" disabled={isWaitedFor} onPress={viewModel.closeDestination} />
      </View>
    </View>
  );
}

function ConfirmRecipient({ entry }: EntryProps) {
  const styles = useStyles(buildPaymentStyles);
  const { viewModel } = usePaymentViewModel();
  const name = entry.draft.holder.trim();
  if (!name) return null;
  const words = entry.isConfirmed ? `Recipient confirmed: ${name}` : `Confirm intended recipient: ${name}`;
  return (
    <Pressable role="button" aria-label={words} hitSlop={12} onPress={viewModel.confirmRecipient}>
      <Text style={entry.isConfirmed ? styles.success : styles.link}>{words}</Text>
    </Pressable>
  );
}

function Favourites({ entry }: EntryProps) {
  const styles = useStyles(buildPaymentStyles);
  const { viewModel, state } = usePaymentViewModel();
  const { list, reload } = useSavedDestinations(state.token, FAVOURITE_ACCOUNTS_PATH);
  const offered = (list.value ?? []).filter(
    ({ channel, isActive, isFavourite }) => isActive && isFavourite && (!channel || channel === entry.channel),
  );
  return (
    <>
      <DestinationsState list={list} onRetry={reload} />
      {list.status === 'ready' && list.value.length === 0 && (
        <Text style={styles.hint}>
          No private favourites yet. Search the catalogue, look up a name, then save from Owner payout if needed.
        </Text>
      )}
      {offered.length > 0 && <Text style={styles.hint}>Private favourites</Text>}
      {offered.length > 0 && (
        <View style={styles.row}>
          {offered.map((favourite) => (
            <ActionButton
              key={favourite.id}
              tone="plain"
              label={favouriteText(favourite)}
              busy={entry.loadingFavouriteId === favourite.id}
              style={layout.shrinks}
              onPress={() => void viewModel.chooseFavourite(favourite)}
            />
          ))}
        </View>
      )}
    </>
  );
}

function favouriteText(favourite: PayoutDestination): string {
  const { institutionName, accountMasked } = favourite;
  const title = destinationTitle(favourite);
  return joinFilled([title, title !== institutionName && institutionName, accountMasked], ' · ');
}

const layout = StyleSheet.create({
  halves: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: PREMIUM_SPACE.lg },
  shrinks: { flexShrink: 1 },
  half: { flexGrow: 1, flexShrink: 1, flexBasis: 260, gap: PREMIUM_SPACE.md },
});
