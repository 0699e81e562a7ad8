import { Text, View } from 'react-native';

import { formatMoney } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';
import { FormAmount, FormDate } from '@/resource-list/forms/FormAmount';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { useDefaultDateRefresh } from '@/ui/inputs/useDefaultDateRefresh';

import { type MonthlyExpenseDraft, multiTruckSplitSummary } from './monthlyExpenseDraft';
import { monthlyExpenseForms, readMonthNumber } from './monthlyExpenseForm';

const FIELD = { forms: monthlyExpenseForms, rowId: NEW_RECORD_ID };

/** Settings for a text field in which a month is typed as its number. */
export const monthInputProps = {
  keyboardType: 'number-pad',
  autoCapitalize: 'none',
  asTyped: (text: string) => text.replace(/\D/g, '').slice(0, 2),
} as const;

export function MonthlyCostFields() {
  const { draft, form } = useRecordForm(monthlyExpenseForms, NEW_RECORD_ID);
  const { month, expense_date, sentTo } = draft;
  // The proposed month follows the proposed date. If a part may be recorded, both stay, so that a retry is the same.
  useDefaultDateRefresh(sentTo === '', expense_date, (today) =>
    form.suggest({
      expense_date: today,
      month: month === readMonthNumber(expense_date) ? readMonthNumber(today) : month,
    }),
  );
  return (
    <>
      <FormText
        {...FIELD}
        field="expense_name"
        label="Expense name *"
        placeholder="For example insurance, permit or rent"
      />
      <FormAmount
        {...FIELD}
        field="amount"
        label={amountLabel(draft)}
        placeholder="Amount"
        calculatorTitle="Monthly expense amount"
      />
      {draft.target === 'multiple_trucks' && <AmountSummary draft={draft} />}
      <FieldRow>
        <FormText {...FIELD} {...monthInputProps} field="month" label="Month (1–12) *" />
        <View>
          <FormDate {...FIELD} field="expense_date" label="Expense date *" />
        </View>
      </FieldRow>
      <FormText {...FIELD} field="description" label="Description (optional)" placeholder="Description" />
    </>
  );
}

function amountLabel({ target, splitMode }: MonthlyExpenseDraft): string {
  if (target !== 'multiple_trucks') return 'Amount (TZS, whole number) *';
  return splitMode === 'split_total' ? 'Total amount to split (TZS) *' : 'Amount per truck (TZS) *';
}

function AmountSummary({ draft }: { readonly draft: MonthlyExpenseDraft }) {
  const styles = useStyles(buildPaymentStyles);
  const count = draft.trucks.length;
  const summary = multiTruckSplitSummary(draft);
  const title = `Amount summary (${count} ${count === 1 ? 'truck' : 'trucks'})`;
  const [least, most] = summary ? [Math.min(...summary.shares), Math.max(...summary.shares)] : [0, 0];
  const isSplit = draft.splitMode === 'split_total';
  return (
    <View role="group" aria-label={title} style={styles.innerBox}>
      <Text style={styles.section}>{title}</Text>
      {summary ? (
        <>
          <Text style={styles.text}>
            {`Each truck: ${formatMoney(least)}${least === most ? '' : ` – ${formatMoney(most)}`}`}
          </Text>
          <Text style={styles.strong}>{`Total posted: ${formatMoney(summary.total)}${isSplit ? ' (split)' : ''}`}</Text>
        </>
      ) : (
        count > 0 && <Text style={styles.hint}>Enter amount above to see total across selected trucks.</Text>
      )}
    </View>
  );
}
