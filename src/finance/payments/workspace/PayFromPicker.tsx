import { View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { fundingPickerOptions } from '@/records/funding/fundingPicker';
import { DAILY_MONEY_CHANNEL_LABELS } from '@/records/funding/paymentChannels';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { buildPaymentStyles } from '../paymentStyles';
import type { SettlementFunding } from '../settlement/settlementRequest';
import { usePaymentDesk } from './paymentDesk';
import type { PaymentReview } from './paymentReview';
import { supplierSources } from './paymentState';
import { NO_SUPPLIER_FUND } from './reviewGate';

const CHANNELS: readonly (readonly [SettlementFunding, string])[] = [
  ['supplier_available_funds', DAILY_MONEY_CHANNEL_LABELS.supplier_funds],
  ['cash_bank', DAILY_MONEY_CHANNEL_LABELS.cash_bank],
  ['selcom_disbursement', DAILY_MONEY_CHANNEL_LABELS.selcom_disbursement],
];

/** The channel that pays, and the supplier or the account behind it. */
export function PayFromPicker({ review }: { readonly review: PaymentReview }) {
  const styles = useStyles(buildPaymentStyles);
  const { desk, state } = usePaymentDesk();
  const { funding, sourceId, sourceText, accounts } = state;
  const { gate, items } = review;
  const isSupplier = gate.showSupplierPicker;
  const sources = isSupplier ? supplierSources(items) : accounts;
  const noSources = isSupplier ? NO_SUPPLIER_FUND : 'No matching funded source.';
  return (
    <>
      <View role="group" aria-label="Pay from" style={styles.row}>
        {CHANNELS.map(([channel, label]) => (
          <ChoiceChip
            key={channel}
            label={label}
            selected={channel === funding}
            onPress={() => desk.payFrom(channel)}
          />
        ))}
      </View>
      {(isSupplier || gate.showCashPicker) && (
        <TypeaheadSelect
          label={`Pay from · ${isSupplier ? 'supplier funds' : 'Cash/Bank'}`}
          placeholder={isSupplier ? 'Choose supplier funds source' : 'Choose Cash/Bank account'}
          options={fundingPickerOptions(sources)}
          showInitialOnFocus
          showLoadingWhenEmpty={false}
          maxVisible={25}
          emptyOptionsHint={sources.length === 0 ? noSources : 'No matching record.'}
          value={sourceText}
          chosen={sourceId ? { id: sourceId, label: sourceText } : null}
          onChangeText={desk.typeSource}
          onSelect={({ id, label }) => desk.chooseSource(String(id), label)}
        />
      )}
    </>
  );
}
