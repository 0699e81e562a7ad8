import { fetchAuthedResource } from '@/core/http/authedCalls';
import { bookListed, type ListedRecord } from '@/core/http/bookListed';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { isJsonRecord } from '@/core/json/jsonRecord';

import { readBankFlowId } from './bankFlowId';
import { movementSubmission } from './saveMovement';

const PATH = '/cash-withdraw';

export type Withdrawal = {
  readonly account_id: string;
  /** In the account's currency. */
  readonly amount: number;
  readonly date: string;
  readonly method: string;
  readonly notes: string;
};

/** Books a withdrawal once. After a lost answer, the list of withdrawals tells whether it is there. */
export function saveWithdrawal(token: string, form: string, withdrawal: Withdrawal): Promise<ListedRecord> {
  const submission = { ...movementSubmission(token, [PATH], withdrawal), form, newKey: form };
  return bookListed(token, submission, {
    name: 'withdrawals',
    read: async () => normalizeApiListResponse(await fetchAuthedResource(PATH, token)),
    factsOf: ({ account_id, account, amount, total_amount, date, method, notes }) => ({
      account_id: account_id ?? (isJsonRecord(account) ? account.id : undefined),
      amount: amount ?? total_amount,
      date,
      method,
      notes,
    }),
    idOf: readBankFlowId,
  });
}
