import { useStore } from 'zustand';

import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';

import { useInvoicingViewModel } from './invoicingViewModel';

const CURRENCIES = [
  { id: 'tzs', label: 'TZS' },
  { id: 'usd', label: 'USD' },
] as const;

/** Invoices in shillings need no second amount. */
export function CurrencyChoice() {
  const { single } = useInvoicingViewModel();
  const currency = useStore(single.store, ({ draft }) => draft.invoice_type);
  return (
    <CompactChoiceRow
      label="Currency"
      value={currency}
      options={CURRENCIES}
      onChange={(invoice_type) =>
        single.change(invoice_type === 'tzs' ? { invoice_type, amount_tzs: '' } : { invoice_type })
      }
    />
  );
}
