import { apiPath } from '@/core/http/apiPath';
import { type BookingResult, bookWithListCheck } from '@/core/http/bookWithListCheck';
import { fieldText } from '@/core/json/jsonRecord';

import { fetchSupplierFunds } from './supplierFunds';

export type SupplierFundsEntry = {
  readonly amount: number;
  readonly date: string;
  readonly description: string;
  readonly currency: 'TZS' | 'USD';
};

/** Adds money to a supplier's funds. If no answer comes, their history shows whether it was saved. */
export function saveSupplierFundsEntry(
  token: string,
  form: string,
  supplierId: string,
  entry: SupplierFundsEntry,
): Promise<BookingResult> {
  const submission = {
    path: apiPath`/supplier-balances/${supplierId}`,
    content: entry,
    form,
    newKey: form,
    // The answer doesn't have the entry. The history has already shown that there was no earlier one.
    judge: () => 'booked' as const,
  };
  return bookWithListCheck(token, submission, {
    name: "supplier's funds",
    loadList: async () => (await fetchSupplierFunds(token, supplierId)).balance_history,
    readSentFields: ({ amount, date, description }) => ({ amount, date, description }),
    readId: ({ id }) => fieldText(id),
  });
}
