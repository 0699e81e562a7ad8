import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { COST_IDENTITY_FIELDS, readCostVerdict, readSavedPaymentIntent } from '@/records/expenses/booking/savedCost';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import type { FormSubmission } from '@/resource-list/forms/submitBookingForm';
import type { RouteExpenseLine } from './routeExpenseBody';

const EXPENSES = '/expenses';
const TIMEOUT_MS = 60_000;

/** Set `isSentAgain` if some routes are already booked and all of them are sent again. */
export function buildRouteExpenseSubmission(
  token: string,
  { key, body }: RouteExpenseLine,
  isSentAgain = false,
): FormSubmission {
  return {
    path: EXPENSES,
    content: body,
    title: `Expense of ${formatMoneyWithCents(amountOrZero(body.total_amount), fieldText(body.expense_currency).toUpperCase() || undefined)}`,
    identifyingFields: COST_IDENTITY_FIELDS,
    newKey: key,
    timeoutMs: TIMEOUT_MS,
    send: ({ idempotencyKey }) =>
      mutateAuthedResource('POST', EXPENSES, token, { ...body, client_request_id: idempotencyKey }, SENDING),
    judge: (answer, contents) =>
      readCostVerdict(heldExpense(normalizeSingleEntityRecord(answer) ?? {}, body), contents, isSentAgain),
    // Dollar expenses can't be corrected, because the server stores them in shillings.
    correctable: body.expense_currency === 'usd' ? undefined : CORRECTABLE,
  };
}

const SENDING = { timeoutMs: TIMEOUT_MS, max429Retries: 1 };

/** Converts the booked expense to the fields in which it was sent, to compare them. */
function heldExpense(record: JsonRecord, body: JsonRecord): JsonRecord {
  const { route_id, expense_type_id, expense_date, supplier_id, account_id, description } = record;
  const currency = fieldText(record.expense_currency).toLowerCase();
  return {
    route_id,
    expense_type_id,
    expense_date,
    supplier_id,
    account_id,
    description,
    expense_currency: currency || undefined,
    total_amount: currency === 'usd' ? record.total_amount_usd : record.total_amount,
    ...readSavedPaymentIntent(record, body),
  };
}

const CORRECTABLE: FormSubmission['correctable'] = {
  fields: [
    'expense_type_id',
    'item_number',
    'item_price',
    'total_amount',
    'description',
    'expense_date',
    'supplier_id',
    'account_id',
  ],
  correct: (token, id, facts) => mutateAuthedResource('PUT', apiPath`/expenses/${id}`, token, facts),
};
