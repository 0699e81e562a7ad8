import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { formatWhole } from '@/core/money/moneyText';
import { COST_FACTS, heldPayment, judgeCost } from '@/records/expenses/booking/heldCost';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import type { FormSubmission } from '@/resource-list/forms/bookForm';
import type { RouteExpenseLine } from './routeExpenseBody';

const EXPENSES = '/expenses';
const TIMEOUT_MS = 60_000;

/** One cost on one route. `isSentAgain` after it had been booked, together with others that weren't. */
export function expenseSubmission(token: string, { key, body }: RouteExpenseLine, isSentAgain = false): FormSubmission {
  return {
    path: EXPENSES,
    content: body,
    title: `A cost of ${formatWhole(readableAmount(body.total_amount))}`,
    recognisedBy: COST_FACTS,
    newKey: key,
    timeoutMs: TIMEOUT_MS,
    send: ({ idempotencyKey }) =>
      mutateAuthedResource('POST', EXPENSES, token, { ...body, client_request_id: idempotencyKey }, SENDING),
    judge: (answer, contents) =>
      judgeCost(heldExpense(normalizeSingleEntityRecord(answer) ?? {}, body), contents, isSentAgain),
    // The server keeps dollars in shillings, at the rate of the day on which they came.
    correctable: body.expense_currency === 'usd' ? undefined : CORRECTABLE,
  };
}

const SENDING = { timeoutMs: TIMEOUT_MS, max429Retries: 1 };

/** What the books hold of a cost, in the words in which one is sent: dollars are stored in shillings too. */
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
    ...heldPayment(record, body),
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
