import type { JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import type { FieldErrors } from '@/resource-list/forms/recordForms';

import { EMPTY_LIST_CHOICE } from '../../treasury/movements/moneyMovements';

/** Who received the payment, and when. Used for payments of one invoice and of several. */
export interface PaymentSourceDraft {
  readonly payment_type_id: 'bank' | 'supplier';
  readonly account: ListChoice;
  readonly supplier: ListChoice;
  readonly payment_date: string;
  readonly description: string;
  readonly include_vat_on_bank_deposit: boolean;
}

/** The form's fields by the names in the server's errors. */
export const PAYMENT_FIELD_NAMES = { account_id: 'account', supplier_id: 'supplier' };

export function createInitialPaymentSource(): PaymentSourceDraft {
  return {
    payment_type_id: 'bank',
    account: EMPTY_LIST_CHOICE,
    supplier: EMPTY_LIST_CHOICE,
    payment_date: businessDay(),
    description: '',
    include_vat_on_bank_deposit: false,
  };
}

export function validatePaymentSource({
  payment_type_id,
  account,
  supplier,
  payment_date,
}: PaymentSourceDraft): FieldErrors {
  return {
    ...(payment_type_id === 'bank' && !account.id && { account: 'Select a bank account.' }),
    ...(payment_type_id === 'supplier' && !supplier.id && { supplier: 'Select a supplier.' }),
    ...(!payment_date.trim() && { payment_date: 'Select the payment date.' }),
  };
}

/** The fields that all invoices of a payment share. Amounts and VAT are added for each invoice. */
export function buildPaymentSourceFields({
  payment_type_id,
  account,
  supplier,
  payment_date,
  description,
}: PaymentSourceDraft): JsonRecord {
  const note = description.trim();
  return {
    payment_type_id,
    payment_date: payment_date.trim(),
    ...(note && { description: note }),
    ...(payment_type_id === 'bank' ? { account_id: account.id } : { supplier_id: supplier.id }),
  };
}

export function isVatIncludedInDeposit(source: PaymentSourceDraft): boolean {
  return source.payment_type_id === 'bank' && source.include_vat_on_bank_deposit;
}
