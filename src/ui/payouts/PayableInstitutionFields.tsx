import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { type PayableInstitutionDraft, prepareDestinationDraft } from '@/records/payouts/destinationDraft';
import type { DestinationField } from '@/records/payouts/destinationRules';
import { findInstitution, type PayoutChannel, searchInstitutions } from '@/records/payouts/institutions';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildFieldStyles } from '@/ui/inputs/fieldStyles';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

interface PayableInstitutionFieldsProps {
  /** Bank or mobile money. A caller that changes it has to empty `value`, too. */
  readonly channel: PayoutChannel;
  readonly value: PayableInstitutionDraft;
  onChange(value: PayableInstitutionDraft): void;
  /** An error from the caller, such as a failed save. */
  readonly error?: string;
  readonly busy?: boolean;
  /** False for an account that is only used for one payment. There is then no field for a nickname. */
  readonly isKept?: boolean;
  readonly saveLabel?: string;
  /** Gets the new account once all fields are valid. Without this, there is no save button. */
  onSave?(value: PayableInstitutionDraft): void;
  /** More buttons after the save button. */
  readonly extraActions?: ReactNode;
  /** An additional text for accounts that are saved for later. */
  readonly details?: string;
}

function wordsOf(channel: PayoutChannel, t: ReturnType<typeof useDriverLanguage>['t']) {
  return channel === 'bank'
    ? {
        choose: t('Chagua benki', 'Choose bank'),
        search: t('Tafuta NMB, CRDB, Selcom…', 'Search NMB, CRDB, Selcom…'),
        none: t('Hakuna benki yenye jina hilo.', 'No supported bank matches that name.'),
        account: t('Namba ya akaunti', 'Account number'),
        accountExample: t('Namba ya akaunti', 'Account number'),
        holder: t('Jina la mwenye akaunti', 'Account holder name'),
        holderExample: t('Jina lililo kwenye akaunti', 'Name on the account'),
      }
    : {
        choose: t('Chagua mtandao wa simu', 'Choose mobile network'),
        search: t('Tafuta Mixx by Yas, M-Pesa, Airtel…', 'Search Mixx by Yas, M-Pesa, Airtel…'),
        none: t('Hakuna mtandao wenye jina hilo.', 'No supported mobile network matches that name.'),
        account: t('Namba ya simu', 'Mobile number'),
        accountExample: '07XXXXXXXX',
        holder: t('Jina la mwenye namba (si lazima)', 'Account holder name (optional)'),
        holderExample: t('Jina lililosajiliwa, kama unalijua', 'Registered name, if known'),
      };
}

function problemInSwahili(field: DestinationField, channel: PayoutChannel, example: string): string {
  const isBank = channel === 'bank';
  switch (field) {
    case 'institution':
      return isBank ? 'Chagua benki kwenye orodha.' : 'Chagua mtandao wa simu kwenye orodha.';
    case 'account':
      return `${isBank ? 'Namba ya akaunti' : 'Namba ya simu'} si sahihi. Mfano ${example}.`;
    case 'holder':
      return 'Andika jina la mwenye akaunti.';
  }
}

/** The fields for a new payout account. They save nothing and don't check who owns the account. */
export function PayableInstitutionFields({
  channel,
  value,
  onChange,
  error = '',
  busy = false,
  isKept = true,
  saveLabel,
  onSave,
  extraActions,
  details,
}: PayableInstitutionFieldsProps) {
  const styles = useStyles(buildFieldStyles);
  const { t, lang } = useDriverLanguage();
  const words = wordsOf(channel, t);
  const [problem, setProblem] = useState('');
  const institution = findInstitution(value.institutionCode);
  // The list of banks and networks only has English labels.
  const accountLabel = (lang === 'en' && institution?.accountLabel) || words.account;
  const accountExample = institution?.accountExample ?? words.accountExample;

  const save = () => {
    const check = prepareDestinationDraft(channel, value);
    setProblem(check.ok ? '' : t(problemInSwahili(check.field, channel, accountExample), check.message));
    if (check.ok) onSave?.(check.draft);
  };

  return (
    <View role="group" aria-label={words.choose} style={layout.fields}>
      <InstitutionPicker
        key={channel}
        channel={channel}
        value={value}
        onChange={(next) => {
          setProblem('');
          onChange(next);
        }}
      />
      <FormTextField
        label={accountLabel}
        placeholder={accountExample}
        keyboardType="phone-pad"
        autoComplete="tel"
        value={value.account}
        onChangeText={(account) => onChange({ ...value, account })}
      />
      <FormTextField
        label={words.holder}
        placeholder={words.holderExample}
        autoCapitalize="words"
        value={value.holder}
        onChangeText={(holder) => onChange({ ...value, holder })}
      />
      {isKept && (
        <FormTextField
          label={t('Jina fupi (si lazima)', 'Nickname (optional)')}
          placeholder={t('Yangu, Nyumbani', 'Yard, Office, Driver')}
          value={value.nickname}
          onChangeText={(nickname) => onChange({ ...value, nickname })}
        />
      )}
      <FieldError message={problem || error} />
      {(onSave || extraActions) && (
        <View style={layout.actions}>
          {onSave && <ActionButton label={saveLabel ?? t('Hifadhi', 'Save favourite')} busy={busy} onPress={save} />}
          {extraActions}
        </View>
      )}
      {isKept && (
        <ExpandableDetails label={t('Maelezo', 'Details')}>
          <Text style={styles.hint}>
            {t(
              'Kuhifadhi namba hakumaanishi kwamba umelipwa. Ofisi itaithibitisha kabla ya kulipa.',
              'Saving stores unverified details. Selecting a bank or network does not look up Selcom. Verification stays on payment review. Submitted requests keep a snapshot.',
            )}
          </Text>
          {details && <Text style={styles.hint}>{details}</Text>}
          {institution && (
            <Text style={styles.hint}>
              {t(
                `Mfano wa ${accountLabel.toLowerCase()}: ${accountExample}.`,
                `${accountLabel} example ${accountExample}.`,
              )}
            </Text>
          )}
        </ExpandableDetails>
      )}
    </View>
  );
}

function InstitutionPicker({
  channel,
  value,
  onChange,
}: Pick<PayableInstitutionFieldsProps, 'channel' | 'value' | 'onChange'>) {
  const { t } = useDriverLanguage();
  const words = wordsOf(channel, t);
  const [typed, setTyped] = useState('');
  const { institutionCode, institutionName } = value;
  const text = institutionCode ? institutionName : typed;
  return (
    <TypeaheadSelect
      label={words.choose}
      placeholder={words.search}
      emptyOptionsHint={words.none}
      options={searchInstitutions(text, channel).map(({ code, name }) => ({ id: code, label: name }))}
      filtered
      takesNamed
      showInitialOnFocus
      showLoadingWhenEmpty={false}
      maxVisible={10}
      nativePresentation="inline"
      webPresentation="inline"
      value={text}
      chosen={institutionCode ? { id: institutionCode, label: institutionName } : null}
      onChangeText={(next) => {
        setTyped(next);
        if (institutionCode && next !== institutionName) {
          onChange({ ...value, institutionCode: '', institutionName: '' });
        }
      }}
      onSelect={({ id }) => {
        const picked = findInstitution(String(id));
        if (picked) onChange({ ...value, institutionCode: picked.code, institutionName: picked.name });
      }}
    />
  );
}

const layout = StyleSheet.create({
  fields: { gap: PREMIUM_SPACE.md },
  actions: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
});
