import { Text, View } from 'react-native';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { formatExpenseAmount, toWholeAmount } from '@/records/funding/expensePaymentDraft';
import { expensePaymentActionCopy, SEND_VIA_SELCOM_LABEL } from '@/records/funding/expensePaymentTexts';
import { DAILY_MONEY_CHANNEL_LABELS } from '@/records/funding/paymentChannels';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';

import { buildPaymentStyles } from '../paymentStyles';
import { FundingDashboardCard } from '../selcom-balance/FundingDashboardCard';
import { fundingReviewLines } from './expenseFunding';
import { PayFromChoice, type PayFromChoiceProps } from './PayFromChoice';

interface ExpensePaymentBlockProps extends PayFromChoiceProps {
  readonly categoryHelp: string;
}

export function ExpensePaymentBlock(props: ExpensePaymentBlockProps) {
  const { token, draft, onChange, facts, funding, categoryHelp } = props;
  const styles = useStyles(buildPaymentStyles);
  const full = formatExpenseAmount(facts.expenseAmount);
  return (
    <>
      <Channels {...props} />
      {draft.funding === 'selcom_disbursement' ? (
        <SelcomNote token={token} amount={draft.amount} />
      ) : (
        <PayFromChoice {...props} />
      )}
      <View style={styles.rows}>
        <AmountFieldWithCalculator
          label="Payment amount"
          placeholder={full ? `Payment amount (full ${full})` : 'Payment amount'}
          value={draft.amount}
          onChangeText={(amount) => onChange({ ...draft, amount: formatWholeAmountTyping(amount) })}
        />
        <Text style={styles.hint}>Default is the full expense. Change this only for a partial payment.</Text>
      </View>
      <DatePickField
        label="Payment date"
        value={draft.payDate}
        onChange={(payDate) => onChange({ ...draft, payDate })}
      />
      <View role="group" aria-label="Payment review" style={styles.innerBox}>
        <Text style={styles.strong}>Review</Text>
        {fundingReviewLines(draft, facts, funding).map(({ label, value }) => (
          <Text key={label} style={styles.text}>{`${label}: ${value}`}</Text>
        ))}
        <Text style={styles.hint}>{expensePaymentActionCopy(draft.intent)}</Text>
      </View>
      <ExpandableDetails label="Audit notes">
        {categoryHelp !== '' && <Text style={styles.hint}>{categoryHelp}</Text>}
        <Text style={styles.hint}>The supplier/bank above is the funding source. It is not a recipient or payee.</Text>
      </ExpandableDetails>
    </>
  );
}

function Channels({ draft, funding }: ExpensePaymentBlockProps) {
  const styles = useStyles(buildPaymentStyles);
  const { supplier_funds, cash_bank, selcom_disbursement } = DAILY_MONEY_CHANNEL_LABELS;
  const chosen = draft.funding === 'cash' ? 'bank' : draft.funding;
  const channels = [
    ['supplier_available_funds', supplier_funds],
    ['bank', cash_bank],
    ...(draft.intent === 'request_payment' ? ([['selcom_disbursement', selcom_disbursement]] as const) : []),
  ] as const;
  return (
    <View role="group" aria-label="Channel" style={styles.rows}>
      <Text style={styles.section}>Channel</Text>
      <View style={styles.row}>
        {channels.map(([id, label]) => (
          <ChoiceChip key={id} label={label} selected={id === chosen} onPress={() => funding.chooseChannel(id)} />
        ))}
      </View>
    </View>
  );
}

interface SelcomNoteProps extends Pick<ExpensePaymentBlockProps, 'token'> {
  readonly amount: string;
}

function SelcomNote({ token, amount }: SelcomNoteProps) {
  const styles = useStyles(buildPaymentStyles);
  return (
    <View style={styles.innerBox}>
      <Text style={styles.text}>
        {`Request only. ${SEND_VIA_SELCOM_LABEL} is a later Make payment step, permission-controlled, behind review and Confirm payment.`}
      </Text>
      <ExpandableDetails label="Selcom funding details">
        <FundingDashboardCard token={token} selectedPrincipal={Math.max(0, toWholeAmount(amount) || 0)} />
      </ExpandableDetails>
    </View>
  );
}
