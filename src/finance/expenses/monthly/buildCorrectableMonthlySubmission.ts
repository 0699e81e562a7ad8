import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import {
  buildMonthlyExpenseSubmission,
  type MonthlyExpensePosting,
} from '@/records/expenses/monthly/postMonthlyExpense';
import type { FormSubmission } from '@/resource-list/forms/submitBookingForm';

/** If an earlier attempt was booked with other values, it can be corrected, but only for a single truck. */
export function buildCorrectableMonthlySubmission(
  token: string,
  posting: MonthlyExpensePosting,
  key: string,
  isSentAgain: boolean,
): FormSubmission {
  return {
    ...buildMonthlyExpenseSubmission(token, posting, isSentAgain),
    newKey: key,
    form: key,
    correctable: 'truck_id' in posting.body ? CORRECTABLE : undefined,
  };
}

const CORRECTABLE: FormSubmission['correctable'] = {
  fields: ['truck_id', 'supplier_id', 'account_id', 'month', 'amount', 'expense_name', 'expense_date', 'description'],
  correct: (token, id, facts) => mutateAuthedResource('PUT', apiPath`/monthly-expenses/${id}`, token, facts),
};
