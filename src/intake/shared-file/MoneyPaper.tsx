/*
 * Shows what was read from a payment slip or receipt for correction, and offers the modules that
 * can record it. A receipt gets the full set of fields, while another slip shows the bank and
 * transaction ID only if they were read. Names found on the slip are presented as a guess to be
 * confirmed.
 */
import { Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { HandOverButtons, type Taker } from './HandOverButtons';
import { PaperField, type PaperProps } from './PaperField';

/**
 * The order matters: HandOverButtons highlights the first module that the role may use. If Balance
 * Transfer is ruled out, Personal Expenses takes that place.
 */
const TAKERS: readonly Taker[] = [
  { moduleId: 'bank-transfers', label: 'Balance Transfer' },
  { moduleId: 'personal-expenses', label: 'Personal Expenses' },
];

/** A payment slip or receipt. */
export function MoneyPaper({ viewModel, paper, onDone }: PaperProps & { onDone(): void }) {
  const styles = useStyles(buildCardPageStyles);
  const { kind, bankLabel, fromLabel, toLabel, transactionId, amountNote } = paper.intake;
  const isReceipt = kind === 'transaction_receipt';
  // With both names this reads like "from Main, to Savings". It is left out below if amountNote
  // already contains "Guess from", so that the user isn't told of a guess twice.
  const names = joinFilled([fromLabel ? `from ${fromLabel}` : '', toLabel ? `to ${toLabel}` : ''], ', ');
  const at = { viewModel, paper };
  return (
    <View style={styles.card}>
      {amountNote && <Text style={styles.message}>{amountNote}</Text>}
      {names !== '' && !amountNote?.includes('Guess from') && (
        <Text style={styles.message}>{`Guess from the name on the slip: ${names}. Confirm it before saving.`}</Text>
      )}
      <View style={styles.fields}>
        <PaperField {...at} field="amount" label="Amount" holds="amount" />
        <PaperField {...at} field="currency" label="Currency" />
        <PaperField {...at} field="date" label={isReceipt ? 'Date / time' : 'Date'} holds="day" />
        <PaperField {...at} field="reference" label={isReceipt ? 'Reference ID' : 'Reference'} />
        {(isReceipt || bankLabel !== undefined) && <PaperField {...at} field="bankLabel" label="Bank" />}
        {(isReceipt || transactionId !== undefined) && (
          <PaperField {...at} field="transactionId" label="Transaction ID" />
        )}
        {isReceipt && <PaperField {...at} field="toLabel" label="Recipient" />}
        {isReceipt && <PaperField {...at} field="accountNumber" label="Account" />}
        {isReceipt && <PaperField {...at} field="status" label="Status" />}
      </View>
      <HandOverButtons {...at} takers={TAKERS} onDone={onDone} />
    </View>
  );
}
