import type { InvoiceCurrency } from '@/records/invoices/invoiceBalance';
import { FormAmount } from '@/resource-list/forms/FormAmount';
import { FieldRow } from '@/resource-list/forms/FormText';
import type { RecordForms } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';

interface AmountDraft {
  readonly invoice_type: InvoiceCurrency;
  readonly amount: string;
  readonly amount_tzs: string;
}

interface InvoiceAmountFieldsProps {
  readonly forms: RecordForms<AmountDraft>;
  readonly rowId: string;
}

const CURRENCIES = [
  { id: 'tzs', label: 'TZS' },
  { id: 'usd', label: 'USD' },
] as const;

/** Currency and amount of an invoice. USD invoices have a second amount in TZS. */
export function InvoiceAmountFields({ forms, rowId }: InvoiceAmountFieldsProps) {
  const { draft, form } = useRecordForm(forms, rowId);
  const currency = draft.invoice_type.toUpperCase();
  const field = { forms, rowId };
  return (
    <FieldRow>
      <CompactChoiceRow
        label="Currency"
        value={draft.invoice_type}
        options={CURRENCIES}
        // The two amounts swap fields, so that each keeps its currency. The TZS form only hides the USD amount.
        onChange={(invoice_type) =>
          invoice_type !== draft.invoice_type &&
          form.updateDraft({ invoice_type, amount: draft.amount_tzs, amount_tzs: draft.amount })
        }
      />
      <FormAmount
        {...field}
        field="amount"
        label={`Amount (${currency})`}
        placeholder={`Amount (${currency})`}
        calculatorTitle={`Invoice amount (${currency})`}
      />
      {draft.invoice_type === 'usd' && (
        <FormAmount
          {...field}
          field="amount_tzs"
          label="Amount (TZS) — for payments and balance"
          placeholder="Amount (TZS)"
          calculatorTitle="Invoice amount (TZS)"
        />
      )}
    </FieldRow>
  );
}
