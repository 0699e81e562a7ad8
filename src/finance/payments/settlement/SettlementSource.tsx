import { Text, View } from 'react-native';
import { joinFilled } from '@/core/json/recordFields';
import { formatShillingsOrDash } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { selcomDisbursementAccountNumber } from '@/records/funding/disbursementAccount';
import type { FundingSource } from '@/records/funding/fundingSources';
import { DAILY_MONEY_CHANNEL_LABELS } from '@/records/funding/paymentChannels';
import { settlementAccountOptions } from '@/records/funding/settlementAccounts';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { buildPaymentStyles } from '../paymentStyles';
import { FundingDashboardCard } from '../selcom-balance/FundingDashboardCard';
import { hasInsufficientSupplierFunds, type ObligationPayForm, type SupplierFundsAction } from './obligationPay';
import type { SettlementFunding } from './settlementRequest';

interface SettlementSourceProps {
  readonly token: string | null | undefined;
  readonly form: ObligationPayForm;
  change(changed: Partial<ObligationPayForm>): void;
  readonly principal: number;
  /** Null if unknown. */
  readonly supplierAvailable: number | null;
  readonly accounts: readonly FundingSource[];
}

const CHANNELS: readonly (readonly [SettlementFunding, string])[] = [
  ['supplier_available_funds', DAILY_MONEY_CHANNEL_LABELS.supplier_funds],
  ['cash_bank', DAILY_MONEY_CHANNEL_LABELS.cash_bank],
  ['selcom_disbursement', DAILY_MONEY_CHANNEL_LABELS.selcom_disbursement],
];
const SUPPLIER_ACTIONS: readonly (readonly [SupplierFundsAction, string])[] = [
  ['record_delivered', 'Record payment already delivered'],
  ['request_supplier', 'Request supplier to pay'],
  ['execute', 'Use available funds now'],
];

export function SettlementSource(props: SettlementSourceProps) {
  const styles = useStyles(buildPaymentStyles);
  const { token, form, change, principal } = props;
  return (
    <>
      <View role="group" aria-label="Pay from" style={styles.row}>
        {CHANNELS.map(([funding, label]) => (
          <ChoiceChip
            key={funding}
            label={label}
            selected={funding === form.funding}
            onPress={() => change({ funding })}
          />
        ))}
      </View>
      {form.funding === 'supplier_available_funds' && <SupplierFunds {...props} />}
      {form.funding === 'cash_bank' && <AccountPicker {...props} />}
      {form.funding === 'selcom_disbursement' && (
        <>
          <Text style={styles.text}>
            {joinFilled(['Pay from Selcom disbursement', selcomDisbursementAccountNumber()], ' · ')}
          </Text>
          <FundingDashboardCard view="compact" token={token} selectedPrincipal={principal || 0} />
        </>
      )}
    </>
  );
}

function SupplierFunds({ form, change, principal, supplierAvailable }: SettlementSourceProps) {
  const styles = useStyles(buildPaymentStyles);
  return (
    <View style={styles.rows}>
      <Text style={styles.text}>
        {`Supplier available funds ${formatShillingsOrDash(supplierAvailable)}. Zero blocks this source only.`}
      </Text>
      {supplierAvailable !== null && hasInsufficientSupplierFunds(form.funding, principal, supplierAvailable) && (
        <FieldError message="Supplier funds are not enough. Choose Cash/Bank or Selcom." />
      )}
      <View style={styles.row}>
        {SUPPLIER_ACTIONS.map(([supplierAction, label]) => (
          <ChoiceChip
            key={supplierAction}
            label={label}
            selected={supplierAction === form.supplierAction}
            onPress={() => change({ supplierAction })}
          />
        ))}
      </View>
      {form.supplierAction === 'record_delivered' && (
        <FormTextField
          placeholder="Reference / evidence"
          value={form.reference}
          onChangeText={(reference) => change({ reference })}
        />
      )}
    </View>
  );
}

function AccountPicker({ form, change, accounts }: SettlementSourceProps) {
  const { accountId, accountText } = form;
  return (
    <TypeaheadSelect
      label="Cash/Bank account"
      placeholder="Search source"
      options={settlementAccountOptions(accounts, 'TZS')}
      showInitialOnFocus
      showLoadingWhenEmpty={false}
      emptyOptionsHint="No matching funded source."
      value={accountText}
      chosen={accountId ? { id: accountId, label: accountText } : null}
      onChangeText={(text) => change({ accountText: text, accountId: '' })}
      onSelect={({ id, label }) => change({ accountId: String(id), accountText: label })}
    />
  );
}
