/*
 * Shows a supplier's payout accounts and, with `canEdit`, lets the user add, deactivate, verify or
 * make one the default. The outer component turns the supplier into a collection path and keys the
 * inner one by it, so another supplier starts with fresh state. The inner component owns loading,
 * writing and the add form; the cards only report presses back to it. All writes go through one
 * `write` function, which gives null on success, and they share its `busy` and `error`. Adding or
 * changing an account ends with `onSaved`, while verifying doesn't.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';

import { apiPath } from '@/core/http/apiPath';
import { useStyles } from '@/core/theme/useStyles';
import {
  buildDestinationBody,
  emptyPayableInstitutionDraft,
  type PayableInstitutionDraft,
} from '@/records/payouts/destinationDraft';
import { destinationPublicLabel } from '@/records/payouts/destinationRules';
import type { PayoutChannel } from '@/records/payouts/institutions';
import { destinationTitle, type PayoutDestination, verificationStatusLabel } from '@/records/payouts/payoutDestination';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FieldError } from '@/ui/inputs/FieldError';
import { PayableInstitutionFields } from '@/ui/payouts/PayableInstitutionFields';

import { buildPaymentStyles } from '../paymentStyles';
import { DestinationsState } from './DestinationsState';
import { savedDestinationsKey, useSavedDestinations } from './useSavedDestinations';

interface SupplierPaymentDetailsPanelProps {
  readonly token: string | null | undefined;
  readonly supplierId: string;
  /**
   * Leaving it out hides the add button and the editing buttons on the cards. `selectMode` works
   * independently of it.
   */
  readonly canEdit?: boolean;
  /** Adds a button to each active account, which calls `onSelect`. */
  readonly selectMode?: boolean;
  onSelect?(destination: PayoutDestination): void;
  /** Called after an account was added or changed. */
  onSaved?(): void;
}

const TITLE = 'Payment details / Taarifa za malipo';
const CHANNELS = [
  { id: 'mobile_money', label: 'Mobile Money' },
  { id: 'bank', label: 'Bank account' },
] as const;
/**
 * Keep these in lower case: they are searched for in a lower-cased message, so a word with a
 * capital letter would never match.
 */
const PAUSE_WORDS = ['paused', 'cooldown', 'look up stays disabled'];

/** The accounts on which a supplier receives money. Nothing is paid here. */
export function SupplierPaymentDetailsPanel(props: SupplierPaymentDetailsPanelProps) {
  // A blank supplier id gives an empty collection instead of a path with an empty segment in the
  // middle.
  const id = props.supplierId.trim();
  const collection = id && apiPath`/suppliers/${id}/payout-destinations`;
  return (
    <SupplierDestinations key={savedDestinationsKey(props.token, collection)} {...props} collection={collection} />
  );
}

interface SupplierDestinationsProps extends SupplierPaymentDetailsPanelProps {
  readonly collection: string;
}

