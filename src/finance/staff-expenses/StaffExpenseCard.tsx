import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { businessDay } from '@/core/time/businessTime';
import { useCurrentDay } from '@/core/time/useCurrentDay';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';

import { ExpenseFundingChoices } from '../payments/expenses/ExpenseFundingChoices';
import { paymentDraft } from './moneyRequests';
import { ApproveOrReject, StepButton } from './StepButton';
import {
  canRequestExpensePayment,
  canSubmitStaffExpense,
  formatStaffExpenseDetails,
  type StaffExpenseLine,
} from './staffExpenseLine';
import type { StaffExpenseViewModel } from './staffExpenseViewModel';

interface LineProps {
  readonly viewModel: StaffExpenseViewModel;
  readonly line: StaffExpenseLine;
}

export function StaffExpenseCard({ viewModel, line, token }: LineProps & { readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const told = useStore(viewModel.store, (state) => state.message);
  const { enters, approvesExpenses } = viewModel.rights;
  return (
    <View role="group" aria-label={line.item} style={styles.card}>
      <View>
        <Text style={styles.strong}>{line.item}</Text>
        {formatStaffExpenseDetails(line).map((fact) => (
          <Text key={fact} style={styles.text}>
            {fact}
          </Text>
        ))}
      </View>
      {line.rejectReason !== '' && <Text style={styles.error}>{`Reason: ${line.rejectReason}`}</Text>}
      {told.at === line.id && <Notice message={told} />}
      {enters && canSubmitStaffExpense(line) && (
        <View style={styles.row}>
          <StepButton
            viewModel={viewModel}
            place={line.id}
            step="submit"
            label="Submit for expense approval"
            onPress={() => viewModel.submitLine(line)}
          />
        </View>
      )}
      {approvesExpenses && line.status === 'waiting_approval' && (
        <View style={styles.row}>
          <ApproveOrReject
            viewModel={viewModel}
            place={line.id}
            labels={['Expense approval', 'Reject expense']}
            onPress={(verb) => viewModel.decideLine(line, verb)}
          />
        </View>
      )}
      {enters && canRequestExpensePayment(line) && <PaymentBlock viewModel={viewModel} line={line} token={token} />}
    </View>
  );
}

/** Requests a full or partial payment of a booked expense. */
function PaymentBlock({ viewModel, line, token }: LineProps & { readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const typed = useStore(viewModel.store, ({ payments }) => payments[line.id]);
  const draft = paymentDraft(typed, useCurrentDay(businessDay));
  return (
    <>
      <ExpandableDetails label="Where the money comes from">
        <ExpenseFundingChoices
          token={token}
          draft={draft}
          onChange={(next) => viewModel.changePayment(line, next)}
          sources={[]}
          allowRecordPayment={false}
          categoryHelp="Attach a payment request to this posted expense. Approval does not pay. Settlement later reduces funding once."
          expenseAmount={line.unpaid}
          compact
        />
      </ExpandableDetails>
      <View style={[styles.fields, { alignItems: 'flex-end' }]}>
        <FormTextField
          label="Later payment amount"
          number="whole"
          value={draft.amount}
          onChangeText={(text) => viewModel.changePayment(line, { ...draft, amount: formatWholeAmountTyping(text) })}
          containerStyle={styles.field}
        />
        <StepButton
          viewModel={viewModel}
          place={line.id}
          step="payment"
          label="Request payment later"
          onPress={() => viewModel.requestPayment(line)}
        />
      </View>
    </>
  );
}
