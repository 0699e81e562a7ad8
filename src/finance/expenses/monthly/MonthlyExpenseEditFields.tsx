import { ListPicker } from '@/finance/orders/form/OrderPickers';
import { AccountPicker, SupplierPicker } from '@/finance/treasury/movements/FormPickers';
import { FormAmount, FormDate } from '@/resource-list/forms/FormAmount';
import { FieldsBeside, FormText } from '@/resource-list/forms/FormText';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';

import { truckOptions } from '../list/truckOptions';
import { monthTyping } from './MonthlyCostFields';
import { monthlyExpenseEditForms } from './monthlyExpenseActions';

export function MonthlyExpenseEditFields({ rowId }: { readonly rowId: string }) {
  const { draft, errors, form } = useRecordForm(monthlyExpenseEditForms, rowId);
  const field = { forms: monthlyExpenseEditForms, rowId };
  return (
    <>
      <FieldsBeside>
        <ListPicker
          from="trucks"
          options={truckOptions}
          label="Truck"
          placeholder="Truck *"
          value={{ id: draft.truck_id, label: draft.truck_query }}
          onChange={({ id, label }) => form.type({ truck_id: id, truck_query: label })}
          error={errors.truck_id}
        />
        <FormText {...field} field="expense_name" label="Expense name" />
      </FieldsBeside>
      <FieldsBeside>
        <SupplierPicker
          label="Supplier"
          placeholder="Supplier (optional)"
          value={{ id: draft.supplier_id, label: draft.supplier_query }}
          onChange={({ id, label }) => form.type({ supplier_id: id, supplier_query: label })}
          error={errors.supplier_id}
        />
        <AccountPicker
          label="Bank account"
          placeholder="Bank account (optional)"
          value={{ id: draft.account_id, label: draft.account_query }}
          onChange={({ id, label }) => form.type({ account_id: id, account_query: label })}
          error={errors.account_id}
        />
      </FieldsBeside>
      <FieldsBeside>
        <FormAmount {...field} field="amount" label="Amount (TZS)" calculatorTitle="Monthly expense amount" />
        <FormText {...field} {...monthTyping} field="month" label="Month (1–12)" />
        <FormDate {...field} field="expense_date" label="Expense date" />
      </FieldsBeside>
      <FormText {...field} field="description" label="Description" />
    </>
  );
}
