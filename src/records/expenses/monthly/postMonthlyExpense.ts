import { mutateAuthedResource } from '@/core/http/authedCalls';
import { toArray } from '@/core/http/envelope';
import type { Submission } from '@/core/http/submissionMemory';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';

import { judgeCost, savedPaymentIntent } from '@/records/expenses/booking/heldCost';

export interface MonthlyPosting {
  readonly path: string;
  readonly body: JsonRecord;
}

/** Set `isSentAgain` if part of the form may have been saved before, with other values. */
export function monthlySubmission(token: string, { path, body }: MonthlyPosting, isSentAgain: boolean): Submission {
  return {
    path,
    content: body,
    send: ({ idempotencyKey }) => {
      const keyed = { ...body, client_request_id: idempotencyKey };
      return mutateAuthedResource('POST', path, token, keyed, { idempotencyKey });
    },
    judge: (answer, contents) => judgeCost(savedMonthlyExpense(answer, body), contents, isSentAgain),
  };
}

/** The saved cost, in the fields in which it is sent. The cost of a company name has one record for each truck. */
export function savedMonthlyExpense(reply: unknown, body: JsonRecord): JsonRecord {
  const records = isJsonRecord(reply) && 'amount' in reply ? [reply] : toArray(reply);
  const [first = {}] = records;
  const { supplier_id, account_id, month, expense_name, expense_date, description, truck_id } = first;
  const shared = { supplier_id, account_id, month, expense_name, expense_date, description };
  if (!Array.isArray(body.truck_ids))
    return { ...shared, truck_id, amount: first.amount, ...savedPaymentIntent(first, body) };
  if (records.length === 0) return {};
  const charged = new Set(records.map((record) => fieldText(record.truck_id)));
  const isSameSet = charged.size === body.truck_ids.length && body.truck_ids.every((id) => charged.has(fieldText(id)));
  return {
    ...shared,
    amount: records.reduce((sum, record) => sum + readableAmount(record.amount), 0),
    truck_ids: isSameSet ? body.truck_ids : [...charged],
  };
}
