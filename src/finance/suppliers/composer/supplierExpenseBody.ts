import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { parseExpenseWholeAmount, parseFxTzsPerUsd } from '@/core/money/typedAmounts';
import { parseExpenseLine, validateRouteExpenseFields } from '@/finance/expenses/expenseLine';
import type { RouteExpenseLine } from '@/finance/expenses/route/routeExpenseBody';
import type { FieldErrors } from '@/resource-list/forms/recordForms';

import { isSupplierExpenseBatch, needsExpenseExchangeRate, type SupplierExpenseDraft } from './supplierExpenseDraft';

export interface SupplierExpenseFormErrors {
  readonly title: string;
  readonly errors: FieldErrors;
}

const NO_INVOICE = {
  invoice: 'Chagua invoice (tab: Supplier + invoice) kabla ya kuchapisha.',
  customer: 'Chagua invoice ya mteja — gharama itakatwa kwenye invoice hiyo.',
};

/** Returns one group of errors at a time, because later checks need the earlier fields. */
export function validateSupplierExpense(
  draft: SupplierExpenseDraft,
  invoiceRate: number | null,
): SupplierExpenseFormErrors | null {
  const fields = {
    ...wholePieces(draft),
    expense_date: draft.expense_date || (isSupplierExpenseBatch(draft) && draft.lines[0]?.expense_date) || '',
  };
  const missing = validateRouteExpenseFields(fields, { requireRoute: !isSupplierExpenseBatch(draft) });
  if (Object.keys(missing).length > 0) return { title: 'Missing details', errors: missing };
  if (draft.kind !== 'customer' && !looksLikeUuid(draft.supplier_id)) {
    const errors = { supplier_id: 'Chagua wasambazaji (supplier) kabla ya kuchapisha.' };
    return { title: 'Supplier', errors };
  }
  return invoiceProblem(draft) ?? rateProblem(draft, invoiceRate);
}

/** Some expense types allow decimal quantities, but a supplier's bill never does. */
function wholePieces(draft: SupplierExpenseDraft): SupplierExpenseDraft {
  return { ...draft, expense_type_query: '' };
}

function invoiceProblem(draft: SupplierExpenseDraft): SupplierExpenseFormErrors | null {
  if (draft.kind === 'supplier') return null;
  if (!draft.invoice_id) return { title: 'Invoice', errors: { invoice_id: NO_INVOICE[draft.kind] } };
  if (!looksLikeUuid(draft.invoice_id)) {
    return { title: 'Invoice credit', errors: { invoice_id: 'Choose the invoice from the list.' } };
  }
  const credit = typedCredit(draft);
  const total = parseExpenseWholeAmount(draft.amount) ?? 0;
  const isSound = credit === '' || (parseExpenseWholeAmount(credit) ?? Number.POSITIVE_INFINITY) <= total;
  if (isSound) return null;
  const text = 'Credit must be a positive whole number and not exceed expense total.';
  return { title: 'Invoice credit', errors: { invoice_credit_amount: text } };
}

/** Only the kind "Supplier + invoice" has this field. */
function typedCredit({ kind, invoice_credit_amount }: SupplierExpenseDraft): string {
  return kind === 'invoice' ? invoice_credit_amount.trim() : '';
}

function rateProblem(draft: SupplierExpenseDraft, invoiceRate: number | null): SupplierExpenseFormErrors | null {
  if (!needsExpenseExchangeRate(draft) || parseFxTzsPerUsd(draft.exchange_rate_tzs_per_usd) !== null) return null;
  const because = (text: string) => ({ title: 'Exchange rate', errors: { exchange_rate_tzs_per_usd: text } });
  if (draft.expense_currency === 'usd') {
    return because(
      isSupplierExpenseBatch(draft)
        ? 'Kwa gharama ya USD, weka FX (1 USD = ? TZS).'
        : 'Kwa gharama ya USD, weka FX (1 USD = ? TZS) ili jumla iweke kwenye route kwa TZS.',
    );
  }
  if (invoiceRate !== null) return null;
  return because(
    'Sarafu ya invoice na ya line zinatofautiana. Weka FX (1 USD = ? TZS), au chagua invoice kutoka orodha.',
  );
}

interface PostedOn {
  readonly routeId: string;
  readonly day: string;
  /** Beginning of the key by which the server recognises duplicates. */
  readonly key: string;
}

/** The expense to send for one route. */
export function buildSupplierExpenseLine(draft: SupplierExpenseDraft, on: PostedOn): RouteExpenseLine {
  const { qty, unitPrice, amount } = parseExpenseLine(wholePieces(draft));
  const { kind, supplier_id, account_id, invoice_id } = draft;
  const description = draft.description.trim();
  const rate = needsExpenseExchangeRate(draft) ? parseFxTzsPerUsd(draft.exchange_rate_tzs_per_usd) : null;
  const credit = parseExpenseWholeAmount(typedCredit(draft));
  const body = {
    route_id: on.routeId,
    expense_type_id: draft.expense_type_id,
    item_number: qty,
    item_price: unitPrice,
    total_amount: amount,
    ...(description && { description }),
    expense_date: on.day,
    expense_currency: draft.expense_currency,
    ...(kind === 'customer' ? { invoice_payment_from_customer: true } : { supplier_id }),
    ...(kind === 'invoice' && account_id && { account_id }),
    ...(rate !== null && { exchange_rate_tzs_per_usd: rate }),
    ...(kind !== 'supplier' && { invoice_id, ...(credit !== null && { invoice_credit_amount: credit }) }),
  };
  return { key: `${on.key}-${on.routeId}`.slice(0, 120), amount: amount ?? 0, body };
}
