import { type StyleProp, Text, View, type ViewStyle } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { buildPaymentStyles } from '../paymentStyles';
import { buildFundingTransfer, findSavedFundingTransfer, isSameFundingTransfer } from './fundingDraft';
import type { FundingState } from './fundingInternals';
import {
  compactFundingSummary,
  formatMoneyInCurrency,
  fundingReviewNote,
  type SelcomFundingSourceRow,
} from './fundingRules';
import type { FundingViewModel } from './fundingViewModel';

interface FundingReviewProps {
  readonly viewModel: FundingViewModel;
  readonly state: FundingState;
  readonly source: SelcomFundingSourceRow;
  readonly mayRecord: boolean;
  readonly buttons: StyleProp<ViewStyle>;
}

export function FundingReview({ viewModel, state, source, mayRecord, buttons }: FundingReviewProps) {
  const styles = useStyles(buildPaymentStyles);
  const { draft, running } = state;
  const { title, available } = compactFundingSummary(source);
  const note = fundingReviewNote(mayRecord, draft.proof);
  const { amount, date, reference } = buildFundingTransfer(draft);
  const proof = draft.proof.trim();
  return (
    <>
      <Text role="heading" style={styles.strong}>
        Review transfer
      </Text>
      <Text style={styles.text}>{title || draft.sourceName}</Text>
      <Text style={styles.text}>{available}</Text>
      <Text
        style={styles.strong}
      >{`Amount ${formatMoneyInCurrency(source.currency, amount)} · ${date} · ${reference}`}</Text>
      <Text style={proof ? styles.text : styles.hint}>{proof ? `Proof ${proof}` : 'No proof attached.'}</Text>
      <EarlierTransfer state={state} currency={source.currency} />
      {note !== '' && <Text style={styles.hint}>{note}</Text>}
      <View style={buttons}>
        <ActionButton tone="plain" label="Edit" onPress={() => viewModel.change({ reviewing: false })} />
        {mayRecord && (
          <>
            <ActionButton
              tone="plain"
              label="Save pending"
              accessibilityLabel={running === 'pending' ? 'Recording…' : undefined}
              busy={running === 'pending'}
              disabled={running !== ''}
              onPress={() => void viewModel.record(false)}
            />
            <ActionButton
              label="Confirm received"
              accessibilityLabel={running === 'confirm' ? 'Confirming…' : undefined}
              busy={running === 'confirm'}
              disabled={running !== ''}
              onPress={() => void viewModel.record(true)}
            />
          </>
        )}
      </View>
    </>
  );
}

/** Warns if the draft's transfer, or a different one with the same id, is already recorded. */
function EarlierTransfer({ state, currency }: { readonly state: FundingState; readonly currency: string }) {
  const styles = useStyles(buildPaymentStyles);
  const { draft } = state;
  const records = state.records ?? [];
  const held = findSavedFundingTransfer(draft, records);
  if (!held) return null;
  const isAnother = !isSameFundingTransfer(held, buildFundingTransfer(draft));
  const status = records.find(({ submissionId }) => submissionId === draft.submissionId)?.status ?? 'recorded';
  const facts = `${formatMoneyInCurrency(currency, held.amount)} · ${held.date} · ${held.reference}`;
  return (
    <Text style={styles.warning}>
      {isAnother
        ? `${facts} was recorded before. This is another transfer, with a submission id of its own.`
        : `This transfer is already recorded. Status: ${status}.`}
    </Text>
  );
}
