import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import type { FormSubmission } from '@/resource-list/forms/bookForm';

import { judgeCost } from '../heldCost';
import { heldMonthlyExpense, type MonthlyPosting } from './monthlyExpenseBody';

/** Of a form that is sent again, a part may have been booked with what it said before. */
export function monthlySubmission(
  token: string,
  { path, body }: MonthlyPosting,
  key: string,
  isSentAgain: boolean,
): FormSubmission {
  return {
    path,
    content: body,
    newKey: key,
    form: key,
    send: ({ idempotencyKey }) => {
      const keyed = { ...body, client_request_id: idempotencyKey };
      return mutateAuthedResource('POST', path, token, keyed, { idempotencyKey });
    },
    judge: (answer, contents) => judgeCost(heldMonthlyExpense(answer, body), contents, isSentAgain),
    correctable: 'truck_id' in body ? CORRECTABLE : undefined,
  };
}

const CORRECTABLE: FormSubmission['correctable'] = {
  fields: ['truck_id', 'supplier_id', 'account_id', 'month', 'amount', 'expense_name', 'expense_date', 'description'],
  correct: (token, id, facts) => mutateAuthedResource('PUT', apiPath`/monthly-expenses/${id}`, token, facts),
};
