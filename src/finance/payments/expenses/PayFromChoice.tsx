import { Text, View } from 'react-native';

import { formatWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import type { ExpensePaymentDraft } from '@/records/funding/expensePaymentDraft';
import { fundingSearchEmptyHint } from '@/records/funding/expensePaymentTexts';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SupplierTypeaheadSelect } from '@/ui/suppliers/SupplierTypeaheadSelect';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { buildPaymentStyles } from '../paymentStyles';
import { SupplierSelectedBalanceCard } from '../supplier-funds/SupplierSelectedBalanceCard';
import { accountFundingOptions, type ExpenseFacts, supplierFundingOptions } from './expenseFunding';
import type { ExpenseFundingState } from './useExpenseFunding';

export interface PayFromChoiceProps {
  readonly token: string | null | undefined;
  readonly draft: ExpensePaymentDraft;
  onChange(draft: ExpensePaymentDraft): void;
  readonly facts: ExpenseFacts;
  readonly funding: ExpenseFundingState;
}

export function PayFromChoice(props: PayFromChoiceProps) {
  return props.draft.sourceId && !props.funding.isChanging ? <ChosenSource {...props} /> : <SourcePicker {...props} />;
}

function ChosenSource({ draft, facts, funding }: PayFromChoiceProps) {
  const styles = useStyles(buildPaymentStyles);
  const { source, reason, balance, refreshBalance, setChanging } = funding;
  const name = draft.sourceQuery || source?.name || 'selected source';
  const supplierLabel = facts.expenseSupplierLabel?.trim();
  const supplierId = facts.expenseSupplierId?.trim();
  return (
    <View role="group" aria-label={`Pay from: ${name}`} style={styles.innerBox}>
      {supplierLabel ? <Text style={styles.hint}>{`Expense supplier: ${supplierLabel}`}</Text> : null}
      <View style={styles.head}>
        <Text style={[styles.strong, styles.headText]}>{`Pay from: ${name}`}</Text>
        <ActionButton
          tone="quiet"
          label="Change"
          accessibilityLabel="Change pay from"
          onPress={() => setChanging(true)}
        />
      </View>
      {supplierId && supplierId !== draft.sourceId.trim() ? (
        <Text style={styles.warning}>Funding source was changed from the expense supplier. Confirm before save.</Text>
      ) : null}
      {supplierId && supplierId === draft.sourceId.trim() ? (
        <Text style={styles.hint}>Default Pay from matches the expense supplier.</Text>
      ) : null}
      <Text style={styles.text}>
        {source && Number.isFinite(source.available)
          ? `${source.currency} available ${formatWhole(source.available)}. This is the funding source, not a recipient.`
          : 'This is the funding source selected above, not a recipient.'}
      </Text>
      <SupplierSelectedBalanceCard balance={balance} onRefresh={refreshBalance} />
      {reason && (
        <Text accessibilityLiveRegion="polite" style={styles.warning}>
          {reason}
        </Text>
      )}
    </View>
  );
}

function SourcePicker({ token, draft, onChange, funding }: PayFromChoiceProps) {
  const { carried, reason, setChanging } = funding;
  const { sourceId, sourceQuery } = draft;
  const isSupplier = draft.funding === 'supplier_available_funds';
  const picker = {
    label: 'Pay from',
    value: sourceQuery,
    chosen: sourceId ? { id: sourceId, label: sourceQuery } : null,
    onChangeText: (text: string) => onChange({ ...draft, sourceQuery: text, sourceId: '' }),
    onSelect: ({ id, label }: TypeaheadOption) => {
      setChanging(false);
      onChange({ ...draft, sourceId: String(id), sourceQuery: label });
    },
    emptyOptionsHint: fundingSearchEmptyHint({
      query: sourceQuery,
      searchStatus: isSupplier && sourceQuery.trim().length >= 2 ? 'empty' : undefined,
      carried: (carried?.channel === 'supplier') === isSupplier ? carried : null,
      carriedReason: reason,
    }),
  };
  return isSupplier ? (
    <SupplierTypeaheadSelect
      {...picker}
      token={token}
      placeholder="Search authorised suppliers"
      extraOptions={supplierFundingOptions(funding)}
    />
  ) : (
    <TypeaheadSelect
      {...picker}
      placeholder="Search bank or cash"
      options={accountFundingOptions(funding)}
      showInitialOnFocus
      showLoadingWhenEmpty={false}
      maxVisible={40}
    />
  );
}
