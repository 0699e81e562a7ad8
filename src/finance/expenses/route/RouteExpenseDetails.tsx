import { StyleSheet, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { formatDeviceNumber, formatMoney } from '@/core/money/moneyText';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { canMoveExpenses } from '@/records/expenses/booking/expenseMove';
import { readExpenseDay } from '@/records/expenses/expense';
import { readExpenseQtyPriceTotal } from '@/records/expenses/expenseAmounts';
import { readExpenseId } from '@/records/expenses/expenseId';
import { readExpensePaymentDisplay } from '@/records/expenses/expensePayment';
import { expenseListRouteContextLine, resolveExpenseTypeDisplayName } from '@/records/expenses/lists/expenseLabels';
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
import { expenseSheets } from '../list/expenseExports';
import { expenseTypeOptions } from '../list/expenseTypeOptions';
import { openMoveExpenseDialog } from './openMoveExpenseDialog';
import { RouteExpenseEditFields } from './RouteExpenseEditFields';
import {
  beginRouteExpenseEdit,
  deleteRouteExpense,
  routeExpenseEditForms,
  saveRouteExpenseEdit,
  toggleRouteExpenseStatus,
} from './routeExpenseActions';

const STATUS = fieldList('status', 'trip_status');

const files = createExpenseExportActions(async (list, expense) => {
  const { buildRouteExpenseDetailKvRows, expenseExportFileSlug } = await expenseSheets.load();
  const types = expenseTypeOptions(list);
  return {
    title: `Expense — ${resolveExpenseTypeDisplayName(expense, types)}`,
    fileBase: expenseExportFileSlug(expense, 'expense'),
    facts: buildRouteExpenseDetailKvRows(expense, types),
  };
});

export function RouteExpenseDetails({ row }: RowViewProps) {
  const list = useOpenList();
  const id = readExpenseId(row);
  const changes = useChanges(id);
  const route = expenseListRouteContextLine(row);
  const type = useListState((open) => resolveExpenseTypeDisplayName(row, expenseTypeOptions(open)));
  const mayMove = useListState((open) => canMoveExpenses(open.getSetup().session.roles));
  return (
    <View style={styles.details}>
      <FactLines facts={factsOf(row, type)} />
      <View style={styles.buttons}>
        <ExpenseFileButtons expense={row} files={files} />
        {mayMove && (
          <CardButton row={row} action={{ name: 'move', run: openMoveExpenseDialog, label: 'Move expense' }} />
        )}
        {changes.map((action) => (
          <CardButton key={action.name} row={row} action={action} />
        ))}
      </View>
      {changes.length === 0 && <FormHelp text="Your role cannot edit or delete expenses." />}
      <RowForm
        forms={routeExpenseEditForms}
        rowId={id}
        title="Edit expense"
        help={route ? `Route: ${route}` : undefined}
        onSend={() => saveRouteExpenseEdit(list, row, list.reload)}
      >
        <RouteExpenseEditFields rowId={id} />
      </RowForm>
    </View>
  );
}

function factsOf(expense: Row, type: string): readonly string[] {
  const { qty, unitPrice, total } = readExpenseQtyPriceTotal(expense);
  const { primary, secondary } = readExpensePaymentDisplay(expense);
  const description = fieldText(expense.description);
  const route = expenseListRouteContextLine(expense);
  const facts = [
    `Expense type: ${type}`,
    description && `Description: ${description}`,
    `Date: ${readExpenseDay(expense) || '-'}`,
    `Truck: ${readTruckNumber(expense) || '-'}`,
    `Status: ${firstFilledText(expense, STATUS) || '-'}`,
    primary && joinFilled([`Malipo: ${primary}`, secondary], '\n'),
    qty !== null && `Qty: ${formatDeviceNumber(qty, 0, 3)}`,
    unitPrice !== null && `Unit price: ${formatMoney(unitPrice)}`,
    total !== null && `Total: ${formatMoney(total)}`,
    route && `Route: ${route}`,
  ];
  return facts.flatMap((fact) => fact || []);
}

/** The buttons that the user's rights allow. */
function useChanges(id: string): readonly CardAction[] {
  const { canEdit, canDelete } = useListState((list) => list.getSetup().rights);
  const isEditing = useListState((list) => routeExpenseEditForms.getForm(list, id).state.isOpen);
  const disabled = useListState(isSending);
  const editLabel = isEditing ? 'Editing...' : 'Edit expense';
  const edits: readonly CardAction[] = [
    {
      name: 'edit',
      run: beginRouteExpenseEdit,
      label: disabled ? 'Please wait...' : editLabel,
      disabled: disabled || isEditing,
    },
    { name: 'status', run: toggleRouteExpenseStatus, label: 'Toggle Status', disabled },
  ];
  const deletes: readonly CardAction[] = [
    { name: 'delete', run: deleteRouteExpense, label: 'Delete expense', destroys: true, disabled },
  ];
  return [...(canEdit ? edits : []), ...(canDelete ? deletes : [])];
}

const styles = StyleSheet.create({
  details: { gap: PREMIUM_SPACE.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
});
