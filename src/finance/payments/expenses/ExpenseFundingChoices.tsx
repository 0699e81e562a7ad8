import type { ReactNode } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import type { ExpensePaymentDraft, PaymentIntent } from '@/records/funding/expensePaymentDraft';
import { expensePaymentActionCopy, RECORD_PAYMENT_LABEL } from '@/records/funding/expensePaymentTexts';
import type { FundingSource } from '@/records/funding/fundingSources';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';

import { buildPaymentStyles } from '../paymentStyles';
import { ExpensePaymentBlock } from './ExpensePaymentBlock';
import type { ExpenseFacts } from './expenseFunding';
import { useExpenseFunding } from './useExpenseFunding';

interface ExpenseFundingChoicesProps extends ExpenseFacts {
  readonly token: string | null | undefined;
  /** The form keeps this draft, and adds `expensePaymentPayload` to what it sends. */
  readonly draft: ExpensePaymentDraft;
  onChange(draft: ExpensePaymentDraft): void;
  /** Create them with `rowsToFundingSources`. */
  readonly sources: readonly FundingSource[];
  readonly allowRecordPayment?: boolean;
  /** The form's recipient picker. With it, a payment request doesn't ask yet where the money comes from. */
  readonly payTo?: ReactNode;
  /** Explains how the expense is booked. */
  readonly categoryHelp?: string;
  readonly compact?: boolean;
  /** Identifies the form among unconfirmed submissions. Empty if it wasn't sent yet. */
  readonly formKey?: string;
}

const INTENTS: readonly (readonly [PaymentIntent, string])[] = [
  ['unpaid', 'Unpaid'],
  ['request_payment', 'Post & Request payment'],
  ['record_payment', RECORD_PAYMENT_LABEL],
];

/** Last part of an expense form: whether the expense is unpaid, should be paid or is already paid, and from where. */
export function ExpenseFundingChoices({
  token,
  draft,
  onChange,
  sources,
  allowRecordPayment = true,
  payTo,
  categoryHelp = '',
  compact = false,
  formKey,
  ...facts
}: ExpenseFundingChoicesProps) {
  const styles = useStyles(buildPaymentStyles);
  const { intent } = draft;
  const isRequest = intent === 'request_payment';
  const isShown = intent === 'record_payment' || (isRequest && !payTo);
  const funding = useExpenseFunding({ token, draft, onChange, sources, facts, isShown, formKey });
  return (
    <View role="group" aria-label="Expense payment choices" style={[styles.box, compact && styles.compact]}>
      <Text style={styles.title}>After this cost</Text>
      <View style={styles.row}>
        {INTENTS.filter(([id]) => allowRecordPayment || id !== 'record_payment').map(([id, label]) => (
          <ChoiceChip key={id} label={label} selected={id === intent} onPress={() => funding.chooseIntent(id)} />
        ))}
      </View>
      <Text style={styles.hint}>{expensePaymentActionCopy(intent)}</Text>
      {isRequest && payTo}
      {isShown && (
        <ExpensePaymentBlock
          token={token}
          draft={draft}
          onChange={onChange}
          facts={facts}
          funding={funding}
          categoryHelp={categoryHelp}
        />
      )}
    </View>
  );
}
