import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';

import { StepButton } from './StepButton';
import type { StaffExpenseViewModel } from './staffExpenseViewModel';

const CHANNELS = [
  { id: 'internal', label: 'Internal funds' },
  { id: 'selcom', label: 'Selcom (preview only)' },
] as const;

/** Requests a transfer between two of the user's suppliers. */
export function TransferRequestForm({ viewModel }: { readonly viewModel: StaffExpenseViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const { transfer, suppliers, message } = useStore(viewModel.store);
  const { changeTransfer } = viewModel;
  const sides = (word: string) => (suppliers.value ?? []).map(({ id, label }) => ({ id, label: `${word} ${label}` }));
  return (
    <View role="group" aria-label="Supplier balance transfer" style={styles.card}>
      <Text role="heading" style={styles.heading}>
        3. Request supplier balance transfer
      </Text>
      <Text style={styles.hint}>This is not expense settlement. Submit creates a pending approval only.</Text>
      <CompactChoiceRow
        label="Pays"
        value={transfer.from}
        options={sides('From')}
        onChange={(from) => changeTransfer({ from })}
      />
      <CompactChoiceRow
        label="Receives"
        value={transfer.to}
        options={sides('To')}
        onChange={(to) => changeTransfer({ to })}
      />
      <View style={styles.fields}>
        <FormTextField
          label="Amount"
          number="whole"
          value={transfer.amount}
          onChangeText={(text) => changeTransfer({ amount: formatWholeAmountTyping(text) })}
          containerStyle={styles.small}
        />
        <FormTextField
          label="Reason"
          value={transfer.reason}
          onChangeText={(reason) => changeTransfer({ reason })}
          containerStyle={styles.field}
        />
      </View>
      <CompactChoiceRow
        label="Channel"
        value={transfer.channel}
        options={CHANNELS}
        onChange={(channel) => changeTransfer({ channel })}
      />
      {message.at === 'transfer' && <Notice message={message} />}
      <View style={styles.row}>
        <StepButton
          viewModel={viewModel}
          place="transfer"
          step="transfer"
          label="Submit transfer request"
          onPress={viewModel.requestTransfer}
        />
      </View>
    </View>
  );
}
