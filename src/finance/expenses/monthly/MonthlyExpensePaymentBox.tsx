import { Text, View } from 'react-native';

import { useUnconfirmedSubmissions } from '@/core/http/useUnconfirmedSubmissions';
import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { formatMoney } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';
import { routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import { readExpenseId } from '@/records/expenses/expenseId';
import { readExpenseSupplierId } from '@/records/expenses/expensePayment';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FieldRow } from '@/resource-list/forms/FormText';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { OpenSubmissions } from '@/ui/submissions/OpenSubmissions';

import {
  changeMonthlyPaymentDraft,
  getMonthlyPaymentDraft,
  type MonthlyExpensePaymentDraft,
  monthlyPaymentForms,
  recordMonthlyExpensePayment,
} from './monthlyExpensePayment';

const REQUIRES = 'The payment is taken from the supplier’s balance, which must be high enough.';

/** Pays the unpaid balance, or a part of it. */
export function MonthlyExpensePaymentBox({ expense }: { readonly expense: Row }) {
  const styles = useStyles(buildPaymentStyles);
  const balance = routeExpenseUnpaidBalanceTzs(expense);
  if (balance === 0) return null;
  const hasSupplier = readExpenseSupplierId(expense) !== '';
  return (
    <View role="group" aria-label="Record payment" style={[styles.innerBox, styles.innerForm]}>
      {hasSupplier ? (
        <>
          <Text style={styles.strong}>{`Unpaid balance: ${formatMoney(balance)}`}</Text>
          <PaymentFields expense={expense} />
        </>
      ) : (
        <Text style={styles.hint}>
          {`This monthly expense has no supplier, so the supplier batch cannot select it. Company rent, office, and system bills are paid from Modules → Wafanyakazi na Payroll → HR & Payroll → HR monthly expenses (or Monthly Expense Payments after a supplier is assigned). Outstanding ${formatMoney(balance)}.`}
        </Text>
      )}
    </View>
  );
}

function PaymentFields({ expense }: { readonly expense: Row }) {
  const list = useOpenList();
  const styles = useStyles(buildPaymentStyles);
  const { errors, isSending, form, ...state } = useRecordForm(monthlyPaymentForms, readExpenseId(expense));
  const token = useListState((opened) => opened.getSetup().session.token);
  const open = useUnconfirmedSubmissions([`monthly-expense:${readExpenseId(expense)}`]);
  const draft = getMonthlyPaymentDraft(state, expense);
  const change = (typed: Partial<MonthlyExpensePaymentDraft>) => changeMonthlyPaymentDraft(list, expense, typed);
  const settled = () => {
    form.closeAndReset();
    return list.reload();
  };
  return (
    <>
      <FieldRow>
        <AmountFieldWithCalculator
          label="Amount to pay (TZS)"
          calculatorTitle="Payment amount"
          value={draft.amount}
          error={errors.amount}
          onChangeText={(typed) => change({ amount: formatWholeAmountTyping(typed) })}
        />
        <View>
          <DatePickField
            proposesToday
            label="Payment date"
            value={draft.payment_date}
            onChange={(payment_date) => change({ payment_date })}
          />
          <FieldError message={errors.payment_date} />
        </View>
        <FormTextField
          label="Description (optional)"
          value={draft.description}
          onChangeText={(description) => change({ description })}
        />
      </FieldRow>
      {!isSending && <OpenSubmissions token={token} open={open} onSettled={settled} />}
      <View style={styles.row}>
        <ActionButton
          label="Record payment"
          accessibilityLabel={isSending ? 'Saving...' : undefined}
          busy={isSending}
          onPress={() => recordMonthlyExpensePayment(list, expense, list.reload)}
        />
        <Text style={[styles.hint, styles.shrinks]}>{REQUIRES}</Text>
      </View>
    </>
  );
}
