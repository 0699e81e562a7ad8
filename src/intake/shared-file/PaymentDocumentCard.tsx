/*
 * Lets the user correct what was read from a payment slip or receipt and then choose where to
 * record it. The fields write to the view model under the paper's key, and the buttons below
 * receive the same paper along with the possible modules. The kind of paper decides which fields
 * and labels appear.
 */
import { Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { RecordDocumentButtons, type RecordingModule } from './RecordDocumentButtons';
import { type SharedFileDocumentProps, SharedFileField } from './SharedFileField';

const TAKERS: readonly RecordingModule[] = [
  { moduleId: 'bank-transfers', label: 'Balance Transfer' },
  { moduleId: 'personal-expenses', label: 'Personal Expenses' },
];

/** A payment slip or receipt. */
export function PaymentDocumentCard({ viewModel, paper, onDone }: SharedFileDocumentProps & { onDone(): void }) {
  const styles = useStyles(buildCardPageStyles);
  const { kind, bankLabel, fromLabel, toLabel, transactionId, amountNote } = paper.intake;
  // A receipt shows the recipient, account and status even if they weren't read, so that the user
  // can fill them in. Other slips leave them out.
  const isReceipt = kind === 'transaction_receipt';
  // A missing name becomes an empty entry here. If no names are left, or if amountNote already
  // contains "Guess from", the guess isn't shown.
  const names = joinFilled([fromLabel ? `from ${fromLabel}` : '', toLabel ? `to ${toLabel}` : ''], ', ');
  // Spread into the fields and the buttons, so that they work on the same paper and view model.
  const at = { viewModel, paper };
  return (
    <View style={styles.card}>
      {amountNote && <Text style={styles.message}>{amountNote}</Text>}
      {names !== '' && !amountNote?.includes('Guess from') && (
        <Text style={styles.message}>{`Guess from the name on the slip: ${names}. Confirm it before saving.`}</Text>
      )}
      <View style={styles.fields}>
        <SharedFileField {...at} field="amount" label="Amount" holds="amount" />
        <SharedFileField {...at} field="currency" label="Currency" />
        <SharedFileField {...at} field="date" label={isReceipt ? 'Date / time' : 'Date'} holds="day" />
        <SharedFileField {...at} field="reference" label={isReceipt ? 'Reference ID' : 'Reference'} />
        {(isReceipt || bankLabel !== undefined) && <SharedFileField {...at} field="bankLabel" label="Bank" />}
        {(isReceipt || transactionId !== undefined) && (
          <SharedFileField {...at} field="transactionId" label="Transaction ID" />
        )}
        {isReceipt && <SharedFileField {...at} field="toLabel" label="Recipient" />}
        {isReceipt && <SharedFileField {...at} field="accountNumber" label="Account" />}
        {isReceipt && <SharedFileField {...at} field="status" label="Status" />}
      </View>
      <RecordDocumentButtons {...at} takers={TAKERS} onDone={onDone} />
    </View>
  );
}
