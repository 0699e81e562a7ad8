import { StyleSheet, Text, View } from 'react-native';

import { FORM_MAX_WIDTH } from '@/core/theme/layout';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';
import { RECORD_PAYMENT_LABEL } from '@/records/funding/expensePaymentTexts';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';

import { ExpensePlans } from '../list/InstallmentPlans';
import { ExpensePaymentFields } from '../route/ExpensePaymentFields';
import { ChargedTrucks } from './ChargedTrucks';
import { CostAccountPicker, CostSupplierPicker } from './CostPickers';
import { MonthlyCostFields } from './MonthlyCostFields';
import type { MonthlyExpenseDraft } from './monthlyExpenseDraft';
import {
  chargeTo,
  hideMonthlyExpenseForm,
  monthlyExpenseFormSlice,
  monthlyExpenseForms,
  openTripExpenseModule,
} from './monthlyExpenseForm';
import { RegistrationSplitBlock } from './RegistrationSplitBlock';
import { submitIndirectExpense } from './saveMonthlyExpense';

const FORM = { forms: monthlyExpenseForms, rowId: NEW_RECORD_ID };

const CHARGES = [
  { id: 'direct', label: 'Direct' },
  { id: 'indirect', label: 'Indirect' },
] as const;
const TARGETS = [
  { id: 'truck', label: 'One truck' },
  { id: 'multiple_trucks', label: 'Multiple trucks' },
  { id: 'registration_name', label: 'Registration name' },
  { id: 'installment', label: 'Installment' },
] as const;

/** For costs that don't belong to a trip, such as insurance. */
export function IndirectExpenseForm() {
  const list = useOpenList();
  const styles = useStyles(buildPaymentStyles);
  const { isWide } = useLayoutBreakpoint();
  const { draft, errors } = useRecordForm(monthlyExpenseForms, NEW_RECORD_ID);
  const { notice } = useListState((open) => open.read(monthlyExpenseFormSlice));
  const isPlan = draft.target === 'installment';
  return (
    <View style={[layout.form, isWide && layout.wideForm]}>
      {notice !== '' && (
        <Text role="alert" style={styles.warning}>
          {notice}
        </Text>
      )}
      <View style={layout.columns}>
        <CompactChoiceRow
          label="Charge"
          value="indirect"
          options={CHARGES}
          onChange={(charge) => charge === 'direct' && openTripExpenseModule(list)}
        />
        <View style={layout.choice}>
          <CompactChoiceRow
            label={isPlan ? 'Installment plan (auto-post each month)' : 'Post indirect expense for'}
            value={draft.target}
            options={TARGETS}
            onChange={(target) => chargeTo(list, target)}
            error={errors.target}
          />
        </View>
      </View>
      <Text style={styles.hint}>
        {isPlan
          ? 'Installment — auto-post the same amount each month until all months are done.'
          : 'Company, department or group allocation. No trip route.'}
      </Text>
      {isPlan ? (
        <View style={layout.plans}>
          <ExpensePlans />
        </View>
      ) : (
        <NewCost />
      )}
    </View>
  );
}

function NewCost() {
  const { draft, errors, form, key } = useRecordForm(monthlyExpenseForms, NEW_RECORD_ID);
  const description = draft.expense_name || draft.description;
  return (
    <>
      <View style={layout.columns}>
        <View style={layout.column}>
          <ChargedTrucks />
          <MonthlyCostFields />
        </View>
        <View style={layout.column}>
          <CostSupplierPicker
            {...FORM}
            label="Expense supplier"
            placeholder="Supplier wa gharama (optional)"
            hint="Expense supplier is who the cost is for. Pay from (below) is where the money comes from — they can differ."
          />
          <CostAccountPicker
            {...FORM}
            label="Expense bank (optional)"
            placeholder="Bank account on the expense (optional)"
          />
          <ExpensePaymentFields
            draft={{ ...draft, description, expense_currency: 'tzs', exchange_rate_tzs_per_usd: '' }}
            errors={errors}
            formKey={key}
            categoryHelp="Expense supplier is who the cost is for. Pay from is the funding source. Approval does not pay."
            onChange={form.updateDraft}
          />
          {draft.payment.intent === 'record_payment' && <PaymentReview draft={draft} />}
        </View>
      </View>
      {draft.target === 'registration_name' && <RegistrationSplitBlock />}
      <Actions />
    </>
  );
}

/** Shows supplier and payer together, because users confuse the two. */
function PaymentReview({ draft }: { readonly draft: MonthlyExpenseDraft }) {
  const styles = useStyles(buildPaymentStyles);
  const { supplier_id, supplier_query, payment } = draft;
  const isCompared = supplier_id !== '' && payment.sourceId !== '';
  const compared = payment.sourceId === supplier_id ? 'Default from expense supplier' : 'Changed from expense supplier';
  return (
    <View role="group" aria-label="Payment review before save" style={styles.innerBox}>
      <Text style={styles.section}>Before save</Text>
      <Text style={styles.text}>{`Expense supplier: ${supplier_query || '—'}`}</Text>
      <Text style={styles.text}>{`Pay from: ${payment.sourceQuery || '—'}${isCompared ? ` · ${compared}` : ''}`}</Text>
    </View>
  );
}

const SAVE_LABELS = {
  unpaid: 'Save unpaid',
  request_payment: 'Post & Request payment',
  record_payment: RECORD_PAYMENT_LABEL,
};

function Actions() {
  const list = useOpenList();
  const styles = useStyles(buildPaymentStyles);
  const { draft, isSending } = useRecordForm(monthlyExpenseForms, NEW_RECORD_ID);
  const label = SAVE_LABELS[draft.payment.intent];
  return (
    <View style={styles.row}>
      <ActionButton
        label={label}
        accessibilityLabel={isSending ? 'Saving' : `${label}: save the expense`}
        busy={isSending}
        onPress={() => void submitIndirectExpense(list)}
      />
      <ActionButton label="Hide" tone="plain" disabled={isSending} onPress={() => hideMonthlyExpenseForm(list)} />
      <Text style={[styles.hint, styles.shrinks]}>“Hide” clears the form. “Back” keeps what you typed.</Text>
    </View>
  );
}

const layout = StyleSheet.create({
  form: { gap: PREMIUM_SPACE.md, padding: PREMIUM_SPACE.md },
  wideForm: { width: '100%', maxWidth: FORM_MAX_WIDTH },
  choice: { flexShrink: 1 },
  plans: { width: '100%', maxWidth: 720 },
  columns: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.xl, rowGap: PREMIUM_SPACE.md },
  column: { flexGrow: 1, flexShrink: 1, flexBasis: 320, minWidth: 280, gap: PREMIUM_SPACE.md },
});
