import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldText } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { parseExpenseWholeAmount, parseFxTzsPerUsd } from '@/core/money/typedAmounts';
import { buildPayoutRequestFields } from '@/finance/payments/destinations/expensePayTo';
import { splitAmountAcrossCount } from '@/records/expenses/monthly/splitAmount';
import { expensePaymentPayload, paymentAmountErrorMessage } from '@/records/funding/expensePaymentDraft';
import type { FieldErrors } from '@/resource-list/forms/recordForms';

import { validateRouteExpenseFields } from '../expenseLine';
import type { RouteExpenseDraft } from './routeExpenseDraft';

interface KnownFacts {
  /** True if the chosen route's record names its truck. */
  readonly knowsTruck: boolean;
  /** The exchange rate of the chosen invoice. */
  readonly invoiceRate: number | null;
}

/** Errors by field. Empty if the expense can be posted. */
export function validateRouteExpense(draft: RouteExpenseDraft, facts: KnownFacts): FieldErrors {
  const isSplit = draft.allocation === 'multiple_routes';
  const amount = parseExpenseWholeAmount(draft.amount);
  const checks = {
    truck_filter_id:
      !isSplit &&
      !draft.truck_filter_id &&
      !facts.knowsTruck &&
      'Choose a truck, then an eligible open route. HARBO will not pick a route.',
    route_id: isSplit && draft.routeIds.length === 0 && 'Select at least one route.',
    amount:
      amount !== null && amount < draft.routeIds.length && 'The amount is too small to split across so many routes.',
    supplier_id:
      draft.postMode === 'supplier' &&
      !draft.supplier_id &&
      !draft.account_id &&
      'Chagua supplier au akaunti ya benki.',
    funding_source_id:
      draft.payment.intent === 'record_payment' &&
      !draft.payment.sourceId &&
      'Choose a funding source with available balance. A payee bank is not a transfer.',
    payment_amount: paymentAmountErrorMessage(draft.payment),
    ...(draft.postMode === 'customer' && invoiceChecks(draft, amount)),
    exchange_rate_tzs_per_usd: rateError(draft, facts.invoiceRate),
  };
  const { item_price, ...lineErrors } = validateRouteExpenseFields(draft, { requireRoute: !isSplit });
  return {
    ...Object.fromEntries(Object.entries(checks).flatMap(([field, text]) => (text ? [[field, text]] : []))),
    ...lineErrors,
    // The unit price is calculated, so show its error only if the user has typed one.
    ...(item_price && draft.item_price && { item_price }),
  };
}

function invoiceChecks(draft: RouteExpenseDraft, amount: number | null) {
  const credit = parseExpenseWholeAmount(draft.invoice_credit_amount);
  const isComparable = draft.invoice_currency === draft.expense_currency && amount !== null;
  const isSound = credit !== null && !(isComparable && credit > amount);
  return {
    invoice_id: !looksLikeUuid(draft.invoice_id) && 'Chagua invoice ya route — malipo yatachukuliwa kutoka kwa mteja.',
    invoice_credit_amount:
      draft.invoice_credit_amount.trim() !== '' &&
      !isSound &&
      'Credit must be a positive whole number and not exceed expense total.',
  };
}

/** An expense in dollars always needs a typed rate, because the route's total is in shillings. */
function rateError(draft: RouteExpenseDraft, invoiceRate: number | null): string | false {
  if (parseFxTzsPerUsd(draft.exchange_rate_tzs_per_usd) !== null) return false;
  if (draft.expense_currency === 'usd') {
    return 'Kwa gharama ya USD, weka rate (1 USD = ngapi TZS) ili route ionyeshe jumla kwa TZS.';
  }
  const differs = draft.postMode === 'customer' && draft.invoice_id !== '' && draft.invoice_currency === 'usd';
  return (
    differs &&
    invoiceRate === null &&
    'Sarafu ya invoice na ya line zinatofautiana. Weka FX (1 USD = ? TZS), au chagua invoice kutoka orodha baada ya kuchagua route ili rate ya invoice itumike.'
  );
}

/** The expense that is sent for one route. */
export interface RouteExpenseLine {
  /** The server books only one expense for each key. */
  readonly key: string;
  readonly amount: number;
  readonly body: JsonRecord;
}

/** One expense for each route, in the order of `routeIds`. */
export function buildRouteExpenseLines(
  draft: RouteExpenseDraft,
  routeIds: readonly string[],
  keys: readonly string[],
): readonly RouteExpenseLine[] {
  const total = parseExpenseWholeAmount(draft.amount) ?? 0;
  const { payment_amount, ...payment } = expensePaymentPayload(draft.payment);
  const typed = typeof payment_amount === 'number' ? payment_amount : null;
  // A payment request is always for the whole cost, even if an amount was typed before.
  const paid = draft.payment.intent === 'request_payment' ? total : typed;
  const amounts = splitAmountAcrossCount(total, routeIds.length);
  const payments = paid === null ? [] : splitAmountAcrossCount(paid, routeIds.length);
  const shared = { ...sharedBody(draft), ...payment };
  return routeIds.map((routeId, at) => {
    const amount = amounts[at] ?? 0;
    return {
      key: keys[at] ?? '',
      amount,
      body: {
        ...shared,
        route_id: routeId,
        item_number: 1,
        item_price: amount,
        total_amount: amount,
        ...(paid !== null && { payment_amount: payments[at] }),
      },
    };
  });
}

function sharedBody(draft: RouteExpenseDraft): JsonRecord {
  const isCustomers = draft.postMode === 'customer';
  const description = draft.description.trim();
  const rate = parseFxTzsPerUsd(draft.exchange_rate_tzs_per_usd);
  const credit = parseExpenseWholeAmount(draft.invoice_credit_amount);
  const { supplier_id, account_id, invoice_id } = draft;
  return {
    expense_type_id: draft.expense_type_id,
    ...(description && { description }),
    expense_date: draft.expense_date,
    expense_currency: draft.expense_currency,
    ...(draft.payment.intent === 'request_payment' && buildPayoutRequestFields(draft.payTo, supplier_id)),
    invoice_payment_from_customer: isCustomers,
    ...(rate !== null && { exchange_rate_tzs_per_usd: rate }),
    ...(isCustomers
      ? { invoice_id, ...(credit !== null && { invoice_credit_amount: credit }) }
      : { ...(supplier_id && { supplier_id }), ...(account_id && { account_id }) }),
  };
}

/** The confirmation above the list. */
export function expenseSavedMessage(lines: readonly RouteExpenseLine[], lastId: string): string {
  const total = formatMoneyWhole(
    lines.reduce((sum, { amount }) => sum + amount, 0),
    fieldText(lines[0]?.body.expense_currency).toUpperCase() || undefined,
  );
  const name = looksLikeUuid(lastId) ? lastId.slice(0, 8) : lastId;
  if (lines.length > 1) return `Saved ${lines.length} expense(s) · allocated ${total}${name && ` · ${name}`}`;
  return `Saved expense${name && ` ${name}`} · ${total}`;
}
