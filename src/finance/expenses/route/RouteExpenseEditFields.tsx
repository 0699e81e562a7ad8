import { FormAmount, FormDate } from '@/resource-list/forms/FormAmount';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { ExpenseTypeSelect } from '../ExpenseTypeSelect';
import { expenseTypeAllowsDecimalQty, patchExpenseDraftQtyPriceTotal } from '../expenseLine';
import { routeExpenseEditForms } from './routeExpenseActions';

interface FieldsProps {
  readonly rowId: string;
}

export function RouteExpenseEditFields({ rowId }: FieldsProps) {
  const field = { forms: routeExpenseEditForms, rowId };
  return (
    <>
      <FieldRow>
        <TypePicker rowId={rowId} />
        <FormText {...field} field="description" label="Description" />
      </FieldRow>
      <FieldRow>
        <LineField rowId={rowId} field="item_number" label="Qty" />
        <LineField rowId={rowId} field="item_price" label="Unit price" />
        <FormAmount {...field} field="amount" label="Total (= qty × price)" calculatorTitle="Expense total" />
      </FieldRow>
      <FieldRow>
        <FormDate {...field} field="expense_date" label="Expense date" />
        <FormText {...field} field="status" label="Status" autoCapitalize="none" />
      </FieldRow>
    </>
  );
}

function TypePicker({ rowId }: FieldsProps) {
  const { draft, errors, form } = useRecordForm(routeExpenseEditForms, rowId);
  return (
    <ExpenseTypeSelect
      value={{ id: draft.expense_type_id, label: draft.expense_type_query }}
      onChange={({ id, label }) => form.updateDraft({ expense_type_id: id, expense_type_query: label })}
      error={errors.expense_type_id}
    />
  );
}

interface LineFieldProps extends FieldsProps {
  readonly field: 'item_number' | 'item_price';
  readonly label: string;
}

/** A new quantity or unit price recalculates the total. */
function LineField({ rowId, field, label }: LineFieldProps) {
  const { draft, errors, form } = useRecordForm(routeExpenseEditForms, rowId);
  const isMeasured = expenseTypeAllowsDecimalQty(draft.expense_type_query);
  const change = (typed: string) => {
    const { item_number, item_price, amount } = patchExpenseDraftQtyPriceTotal(draft, field, typed, isMeasured);
    form.updateDraft({ item_number, item_price, amount });
  };
  return (
    <FormTextField
      label={label}
      number={isMeasured && field === 'item_number' ? 'quantity' : 'whole'}
      value={draft[field]}
      error={errors[field]}
      onChangeText={change}
    />
  );
}
