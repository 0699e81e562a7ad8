/*
 * Lets the user pick a recipient, a channel and then a saved account for a requested payment. The
 * parent owns the value; each choice goes up through `onChange` and comes back as a new `value`.
 * Recipient and supplier lead to a collection path, which tells the account list below what to
 * load and tells this component whether the chosen account still belongs. Changing the recipient
 * or channel starts from an empty choice, so an account picked earlier isn't carried over.
 */
import { useEffect, useEffectEvent } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';

import { buildPaymentStyles } from '../paymentStyles';
import { type ExpensePayTo, emptyExpensePayTo, readPayoutChannel, savedDestinationsPath } from './expensePayTo';
import { SavedAccounts } from './SavedAccounts';
import { savedDestinationsKey } from './useSavedDestinations';

interface ExpensePayToPickerProps {
  readonly token: string | null | undefined;
  /** May be empty. */
  readonly supplierId: string;
  readonly canAdd?: boolean;
  readonly value: ExpensePayTo;
  onChange(value: ExpensePayTo): void;
}

/**
 * `as const` keeps the ids as literal types, so the choice row can hand back a recipient rather
 * than a plain string.
 */
const RECIPIENTS = [
  { id: 'supplier', label: 'Supplier' },
  { id: 'requester', label: 'Requester' },
  { id: 'other', label: 'Other' },
] as const;
const CHANNELS = [
  { id: 'bank', label: 'Bank account' },
  { id: 'mobile_money', label: 'Mobile Money' },
] as const;

/** Asks who should receive a requested payment, and on which saved account. Nothing is paid here. */
export function ExpensePayToPicker(props: ExpensePayToPickerProps) {
  const { token, supplierId, value, onChange } = props;
  const styles = useStyles(buildPaymentStyles);
  // Also goes into the key of `SavedAccounts`. A changed key makes React mount a fresh list, so
  // state from the previous collection, such as a half-typed account, is dropped.
  const collection = savedDestinationsPath(value, supplierId);

  // An effect event sees the latest `value` and `onChange` without being a dependency, so the
  // effect runs only when `isAnothers` changes. Recipient and channel survive; the account choice
  // doesn't.
  const dropAccount = useEffectEvent(() => onChange({ ...emptyExpensePayTo(value.recipient), channel: value.channel }));
  // The expense has a different supplier now, so the chosen account belongs to the wrong one.
  const isAnothers = value.savedId !== '' && value.collection !== collection;
  // Relies on the empty choice having no `savedId`: that turns `isAnothers` false again, which
  // lets the effect fire at the next mismatch.
  useEffect(() => {
    if (isAnothers) dropAccount();
  }, [isAnothers]);

  return (
    <View role="group" aria-label="Pay to" style={[styles.innerBox, styles.innerForm]}>
      <Text style={styles.strong}>Pay to / Lipia kwa</Text>
      <CompactChoiceRow
        label="Recipient"
        value={value.recipient}
        options={RECIPIENTS}
        onChange={(recipient) => onChange(emptyExpensePayTo(recipient))}
      />
      <RecipientLine recipient={value.recipient} hasSupplier={supplierId.trim() !== ''} />
      <CompactChoiceRow
        label="Channel"
        value={readPayoutChannel(value)}
        options={CHANNELS}
        onChange={(channel) => onChange({ ...emptyExpensePayTo(value.recipient), channel })}
      />
      <SavedAccounts key={savedDestinationsKey(token, collection)} {...props} collection={collection} />
      <ExpandableDetails>
        <Text style={styles.hint}>
          Submitted requests keep a snapshot. Editing a favourite does not change them. Approved destination changes
          need reapproval. Saving does not look up Selcom.
        </Text>
      </ExpandableDetails>
    </View>
  );
}

interface RecipientLineProps extends Pick<ExpensePayTo, 'recipient'> {
  readonly hasSupplier: boolean;
}

/**
 * There is no default branch, so a new recipient in `ExpensePayTo` needs its own case here.
 */
function RecipientLine({ recipient, hasSupplier }: RecipientLineProps) {
  const styles = useStyles(buildPaymentStyles);
  switch (recipient) {
    case 'requester':
      return <Text style={styles.warning}>Reimbursement to the requester.</Text>;
    case 'other':
      return <Text style={styles.warning}>Reimbursement to another recipient.</Text>;
    case 'supplier':
      return (
        <Text style={styles.hint}>
          {hasSupplier ? 'This supplier’s saved destinations.' : 'Choose a supplier first to see its destinations.'}
        </Text>
      );
  }
}
