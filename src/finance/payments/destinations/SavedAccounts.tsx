/*
 * Lists the saved accounts of one collection as pressable cards and offers a form for adding
 * another. One hook loads the list and writes to it, a second one handles choosing a card and
 * passes the result to `onChange`. The form hands its checked draft to `save`, which posts to the
 * same collection. Saving an account doesn't select it; the user still has to press its card.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';
import {
  buildDestinationBody,
  emptyPayableInstitutionDraft,
  type PayableInstitutionDraft,
} from '@/records/payouts/destinationDraft';
import { destinationPublicLabel } from '@/records/payouts/destinationRules';
import type { PayoutChannel } from '@/records/payouts/institutions';
import { destinationTitle, type PayoutDestination } from '@/records/payouts/payoutDestination';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import { Spinner } from '@/ui/icons/Spinner';
import { FieldError } from '@/ui/inputs/FieldError';
import { PayableInstitutionFields } from '@/ui/payouts/PayableInstitutionFields';

import { buildPaymentStyles } from '../paymentStyles';
import { DestinationsState } from './DestinationsState';
import { findSelectableDestinations, readPayoutChannel } from './expensePayTo';
import { type SavedAccountSelectionProps, useSavedAccountSelection } from './useSavedAccountSelection';
import { useSavedDestinations } from './useSavedDestinations';

interface SavedAccountsProps extends SavedAccountSelectionProps {
  readonly supplierId: string;
  readonly canAdd?: boolean;
}

export function SavedAccounts({ token, supplierId, canAdd = true, value, onChange, collection }: SavedAccountsProps) {
  const styles = useStyles(buildPaymentStyles);
  // `error` and `busy` belong to saving and go to the add form. Trouble with choosing an account
  // arrives separately as `problem` and is shown under the cards.
  const { list, reload, write, busy, error } = useSavedDestinations(token, collection);
  const { choose, readingId, problem } = useSavedAccountSelection({ token, collection, value, onChange });
  // While the list has no value, an empty array stands in. The "No saved destination yet" text
  // therefore also checks for the ready status; otherwise it would show during loading or after a
  // failure.
  const offered = findSelectableDestinations(list.value ?? [], value, supplierId);

  // `write` returns null on success and a problem otherwise, which becomes true or false for the
  // form. New accounts from here are marked as favourites.
  const save = async (draft: PayableInstitutionDraft) => {
    const body = { ...buildDestinationBody(draft), is_favourite: true };
    const failure = 'Favourite was not saved. No Selcom lookup ran.';
    return (await write({ method: 'POST', path: collection, body, failure })) === null;
  };

  return (
    <>
      <DestinationsState list={list} onRetry={reload} />
      {list.status === 'ready' && offered.length === 0 && <Text style={styles.hint}>No saved destination yet.</Text>}
      {offered.map((destination) => (
        <AccountCard
          key={destination.id}
          destination={destination}
          selected={value.savedId === destination.id}
          isReading={readingId === destination.id}
          onPress={() => choose(destination)}
        />
      ))}
      <FieldError message={problem} />
      {canAdd && <AddAccount channel={readPayoutChannel(value)} error={error} busy={busy} save={save} />}
    </>
  );
}

interface AccountCardProps {
  readonly destination: PayoutDestination;
  readonly selected: boolean;
  readonly isReading: boolean;
  onPress(): void;
}

/**
 * The lower line is built from a copy with an empty nickname, so the nickname can't appear there.
 * `isReading` adds a spinner and the busy state but leaves the card pressable.
 */
function AccountCard({ destination, selected, isReading, onPress }: AccountCardProps) {
  const styles = useStyles(buildPaymentStyles);
  const card = useStyles(buildCardStyles);
  const title = `${destinationTitle(destination)}${destination.isDefault ? ' · Default' : ''}`;
  return (
    <Pressable
      role="button"
      aria-label={title}
      aria-busy={isReading}
      {...selectedAriaProps(selected)}
      onPress={onPress}
      style={({ pressed }) => [card.card, selected && card.selected, pressed && card.pressed]}
    >
      <View style={styles.head}>
        <Text style={[styles.strong, styles.headText]}>{title}</Text>
        {isReading && <Spinner />}
      </View>
      <Text style={styles.hint}>{destinationPublicLabel({ ...destination, nickname: '' })}</Text>
    </Pressable>
  );
}

interface AddAccountProps {
  readonly channel: PayoutChannel;
  readonly error: string;
  readonly busy: boolean;
  /** Returns whether the account was saved. */
  save(draft: PayableInstitutionDraft): Promise<boolean>;
}

/**
 * `state` collects the remaining props, `error` and `busy`, and passes them straight to the
 * fields.
 */
function AddAccount({ channel, save, ...state }: AddAccountProps) {
  const styles = useStyles(buildPaymentStyles);
  const [open, setOpen] = useState(false);
  // The draft is stored with the channel it was typed for and counts only while that channel is
  // current. Text typed under `bank` vanishes from the form when the channel becomes
  // `mobile_money`. It returns on switching back, unless something was typed in between, because
  // `setEntry` then replaces both the channel and the draft.
  const [entry, setEntry] = useState({ channel, draft: emptyPayableInstitutionDraft() });
  // A typed bank account number can't be used as a mobile number.
  const draft = entry.channel === channel ? entry.draft : emptyPayableInstitutionDraft();
  return (
    <>
      <ActionButton
        tone="quiet"
        label={open ? 'Hide add details' : 'Add payment details'}
        onPress={() => setOpen(!open)}
      />
      {open && (
        <PayableInstitutionFields
          {...state}
          channel={channel}
          value={draft}
          onChange={(changed) => setEntry({ channel, draft: changed })}
          onSave={async (checked) => {
            // After a failed save the form stays open with the draft intact, so the user can
            // correct it and try again.
            if (!(await save(checked))) return;
            setOpen(false);
            // Without this reset, the next opening would show the account that was just saved,
            // along with the warning that it still needs saving.
            setEntry({ channel, draft: emptyPayableInstitutionDraft() });
          }}
        />
      )}
      {open && draft.account.trim() !== '' && (
        <Text style={styles.warning}>
          Save these details, then choose them above. Otherwise the request doesn't include them.
        </Text>
      )}
    </>
  );
}

/**
 * `selected` and `pressed` come after `card` in the style array, so their values win where they
 * overlap.
 */
const buildCardStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: {
      minHeight: 48,
      justifyContent: 'center',
      padding: PREMIUM_SPACE.md,
      gap: 2,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    selected: selectedStyle(palette),
    pressed: { opacity: 0.8 },
  });
