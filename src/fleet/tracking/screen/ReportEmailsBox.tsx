import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { failed, isReady, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { useActionGuard } from '@/core/actions/useActionGuard';
import { fetchAuthedResource, fetchAuthedResourcePost } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { writeFailureTitle } from '@/core/http/unconfirmedWrite';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { mergeListWithLatest } from '@/core/json/mergeListWithLatest';
import { buildListQuery } from '@/core/server-calls/listCalls';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';
import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { addEmailAddresses, isSameEmailAddress } from './trackingScreenRules';

interface ReportEmailsBoxProps {
  readonly token: string;
  readonly customerId: string;
  readonly customerLabel: string;
  readonly canChange: boolean;
}

const PATH = '/tracking/report-emails';

/**
 * The email addresses that get a customer's daily report. Use the customer's id as `key`, so that one customer's
 * addresses are never saved for another.
 */
export function ReportEmailsBox({ token, customerId, customerLabel, canChange }: ReportEmailsBoxProps) {
  const styles = useStyles(buildStyles);
  const [addresses, setAddresses] = useState<Loaded<readonly string[]>>(LOADING);
  const [tries, setTries] = useState(0);
  const [typed, setTyped] = useState('');
  const [edited, setEdited] = useState<{ readonly address: string; readonly text: string } | null>(null);
  const [guard, busy] = useActionGuard();
  const [gate] = useState(createLatestRequestGuard);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each retry loads the list again
  useEffect(() => {
    const pass = gate.enter();
    const show = (next: Parameters<typeof setAddresses>[0]) => pass.current && setAddresses(next);
    fetchAddresses(token, customerId).then(
      (found) => show(ready(found)),
      (error: unknown) => show((before) => failed(before, parseApiError(error, "Couldn't load the report emails."))),
    );
    return gate.close;
  }, [token, customerId, tries]);

  const save = (typedAddresses: readonly string[], tellsOutcome = false) =>
    guard(async () => {
      try {
        // The server replaces the whole list, so this keeps what a colleague has changed in the meantime.
        const latest = await requireLatestRecord(fetchAddresses(token, customerId));
        const { list: emails } = mergeListWithLatest(addresses.value ?? [], typedAddresses, latest, {
          key: (address) => address.toLowerCase(),
        });
        const reply = await fetchAuthedResourcePost(PATH, token, { customer_id: customerId, emails });
        const saved = addressesIn(reply);
        // An answer to an earlier request would bring back the old list, so we ignore it.
        gate.close();
        setAddresses(ready(saved));
        setEdited(null);
        if (tellsOutcome) {
          setTyped('');
          void showAlert('Report emails saved', outcomeOf(customerLabel, saved));
        }
      } catch (error) {
        const message = parseApiError(error, 'Unable to save the report emails.');
        void showAlert(writeFailureTitle(error, 'Save failed'), message);
        setTries((before) => before + 1);
      }
    });

  const remove = async (list: readonly string[], address: string) => {
    const isSure = await confirmAction('Delete email', `Remove ${address} from this customer?`, {
      confirmText: 'Delete',
      destructive: true,
    });
    if (isSure) await save(list.filter((each) => !isSameEmailAddress(each, address)));
  };

  if (!isReady(addresses)) {
    return (
      <View style={styles.box}>
        <Text style={styles.hint}>{addresses.message ?? 'Loading the report emails…'}</Text>
        {addresses.status === 'failed' && (
          <ActionButton label="Retry" tone="plain" onPress={() => setTries(tries + 1)} style={styles.small} />
        )}
      </View>
    );
  }
  const list = addresses.value;
  return (
    <View style={styles.box}>
      <Text role="heading" style={styles.title}>
        Daily report emails
      </Text>
      <Text style={styles.hint}>
        {`At 09:00 every day, open routes for ${customerLabel || 'this customer'} go to these addresses.${canChange ? ' Edit or delete any address.' : ''}`}
      </Text>
      {list.length === 0 && <Text style={styles.hint}>No emails saved yet.</Text>}
      {list.map((address) =>
        edited?.address === address ? (
          <View key={address} style={styles.line}>
            <EmailField label="Email" value={edited.text} onChange={(text) => setEdited({ address, text })} />
            <ActionButton
              isPressedByEnter
              label="Save"
              busy={busy}
              disabled={edited.text.trim() === ''}
              onPress={() =>
                void save(list.map((each) => (isSameEmailAddress(each, address) ? edited.text.trim() : each)))
              }
              style={styles.small}
            />
            <ActionButton label="Cancel" tone="plain" onPress={() => setEdited(null)} style={styles.small} />
          </View>
        ) : (
          <View key={address} style={styles.line}>
            <Text selectable style={styles.address}>
              {address}
            </Text>
            {canChange && (
              <>
                <ActionButton
                  label="Edit"
                  accessibilityLabel={`Edit ${address}`}
                  tone="quiet"
                  disabled={busy}
                  onPress={() => setEdited({ address, text: address })}
                  style={styles.small}
                />
                <ActionButton
                  label="Delete"
                  accessibilityLabel={`Delete ${address}`}
                  tone="quiet"
                  disabled={busy}
                  onPress={() => void remove(list, address)}
                  style={styles.small}
                />
              </>
            )}
          </View>
        ),
      )}
      {canChange && (
        <View style={styles.line}>
          <EmailField label="Add email, or several separated by commas" value={typed} onChange={setTyped} />
          <ActionButton
            isPressedByEnter
            label="Add email"
            accessibilityLabel={busy ? 'Saving emails...' : undefined}
            busy={busy}
            disabled={typed.trim() === ''}
            onPress={() => {
              const all = addEmailAddresses(list, typed);
              if (all.length > list.length) void save(all, true);
            }}
            style={styles.small}
          />
        </View>
      )}
    </View>
  );
}

interface EmailFieldProps {
  readonly label: string;
  readonly value: string;
  onChange(text: string): void;
}

function EmailField({ label, value, onChange }: EmailFieldProps) {
  return (
    <FormTextField
      placeholder={label}
      value={value}
      onChangeText={onChange}
      keyboardType="email-address"
      autoCapitalize="none"
      autoCorrect={false}
      containerStyle={layout.field}
    />
  );
}

async function fetchAddresses(token: string, customerId: string): Promise<readonly string[]> {
  return addressesIn(await fetchAuthedResource(`${PATH}?${buildListQuery({ customer_id: customerId })}`, token));
}

function addressesIn(reply: unknown): readonly string[] {
  const emails = isJsonRecord(reply) ? reply.emails : [];
  return Array.isArray(emails) ? emails.map(fieldText).filter(Boolean) : [];
}

function outcomeOf(customer: string, addresses: readonly string[]): string {
  return addresses.length === 0
    ? 'Daily report emails cleared for this customer.'
    : `${customer || 'This customer'} will get the open-route tracking Excel at 09:00 every day, sent to ${addresses.join(', ')}.`;
}

const layout = StyleSheet.create({ field: { flexGrow: 1, flexBasis: 200 } });

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    box: {
      maxWidth: 720,
      gap: PREMIUM_SPACE.xs,
      marginHorizontal: PREMIUM_SPACE.md,
      marginBottom: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: 12,
      backgroundColor: palette.card,
    },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.caption, lineHeight: 17, color: palette.muted },
    line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: PREMIUM_SPACE.xs },
    address: {
      flexGrow: 1,
      flexShrink: 1,
      alignSelf: 'center',
      fontSize: PREMIUM_TYPE.meta,
      color: palette.ink,
    },
    small: { minHeight: 44, paddingVertical: PREMIUM_SPACE.xs },
  });
