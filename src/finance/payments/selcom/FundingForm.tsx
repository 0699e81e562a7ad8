/*
 * Collects the details of a transfer that was already made, before the user reviews it. The form
 * keeps no values of its own: each field shows the draft and sends its change to viewModel.change,
 * so typed text appears only once a new draft is passed in. The draft and the source are checked
 * again at each render, which decides on the messages and on whether the review button works.
 */
import { Text } from 'react-native';

import { formatDecimalAmountTyping, formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { buildPaymentStyles } from '../paymentStyles';
import type { SelcomFundingDraft } from './fundingDraft';
import {
  formatMoneyInCurrency,
  fundingAmountIssue,
  fundingReviewReady,
  reviewDisabledReason,
  type SelcomFundingSourceRow,
} from './fundingRules';
import type { FundingViewModel } from './fundingViewModel';

interface FundingFormProps {
  readonly viewModel: FundingViewModel;
  readonly draft: SelcomFundingDraft;
  readonly source: SelcomFundingSourceRow;
}

export function FundingForm({ viewModel, draft, source }: FundingFormProps) {
  const styles = useStyles(buildPaymentStyles);
  const { currency, available } = source;
  // An empty string means that the amount is acceptable. Otherwise the issue appears at the field
  // and the hint with the available balance disappears, so the two never show together.
  const issue = fundingAmountIssue(draft.amount, source);
  // Holds text, not a boolean: the button works only if it is empty. The same value goes to
  // reviewDisabledReason for the message below the button.
  const obstacle = fundingReviewReady(draft, source);
  // Must agree with amountFormat below, which tests the same currency: TZS takes whole amounts,
  // while USD, for example, takes decimals. The draft stores the formatted text, not a number.
  const formatTyping = currency === 'TZS' ? formatWholeAmountTyping : formatDecimalAmountTyping;
  return (
    <>
      <AmountFieldWithCalculator
        label="Amount"
        placeholder="Amount already transferred"
        accessibilityLabel="Amount"
        amountFormat={currency === 'TZS' ? 'whole' : 'decimal'}
        value={draft.amount}
        onChangeText={(amount) => viewModel.change({ amount: formatTyping(amount) })}
        error={issue || null}
      />
      {issue === '' && <Text style={styles.hint}>{`Available ${formatMoneyInCurrency(currency, available)}.`}</Text>}
      <DatePickField
        proposesToday
        label="Transfer date"
        value={draft.date}
        onChange={(date) => viewModel.change({ date })}
      />
      <FormTextField
        label="Reference (Required)"
        placeholder="Bank/supplier reference"
        accessibilityLabel="Reference required"
        autoCapitalize="characters"
        autoCorrect={false}
        value={draft.reference}
        onChangeText={(reference) => viewModel.change({ reference })}
      />
      <Text style={styles.hint}>The bank or supplier slip number is required so this transfer can be found later.</Text>
      <FormTextField
        label="Proof (optional)"
        placeholder="Optional proof filename"
        autoCapitalize="none"
        value={draft.proof}
        onChangeText={(proof) => viewModel.change({ proof })}
      />
      <ActionButton label="Review transfer" disabled={obstacle !== ''} onPress={viewModel.review} />
      <FieldError message={reviewDisabledReason(obstacle)} />
    </>
  );
}
