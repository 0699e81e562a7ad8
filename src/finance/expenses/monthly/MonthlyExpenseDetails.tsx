import { StyleSheet, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { readExpenseDay } from '@/records/expenses/expense';
import { routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import { readExpenseId } from '@/records/expenses/expenseId';
import { monthlyIndirectAmount, readMonthlyExpensePaid } from '@/records/expenses/monthly/monthlyExpenses';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import type { CardAction } from '@/resource-list/contract/cardHeader';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { RowForm } from '@/resource-list/forms/RowForm';
import { isSending } from '@/resource-list/forms/sendForm';
import { CardButton } from '@/resource-list/frame/CardButton';
import { FactLines } from '@/resource-list/frame/FactLines';

import { ExpenseFileButtons } from '../ExpenseFileButtons';
import { createExpenseExportActions } from '../expenseExportActions';
import { monthlySheets } from '../list/indirectExpenseExports';
import { MonthlyExpenseEditFields } from './MonthlyExpenseEditFields';
import { MonthlyExpensePaymentBox } from './MonthlyExpensePaymentBox';
import {
  deleteMonthlyExpense,
  monthlyExpenseEditForms,
  saveMonthlyExpenseEdit,
  startMonthlyExpenseEdit,
} from './monthlyExpenseActions';

const STATUS = fieldList('status', 'trip_status');
const HAS_PAYMENTS =
  'This expense already has payments — edit and delete are disabled on the server (you can still pay any remaining unpaid balance above).';

const files = createExpenseExportActions(async (_list, expense) => {
  const { buildSingleMonthlyExpenseDetailKvRows, expenseExportFileSlug } = await monthlySheets.load();
  return {
    title: `Indirect expense — ${expense.expense_name == null ? 'Monthly expense' : fieldText(expense.expense_name)}`,
    fileBase: expenseExportFileSlug(expense, 'monthly-expense'),
    facts: buildSingleMonthlyExpenseDetailKvRows(expense),
  };
});

export function MonthlyExpenseDetails({ row }: RowViewProps) {
  const list = useOpenList();
  const id = readExpenseId(row);
  const { canMutate } = useListState((open) => open.getSetup().rights);
  const isPaid = readMonthlyExpensePaid(row) > 0;
  const changes = useChanges(id);
  return (
    <View style={styles.details}>
      <FactLines facts={factsOf(row)} />
      <View style={styles.buttons}>
        <ExpenseFileButtons expense={row} files={files} />
        {canMutate && !isPaid && changes.map((action) => <CardButton key={action.name} row={row} action={action} />)}
      </View>
      {!isPaid && (
        <RowForm
          forms={monthlyExpenseEditForms}
          rowId={id}
          title="Edit indirect expense"
          sendLabel="Save"
          onSend={() => saveMonthlyExpenseEdit(list, row, list.reload)}
        >
          <MonthlyExpenseEditFields rowId={id} />
        </RowForm>
      )}
      {canMutate && <MonthlyExpensePaymentBox expense={row} />}
      {canMutate && isPaid && <FormHelp text={HAS_PAYMENTS} />}
      {!canMutate && <FormHelp text="Your role cannot edit indirect expenses." />}
    </View>
  );
}

function factsOf(expense: Row): readonly string[] {
  const description = fieldText(expense.description);
  return [
    `Expense: ${fieldText(expense.expense_name) || '-'}`,
    `Truck: ${readTruckNumber(expense) || fieldText(expense.truck_id) || '-'}`,
    `Month: ${fieldText(expense.month) || '-'}`,
    `Date: ${readExpenseDay(expense) || '-'}`,
    `Amount: ${formatMoney(monthlyIndirectAmount(expense))}`,
    `Paid / Unpaid: ${readMonthlyExpensePaid(expense)} / ${routeExpenseUnpaidBalanceTzs(expense)}`,
    `Status: ${firstFilledText(expense, STATUS) || '-'}`,
    ...(description ? [`Description: ${description}`] : []),
  ];
}

/** The buttons to edit and delete the expense, if the user has the rights. */
function useChanges(id: string): readonly CardAction[] {
  const { canEdit, canDelete } = useListState((list) => list.getSetup().rights);
  const isEditing = useListState((list) => monthlyExpenseEditForms.getForm(list, id).state.isOpen);
  const disabled = useListState(isSending);
  const editLabel = isEditing ? 'Editing...' : 'Edit';
  const edit: CardAction = {
    name: 'edit',
    run: startMonthlyExpenseEdit,
    label: disabled ? 'Please wait...' : editLabel,
    disabled: disabled || isEditing,
  };
  const remove: CardAction = { name: 'delete', run: deleteMonthlyExpense, label: 'Delete', destroys: true, disabled };
  return [...(canEdit ? [edit] : []), ...(canDelete ? [remove] : [])];
}

const styles = StyleSheet.create({
  details: { gap: PREMIUM_SPACE.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
});
