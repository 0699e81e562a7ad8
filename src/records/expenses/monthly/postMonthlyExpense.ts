import { mutateAuthedResource } from '@/core/http/authedCalls';
import { toArray } from '@/core/http/envelope';
import type { Submission } from '@/core/http/submissionMemory';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';

import { readCostVerdict, readSavedPaymentIntent } from '@/records/expenses/booking/savedCost';

export interface MonthlyExpensePosting {
  readonly path: string;
  readonly body: JsonRecord;
}

/** Set `isSentAgain` if part of the form may have been saved before, with other values. */
export function buildMonthlyExpenseSubmission(
  token: string,
  { path, body }: MonthlyExpensePosting,
  isSentAgain: boolean,
): Submission {
  return {
    path,
    content: body,
    send: ({ idempotencyKey }) => {
      const keyed = { ...body, client_request_id: idempotencyKey };
      return mutateAuthedResource('POST', path, token, keyed, { idempotencyKey });
    },
    judge: (answer, contents) => readCostVerdict(readSavedMonthlyExpense(answer, body), contents, isSentAgain),
  };
}

/** The saved cost, in the fields in which it is sent. The cost of a company name has one record for each truck. */
export function readSavedMonthlyExpense(reply: unknown, body: JsonRecord): JsonRecord {
  const records = isJsonRecord(reply) && 'amount' in reply ? [reply] : toArray(reply);
  const [first = {}] = records;
  const { supplier_id, account_id, month, expense_name, expense_date, description, truck_id } = first;
  const shared = { supplier_id, account_id, month, expense_name, expense_date, description };
  if (!Array.isArray(body.truck_ids))
    return { ...shared, truck_id, amount: first.amount, ...readSavedPaymentIntent(first, body) };
  if (records.length === 0) return {};
  const charged = new Set(records.map((record) => fieldText(record.truck_id)));
  const isSameSet = charged.size === body.truck_ids.length && body.truck_ids.every((id) => charged.has(fieldText(id)));
  return {
    ...shared,
    amount: records.reduce((sum, record) => sum + amountOrZero(record.amount), 0),
    truck_ids: isSameSet ? body.truck_ids : [...charged],
  };
}
