import { FormAmount, FormDate } from '@/resource-list/forms/FormAmount';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';

import { CostAccountPicker, CostSupplierPicker, CostTruckPicker } from './CostPickers';
import { monthInputProps } from './MonthlyCostFields';
import { monthlyExpenseEditForms } from './monthlyExpenseActions';

export function MonthlyExpenseEditFields({ rowId }: { readonly rowId: string }) {
  const field = { forms: monthlyExpenseEditForms, rowId };
  return (
    <>
      <FieldRow>
        <CostTruckPicker {...field} label="Truck" placeholder="Truck *" />
        <FormText {...field} field="expense_name" label="Expense name" />
      </FieldRow>
      <FieldRow>
        <CostSupplierPicker {...field} label="Supplier" placeholder="Supplier (optional)" />
        <CostAccountPicker {...field} label="Bank account" placeholder="Bank account (optional)" />
      </FieldRow>
      <FieldRow>
        <FormAmount {...field} field="amount" label="Amount (TZS)" calculatorTitle="Monthly expense amount" />
        <FormText {...field} {...monthInputProps} field="month" label="Month (1–12)" />
        <FormDate {...field} field="expense_date" label="Expense date" />
      </FieldRow>
      <FormText {...field} field="description" label="Description" />
    </>
  );
}
