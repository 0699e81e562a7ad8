import { fetchAuthedResource } from '@/core/http/authedCalls';
import { bookListed, type ListedRecord } from '@/core/http/bookListed';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { requireNoDuplicate } from '@/core/http/lostLike';
import { isWhatWasSent } from '@/core/http/openSubmission';
import { closeSubmission, readSubmissions } from '@/core/http/submissionMemory';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { readBankFlowId } from './bankFlowId';
import { movementSubmission } from './saveMovement';

export type CashList = '/cash-withdraw' | '/cash-deposit';

export type Withdrawal = {
  readonly account_id: string;
  /** In the account's currency. */
  readonly amount: number;
  readonly date: string;
  readonly method: string;
  readonly notes: string;
};

export function saveWithdrawal(token: string, form: string, withdrawal: Withdrawal): Promise<ListedRecord> {
  return saveCash(token, '/cash-withdraw', form, withdrawal);
}

/**
 * Books a deposit or a withdrawal. If no answer comes, the list shows whether it was saved. To book many, pass a `read`
 * that loads the list once.
 */
export async function saveCash(
  token: string,
  list: CashList,
  form: string,
  cash: Withdrawal,
  read = async () => normalizeApiListResponse(await fetchAuthedResource(list, token)),
): Promise<ListedRecord> {
  const submission = { ...movementSubmission(token, [list], cash), form, newKey: form };
  await requireNoDuplicate(submission);
  return bookListed(token, submission, {
    name: list === '/cash-deposit' ? 'deposits' : 'withdrawals',
    read,
    factsOf,
    idOf: readBankFlowId,
  });
}

function factsOf({ account_id, account, amount, total_amount, date, method, notes }: JsonRecord): JsonRecord {
  const accountId = account_id ?? (isJsonRecord(account) ? account.id : undefined);
  return { account_id: accountId, amount: amount ?? total_amount, date, method, notes };
}

/**
 * Ends the form's unconfirmed submissions that are in the list by now. Otherwise a new record with the same values
 * would be taken for the old one.
 */
export async function closeBookedCashSubmissions(
  list: CashList,
  rows: readonly JsonRecord[],
  form: string,
): Promise<void> {
  const ofList = (await readSubmissions()).filter((open) => open.path === list && open.form.includes(form));
  for (const { key, contents, known } of ofList) {
    const isThere = (row: JsonRecord) => contents.some((sent) => isWhatWasSent(factsOf(row), sent));
    if (rows.some((row) => isThere(row) && !known.includes(readBankFlowId(row)))) await closeSubmission(key);
  }
}
