import { ListPicker } from '@/finance/orders/form/OrderPickers';
import { AccountPicker, SupplierPicker } from '@/finance/treasury/movements/FormPickers';
import type { RecordForms } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';

import { expenseTruckOptions } from '../list/expenseTruckOptions';
import type { MonthlyExpenseFields } from './monthlyExpenseDraft';

interface CostPickerProps {
  /** The forms for new expenses, or those for corrections. */
  readonly forms: RecordForms<MonthlyExpenseFields>;
  readonly rowId: string;
  readonly label: string;
  readonly placeholder: string;
  readonly hint?: string;
}

export function CostTruckPicker({ forms, rowId, ...texts }: CostPickerProps) {
  const { draft, errors, form } = useRecordForm(forms, rowId);
  return (
    <ListPicker
      {...texts}
      from="trucks"
      options={expenseTruckOptions}
      value={{ id: draft.truck_id, label: draft.truck_query }}
      onChange={({ id, label }) => form.updateDraft({ truck_id: id, truck_query: label })}
      error={errors.truck_id}
    />
  );
}

export function CostSupplierPicker({ forms, rowId, ...texts }: CostPickerProps) {
  const { draft, errors, form } = useRecordForm(forms, rowId);
  return (
    <SupplierPicker
      {...texts}
      value={{ id: draft.supplier_id, label: draft.supplier_query }}
      onChange={({ id, label }) => form.updateDraft({ supplier_id: id, supplier_query: label })}
      error={errors.supplier_id}
    />
  );
}

export function CostAccountPicker({ forms, rowId, ...texts }: CostPickerProps) {
  const { draft, errors, form } = useRecordForm(forms, rowId);
  return (
    <AccountPicker
      {...texts}
      value={{ id: draft.account_id, label: draft.account_query }}
      onChange={({ id, label }) => form.updateDraft({ account_id: id, account_query: label })}
      error={errors.account_id}
    />
  );
}
