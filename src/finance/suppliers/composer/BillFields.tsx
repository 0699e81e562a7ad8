import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { ExpenseTypeSelect } from '@/finance/expenses/ExpenseTypeSelect';
import { patchExpenseDraftQtyPriceTotal } from '@/finance/expenses/expenseLine';
import { AccountPicker } from '@/finance/treasury/movements/FormPickers';
import { supplierPickOptions } from '@/finance/treasury/movements/pickOptions';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { Row } from '@/resource-list/contract/row';
import { useListState } from '@/resource-list/engine/useOpenList';
import { FormAmount, FormDate } from '@/resource-list/forms/FormAmount';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { SupplierTypeaheadSelect } from '@/ui/suppliers/SupplierTypeaheadSelect';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';

import { supplierExpenseForms } from './supplierComposer';
import {
  acceptPastedId,
  buildAccountChoiceFields,
  buildSupplierChoiceFields,
  isSupplierExpenseBatch,
  needsExpenseExchangeRate,
} from './supplierExpenseDraft';
import { useSupplierExpenseForm } from './useSupplierExpenseForm';

const INVOICE_CURRENCIES = [
  { id: 'tzs', label: 'TZS' },
  { id: 'usd', label: 'USD' },
] as const;

interface BillFieldsProps {
  readonly supplier: Row;
}

export function BillFields({ supplier }: BillFieldsProps) {
  const { draft, errors, form } = useSupplierExpenseForm(supplier);
  const field = { forms: supplierExpenseForms, rowId: readSupplierId(supplier) };
  return (
    <>
      {draft.kind !== 'customer' && <PaidSupplier supplier={supplier} />}
      <ExpenseTypeSelect
        value={{ id: draft.expense_type_id, label: draft.expense_type_query }}
        onChange={({ id, label }) => form.updateDraft({ expense_type_id: id, expense_type_query: label })}
        error={errors.expense_type_id}
      />
      <FieldRow>
        <LineField supplier={supplier} field="item_number" label="Qty" />
        <LineField supplier={supplier} field="item_price" label="Unit price" />
      </FieldRow>
      <FormAmount {...field} field="amount" label="Total (= qty × price)" calculatorTitle="Expense total" />
      {needsExpenseExchangeRate(draft) && (
        <FormText
          {...field}
          field="exchange_rate_tzs_per_usd"
          label="Exchange rate"
          placeholder="FX 1 USD = ? TZS"
          number="amount"
          asTyped={(text) => formatDecimalAmountTyping(text, 6)}
        />
      )}
      {draft.kind === 'invoice' && <InvoicePayment supplier={supplier} />}
      <FieldRow>
        <FormText {...field} field="description" label="Description (optional)" placeholder="Description" />
        {!isSupplierExpenseBatch(draft) && (
          <FormDate {...field} field="expense_date" label="Expense date" proposesToday />
        )}
      </FieldRow>
    </>
  );
}

function PaidSupplier({ supplier }: BillFieldsProps) {
  const { draft, errors, form } = useSupplierExpenseForm(supplier);
  const token = useListState((list) => list.getSetup().session.token);
  const suppliers = useListState((list) => list.rows('loaded'));
  const value = { id: draft.supplier_id, label: draft.supplier_query };
  return (
    <SupplierTypeaheadSelect
      {...choicePickerProps(value, (chosen) => form.updateDraft(buildSupplierChoiceFields(acceptPastedId(chosen))))}
      token={token}
      extraOptions={supplierPickOptions(suppliers)}
      label="Supplier / Wasambazaji"
      placeholder="Chagua supplier…"
      hint="Kwa chaguo-msingi ni supplier wa panel hii; unaweza kubadilisha."
      maxVisible={30}
      error={errors.supplier_id}
    />
  );
}

/** The bank account that pays the supplier, and the amount taken off the customer's invoice. */
function InvoicePayment({ supplier }: BillFieldsProps) {
  const { draft, form } = useSupplierExpenseForm(supplier);
  const field = { forms: supplierExpenseForms, rowId: readSupplierId(supplier) };
  return (
    <>
      <AccountPicker
        label="Benki (hiari)"
        placeholder="Chagua akaunti ya benki (hiari)"
        hint="Malipo kutoka benki — salio la benki litapungua baada ya kuchapisha."
        value={{ id: draft.account_id, label: draft.account_query }}
        onChange={(account) => form.updateDraft(buildAccountChoiceFields(acceptPastedId(account)))}
      />
      <FieldRow>
        <CompactChoiceRow
          label="Invoice currency:"
          value={draft.invoice_currency}
          options={INVOICE_CURRENCIES}
          onChange={(invoice_currency) => form.updateDraft({ invoice_currency })}
        />
        <FormAmount
          {...field}
          field="invoice_credit_amount"
          label="Kiasi cha kukata invoice (sawa na sarafu ya line)"
          placeholder="Tupu = jumla"
          calculatorTitle="Invoice credit amount"
        />
      </FieldRow>
    </>
  );
}

interface LineFieldProps extends BillFieldsProps {
  readonly field: 'item_number' | 'item_price';
  readonly label: string;
}

/** A new quantity or unit price recalculates the total. A typed total changes neither of them. */
function LineField({ supplier, field, label }: LineFieldProps) {
  const { draft, errors, form } = useSupplierExpenseForm(supplier);
  const change = (typed: string) => {
    const { item_number, item_price, amount } = patchExpenseDraftQtyPriceTotal(draft, field, typed);
    form.updateDraft({ item_number, item_price, amount });
  };
  return (
    <FormTextField label={label} number="whole" value={draft[field]} error={errors[field]} onChangeText={change} />
  );
}
