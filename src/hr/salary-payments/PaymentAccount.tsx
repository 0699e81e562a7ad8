import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import { fundingSourceCurrency } from '@/records/funding/fundingSources';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { FundingAccountPicker } from '../funding/FundingAccountPicker';
import { pickSalaryAccountSource, salaryAccountListHint } from '../funding/fundingLists';
import { DollarFields } from './DollarFields';
import type { PayrollPaymentView } from './payrollPaymentView';

interface PaymentAccountProps {
  readonly view: PayrollPaymentView;
  readonly token: string;
  readonly onMessage: ShowHrMessage;
}

const DOLLARS =
  'This salary is TZS. A USD account needs the source amount and exchange rate. Recording still does not send a transfer.';

/** Payment date, and the account that the salaries were paid from. */
export function PaymentAccount({ view, token, onMessage }: PaymentAccountProps) {
  const styles = useStyles(buildCardPageStyles);
  const { viewModel, state, payment } = view;
  const { form, lists } = state;
  const { source, gate, dateIssue } = payment;
  const account = lists.value && pickSalaryAccountSource(lists.value);
  const hint = lists.value && salaryAccountListHint(form.fundingKind, lists.value);
  const isOther = account && (source?.id !== account.id || form.seeksLinks);
  return (
    <View style={styles.card}>
      <DatePickField
        label="Actual Payment Date"
        value={form.paidOn}
        onChange={(paidOn) => viewModel.change({ paidOn })}
        // If the installment isn't due yet, the form proposes today's date.
        proposesToday={form.proposedOn < state.target.installmentDueOn}
        error={dateIssue && `${dateIssue} Choose a payment date to continue.`}
      />
      {isOther && (
        <View style={styles.row}>
          <ActionButton
            tone="plain"
            label={`Pay from ${account.name}`}
            onPress={() => viewModel.chooseSalaryAccount('new')}
          />
        </View>
      )}
      {lists.value && !account && (
        <Text style={styles.message}>SALARY ACCOUNT was not found. No new supplier was created.</Text>
      )}
      {hint !== '' && <Text style={styles.message}>{hint}</Text>}
      {gate.highlight === 'funding' && !source && (
        <Text style={styles.message}>Funding account needs a list selection.</Text>
      )}
      <FundingAccountPicker
        token={token}
        includeCash
        selected={source}
        onSelect={viewModel.chooseSource}
        onMessage={onMessage}
      />
      {fundingSourceCurrency(source?.currency) === 'USD' && (
        <DollarFields hint={DOLLARS} dollars={form.dollars} onChange={(dollars) => viewModel.change({ dollars })} />
      )}
      {[payment.usdIssue, payment.balanceIssue].filter(Boolean).map((issue) => (
        <Text key={issue} style={styles.message}>
          {issue}
        </Text>
      ))}
    </View>
  );
}
