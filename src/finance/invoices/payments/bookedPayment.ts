import { fieldText, isYesValue, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay, formatShortDate } from '@/core/time/businessTime';
import { readIsoDay } from '@/core/time/readIsoDay';
import { transactionPaidViaName } from '@/records/invoices/payments/paymentLines';
import type { OpenList } from '@/resource-list/contract/openList';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { supplierPickOptions, validBankAccountOptions } from '../../treasury/movements/pickOptions';
import {
  buildInvoicePaymentContext,
  formatInitialAmounts,
  type InvoicePaymentContext,
  type TypedPaymentAmounts,
} from './paymentAmounts';
import type { PaymentSourceDraft } from './paymentSource';

export interface BookedPaymentDraft extends PaymentSourceDraft, TypedPaymentAmounts {
  readonly basis: InvoicePaymentContext;
}

const BOOKED_ON = fieldList('payment_date', 'created_at');

export function buildBookedPaymentDraft(list: OpenList, invoice: JsonRecord, payment: JsonRecord): BookedPaymentDraft {
  const amounts = {
    tzs: Math.max(0, amountOrZero(payment.amount_paid)),
    usd: Math.max(0, amountOrZero(payment.amount_paid_usd)),
  };
  const basis = buildInvoicePaymentContext(invoice, amounts, true);
  const accountId = fieldText(payment.account_id);
  const named = (id: string, options: readonly TypeaheadOption[]) => ({
    id,
    label: id && (options.find((option) => option.id === id)?.label ?? transactionPaidViaName(payment)),
  });
  return {
    ...formatInitialAmounts(basis),
    basis,
    payment_type_id: accountId ? 'bank' : 'supplier',
    account: named(accountId, validBankAccountOptions(readReferenceList(list, 'bankAccounts').rows)),
    supplier: named(fieldText(payment.supplier_id), supplierPickOptions(readReferenceList(list, 'suppliers').rows)),
    payment_date: readIsoDay(firstFilledText(payment, BOOKED_ON)) || businessDay(),
    description: fieldText(payment.description),
    include_vat_on_bank_deposit: isYesValue(payment.include_vat_on_bank_deposit),
  };
}

/** Formats a field's value for the message about a colleague's change. Null for fields that the form doesn't show. */
export function formatBookedPaymentField(field: string, payment: BookedPaymentDraft): string | null {
  const { basis, account, supplier } = payment;
  switch (field) {
    case 'account':
    case 'supplier':
      return account.label || supplier.label;
    case 'amount_paid':
      return formatMoneyWithCents(basis.opened.tzs);
    case 'amount_paid_usd':
      return basis.currencyMode === 'tzs' ? null : formatMoneyWithCents(basis.opened.usd, 'USD');
    case 'payment_date':
      return formatShortDate(payment.payment_date);
    case 'description':
      return payment.description && `"${payment.description}"`;
    default:
      return null;
  }
}