function SupplierDestinations({ token, collection, onSaved, ...props }: SupplierDestinationsProps) {
  const styles = useStyles(buildPaymentStyles);
  // With a single `busy` for the whole panel, a running write on one account disables the editing
  // buttons on all cards, not just on its own.
  const { list, reload, write, busy, error } = useSavedDestinations(token, collection);
  // Holds the message that paused verification, and any text here disables the verify button on
  // each card. Nothing resets it while this component stays mounted. The message has its own line
  // at the bottom, so `error` is left out there when it is the same text. While the form is open,
  // `error` appears inside the form instead.
  const [pause, setPause] = useState('');
  // Cancel only sets this to false. The typed draft, the channel and the default tick remain and
  // show up again when the form is reopened.
  const [adding, setAdding] = useState(false);
  const [isDefault, setDefault] = useState(true);
  const [channel, setChannel] = useState<PayoutChannel>('mobile_money');
  // Passed as a function, so React calls it for the first render only.
  const [entry, setEntry] = useState(emptyPayableInstitutionDraft);

  // Sends just the flag that changes, such as `is_active: false`, and leaves the other fields out
  // of the request. `onSaved` is skipped if the write reports a problem.
  const change = async ({ id }: PayoutDestination, body: Readonly<Record<string, boolean>>) => {
    const path = collection + apiPath`/${id}`;
    if ((await write({ method: 'PATCH', path, body, failure: 'Destination was not updated.' })) === null) onSaved?.();
  };
  const verify = async ({ id }: PayoutDestination) => {
    const path = collection + apiPath`/${id}/verify`;
    const problem = await write({ method: 'POST', path, failure: 'Verification did not run.' });
    // A message such as "Lookups are in Cooldown" matches "cooldown" after lower-casing and pauses
    // verification for all accounts. Any other problem leaves the button usable, so the user can
    // try again.
    if (problem && PAUSE_WORDS.some((word) => problem.toLowerCase().includes(word))) setPause(problem);
  };
  const add = async (draft: PayableInstitutionDraft) => {
    const body = { ...buildDestinationBody(draft), is_default: isDefault };
    const failure = 'Destination was not saved. Nothing was paid.';
    // Leaves early on failure, which keeps the form open with its draft and shows the problem
    // there. Closing, clearing and `onSaved` happen only once the account is stored.
    if ((await write({ method: 'POST', path: collection, body, failure })) !== null) return;
    setAdding(false);
    setEntry(emptyPayableInstitutionDraft());
    onSaved?.();
  };

  return (
    <View role="group" aria-label={TITLE} style={styles.box}>
      <Text style={styles.title}>{TITLE}</Text>
      <DestinationsState list={list} onRetry={reload} />
      {list.value?.map((destination) => (
        <DestinationCard
          key={destination.id}
          {...props}
          destination={destination}
          busy={busy}
          isVerifyPaused={pause !== ''}
          onChange={(body) => change(destination, body)}
          onVerify={() => verify(destination)}
        />
      ))}
      {props.canEdit && !adding && (
        <ActionButton tone="plain" label="Add payment details" onPress={() => setAdding(true)} />
      )}
      {props.canEdit && adding && (
        <View style={[styles.innerBox, styles.innerForm]}>
          <CompactChoiceRow
            label="Channel"
            value={channel}
            options={CHANNELS}
            onChange={(next) => {
              setChannel(next);
              // The draft is cleared with the channel because both kinds of account share one
              // `entry`. Without this, a mobile number could be left in the bank form.
              setEntry(emptyPayableInstitutionDraft());
            }}
          />
          <CheckPressable
            checked={isDefault}
            aria-label="Default destination"
            hitSlop={12}
            onPress={() => setDefault(!isDefault)}
          >
            <Text style={styles.strong}>{`${isDefault ? '☑' : '☐'} Default destination`}</Text>
          </CheckPressable>
          <PayableInstitutionFields
            channel={channel}
            value={entry}
            onChange={setEntry}
            error={error}
            busy={busy}
            onSave={add}
            extraActions={<ActionButton tone="plain" label="Cancel" onPress={() => setAdding(false)} />}
          />
        </View>
      )}
      {!adding && error !== pause && <FieldError message={error} />}
      <FieldError message={pause} />
      <ExpandableDetails>
        <Text style={styles.hint}>
          Bank or Mobile Money is where the supplier receives money. Saving does not send money and does not look up
          Selcom. Verify name is a separate action on payment review.
        </Text>
      </ExpandableDetails>
    </View>
  );
}

/**
 * Takes `canEdit`, `selectMode` and `onSelect` directly from the panel's props, so their types
 * can't drift apart.
 */
interface DestinationCardProps extends Pick<SupplierPaymentDetailsPanelProps, 'canEdit' | 'selectMode' | 'onSelect'> {
  readonly destination: PayoutDestination;
  readonly busy: boolean;
  readonly isVerifyPaused: boolean;
  /**
   * Receives only the flags to change; the parent adds the account's id and path.
   */
  onChange(body: Readonly<Record<string, boolean>>): void;
  onVerify(): void;
}

/**
 * "Use this destination" needs an active account but ignores `busy`, since it only hands the
 * account to `onSelect` and writes nothing. The editing buttons wait for the running write to
 * finish.
 */
function DestinationCard({ destination, busy, isVerifyPaused, onChange, onVerify, ...props }: DestinationCardProps) {
  const styles = useStyles(buildPaymentStyles);
  // Only these four descriptive fields go into the public label, so a nickname isn't passed along
  // with them.
  const { holder, institutionCode, institutionName, accountMasked, isActive, isDefault } = destination;
  const title = destinationTitle(destination);
  return (
    <View role="group" aria-label={title} style={styles.innerBox}>
      <Text style={styles.strong}>{title}</Text>
      <Text style={styles.text}>
        {destinationPublicLabel({ holder, institutionCode, institutionName, accountMasked })}
      </Text>
      <Text style={styles.hint}>{verificationStatusLabel(destination)}</Text>
      {isDefault && <Text style={styles.section}>Default destination</Text>}
      {!isActive && <Text style={styles.warning}>Deactivated</Text>}
      <View style={styles.row}>
        {props.selectMode && isActive && (
          <ActionButton label="Use this destination" onPress={() => props.onSelect?.(destination)} />
        )}
        {props.canEdit && !isDefault && (
          <ActionButton
            tone="plain"
            label="Set default"
            disabled={busy}
            onPress={() => onChange({ is_default: true })}
          />
        )}
        {props.canEdit && isActive && (
          <ActionButton
            tone="plain"
            label="Deactivate"
            disabled={busy}
            onPress={() => onChange({ is_active: false })}
          />
        )}
        {props.canEdit && (
          <ActionButton
            tone="plain"
            label={isVerifyPaused ? 'Verify paused' : 'Verify name'}
            disabled={busy || isVerifyPaused}
            onPress={onVerify}
          />
        )}
      </View>
    </View>
  );
}
