import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import type { HrMessage } from '@/hr/shell/hrShell';
import { salaryAccountChoiceLabel } from '@/records/funding/fundingPicker';
import { type FundingSource, fundingSourceCurrency } from '@/records/funding/fundingSources';
import { salaryFundingLine } from '@/records/payroll/salaryPaymentSteps';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { DollarFields } from './DollarFields';
import { FundingAccountPicker } from './FundingAccountPicker';
import { fundingMoney, pickSalaryAccountSource, salaryAccountListHint } from './fundingLists';
import type { AccountFigures } from './paymentState';
import type { PaymentView } from './paymentView';

interface PaymentAccountProps {
  readonly view: PaymentView;
  readonly token: string;
  readonly onMessage: HrMessage;
}

const DOLLARS =
  'This salary is TZS. A USD account needs the source amount and exchange rate. Recording still does not send a transfer.';

/** When the salaries were paid, and from which account. */
export function PaymentAccount({ view, token, onMessage }: PaymentAccountProps) {
  const styles = useStyles(buildCardPageStyles);
  const { desk, state, payment } = view;
  const { form, lists } = state;
  const { source, gate, dateIssue } = payment;
  const account = lists.value && pickSalaryAccountSource(lists.value);
  const hint = lists.value && salaryAccountListHint(form.fundingKind, lists.value);
  const line = fundingLine(source, payment.figures);
  return (
    <View style={styles.card}>
      <DatePickField
        label="Actual Payment Date"
        value={form.paidOn}
        onChange={(paidOn) => desk.change({ paidOn })}
        error={dateIssue && `${dateIssue} Choose a payment date to continue.`}
      />
      {account ? (
        <View style={styles.row}>
          <ChoiceChip
            label={accountLabel(account)}
            selected={source?.id === account.id}
            onPress={() => desk.chooseSalaryAccount('new')}
          />
        </View>
      ) : (
        lists.value && <Text style={styles.message}>SALARY ACCOUNT was not found. No new supplier was created.</Text>
      )}
      {hint !== '' && <Text style={styles.message}>{hint}</Text>}
      {gate.highlight === 'funding' && !source && (
        <Text style={styles.message}>Funding account needs a list selection.</Text>
      )}
      <FundingAccountPicker
        token={token}
        amount={payment.debit}
        includeCash
        selected={source}
        onSelect={desk.chooseSource}
        onMessage={onMessage}
      />
      {fundingSourceCurrency(source?.currency) === 'USD' && (
        <DollarFields hint={DOLLARS} dollars={form.dollars} onChange={(dollars) => desk.change({ dollars })} />
      )}
      <Text style={line.short ? styles.error : styles.strong}>{line.text}</Text>
      {[payment.usdIssue, payment.balanceIssue].filter(Boolean).map((issue) => (
        <Text key={issue} style={styles.message}>
          {issue}
        </Text>
      ))}
    </View>
  );
}

/** An account in dollars says so. */
function accountLabel(account: FundingSource): string {
  if (fundingSourceCurrency(account.currency) !== 'USD') return salaryAccountChoiceLabel(account);
  return `${account.name} · available ${fundingMoney(account.available, account.currency)}`;
}

function fundingLine(source: FundingSource | null, { available, deducted }: AccountFigures) {
  if (source && available !== null && deducted === null) {
    const text = `${source.name}: available ${fundingMoney(available, source.currency)}. Enter the dollars that it pays.`;
    return { text, short: false };
  }
  // In cents for dollars: the line counts in whole numbers.
  const parts = fundingSourceCurrency(source?.currency) === 'USD' ? 100 : 1;
  return salaryFundingLine(
    {
      sourceName: source?.name,
      available: available === null ? null : available * parts,
      deducted: (deducted ?? 0) * parts,
    },
    (amount) => fundingMoney(amount / parts, source?.currency),
  );
}
