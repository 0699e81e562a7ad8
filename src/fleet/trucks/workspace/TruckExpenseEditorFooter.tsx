import { type PropsWithChildren, useEffect, useRef } from 'react';
import { Text, View, type ViewInstance } from 'react-native';

import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { readExpenseId } from '@/records/expenses/expenseId';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { ensureFieldVisible } from '@/ui/keyboard/reveal';

import {
  closeTruckExpenseForm,
  saveTruckExpenseEdit,
  updateTruckExpenseDraft,
  updateVoidReason,
  voidUnpaidExpense,
} from './truckExpenseActions';
import { type TruckExpenseDraft, type TruckExpenseForm, validateTruckExpenseDraft } from './truckExpenseForm';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { getBusyButton } from './truckWorkspaceViewModel';
import { useTruckWorkspace, useTruckWorkspaceState } from './useTruckWorkspace';

interface TruckExpenseEditorFooterProps {
  readonly expense: JsonRecord;
  readonly form: TruckExpenseForm;
}

/** The form below an expense. It either corrects the expense or voids it. */
export function TruckExpenseEditorFooter({ expense, form }: TruckExpenseEditorFooterProps) {
  return form.kind === 'edit' ? (
    <Correction expense={expense} draft={form.draft} />
  ) : (
    <Voiding expense={expense} reason={form.reason} />
  );
}

function Correction({ expense, draft }: { readonly expense: JsonRecord; readonly draft: TruckExpenseDraft }) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { viewModel, view } = useTruckWorkspace();
  const id = readExpenseId(expense);
  const errors = validateTruckExpenseDraft(draft);
  return (
    <FormBelow
      expense={expense}
      title="Edit expense here"
      hint="Save updates this record only. It does not send a payment."
      sendLabel="Save"
      onSend={() => void saveTruckExpenseEdit(viewModel, view.truckId, expense)}
    >
      <View style={styles.fields}>
        <AmountFieldWithCalculator
          label="Amount"
          calculatorTitle="Expense amount"
          containerStyle={styles.field}
          value={draft.amount}
          onChangeText={(text) => updateTruckExpenseDraft(viewModel, id, { amount: formatWholeAmountTyping(text) })}
        />
        <FormTextField
          label="Date"
          placeholder="YYYY-MM-DD"
          containerStyle={styles.field}
          value={draft.expense_date}
          error={errors.expense_date}
          onChangeText={(text) => updateTruckExpenseDraft(viewModel, id, { expense_date: text })}
        />
      </View>
      <FormTextField
        label="Narration"
        multiline
        value={draft.narration}
        onChangeText={(text) => updateTruckExpenseDraft(viewModel, id, { narration: text })}
      />
      <Text style={styles.muted}>{`Payment status: ${fieldText(expense.status) || '—'} (not changed here)`}</Text>
    </FormBelow>
  );
}

function Voiding({ expense, reason }: { readonly expense: JsonRecord; readonly reason: string }) {
  const { viewModel, view } = useTruckWorkspace();
  const id = readExpenseId(expense);
  return (
    <FormBelow
      expense={expense}
      title="Void unpaid expense"
      hint="Soft-void keeps the row for history and zeros unpaid. Closed route status is restored. Enter a reason (min 3 characters)."
      sendLabel="Void"
      onSend={() => void voidUnpaidExpense(viewModel, view.truckId, expense)}
    >
      <FormTextField label="Reason" value={reason} onChangeText={(text) => updateVoidReason(viewModel, id, text)} />
    </FormBelow>
  );
}

interface FormBelowProps extends PropsWithChildren {
  readonly expense: JsonRecord;
  readonly title: string;
  readonly hint: string;
  readonly sendLabel: string;
  onSend(): void;
}

function FormBelow({ expense, title, hint, sendLabel, onSend, children }: FormBelowProps) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { viewModel } = useTruckWorkspace();
  const busy = useTruckWorkspaceState(getBusyButton);
  const id = readExpenseId(expense);
  const frame = useRef<ViewInstance>(null);
  useEffect(() => void ensureFieldVisible(frame.current, 0, 'focus'), []);
  return (
    <View ref={frame} role="group" aria-label={title} collapsable={false} style={styles.innerCard}>
      <Text style={styles.section}>{title}</Text>
      <Text style={styles.muted}>{hint}</Text>
      {children}
      <View style={styles.line}>
        <ActionButton label={sendLabel} busy={busy === id} disabled={busy !== ''} onPress={onSend} />
        <ActionButton
          label="Cancel"
          tone="plain"
          disabled={busy !== ''}
          onPress={() => closeTruckExpenseForm(viewModel, id)}
        />
      </View>
    </View>
  );
}
