import { waitWithBudget } from '@/core/actions/waitWithBudget';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { isUnknownSaveStatus } from '@/core/http/submissionKey';
import type { Submission } from '@/core/http/submissionMemory';
import { readBookedFields } from '@/core/http/unconfirmedSubmission';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWithCents, formatWhole } from '@/core/money/moneyText';
import { readCostVerdict } from '@/records/expenses/booking/savedCost';
import { normalizeSingleEntityRecord } from '@/records/replyRows';

/** Expenses and revenues have separate addresses on the server. */
export type PersonalRecordKind = 'expenses' | 'revenues';

export const PERSONAL_EXPENSE_SAVE_MS = 18_000;
const LOOK_UP_MS = 8000;

export interface PersonalRecordSave {
  readonly kind: PersonalRecordKind;
  readonly id: string;
  readonly body: JsonRecord;
  /** An earlier attempt was sent with this id, and the server may have saved it. */
  readonly wasSent: boolean;
}

/** Saves an expense or a revenue only once, however often it is sent with the same id. */
export function buildPersonalSubmission(token: string, save: PersonalRecordSave): Submission {
  const { kind, id, body, wasSent } = save;
  const path = `/personal-${kind}`;
  const dollars = amountOrZero(body.account_book_amount);
  return {
    path,
    content: body,
    newKey: id,
    form: id,
    title: joinFilled(
      [
        `${kind === 'expenses' ? 'An expense' : 'Revenue'} of ${formatWhole(amountOrZero(body.amount))}`,
        dollars > 0 && formatMoneyWithCents(dollars, 'USD'),
      ],
      ' · ',
    ),
    identifyingFields: ['owner_id', 'expense_date', 'revenue_date', 'amount'],
    async send({ idempotencyKey, isRetry }) {
      const sent = { ...save, id: idempotencyKey };
      return (wasSent || isRetry ? await findRecorded(token, sent) : null) ?? post(token, sent);
    },
    judge: (answer, contents) =>
      readCostVerdict(readBookedFields(normalizeSingleEntityRecord(answer), PERSONAL_RECORD_FIELDS), contents, wasSent),
  };
}

export const PERSONAL_RECORD_FIELDS = [
  'owner_id',
  'amount',
  'expense_date',
  'revenue_date',
  'description',
  'supplier_id',
  'account_id',
  'account_book_amount',
];

async function post(token: string, save: PersonalRecordSave): Promise<JsonRecord> {
  const { kind, id, body } = save;
  const call = mutateAuthedResource(
    'POST',
    `/personal-${kind}`,
    token,
    { ...body, client_request_id: id },
    {
      timeoutMs: PERSONAL_EXPENSE_SAVE_MS,
      max429Retries: 0,
      idempotencyKey: id,
    },
  );
  try {
    const answer = await waitWithBudget(call, PERSONAL_EXPENSE_SAVE_MS);
    const record = normalizeSingleEntityRecord(answer.value);
    if (record && fieldText(record.id)) return record;
    // The answer was late or contains no record, so we don't know what was saved.
    throw new ApiRequestError("We don't know whether this was saved.", { isUnconfirmedWrite: true });
  } catch (error) {
    const recorded = isUnknownSaveStatus(error) ? await findRecorded(token, save) : null;
    if (recorded) return recorded;
    throw error;
  }
}

/**
 * Finds the expense that the server has saved with this id. Null if there is none, or if the search fails. Revenues
 * can't be searched.
 */
async function findRecorded(token: string, { kind, id }: PersonalRecordSave): Promise<JsonRecord | null> {
  if (kind !== 'expenses') return null;
  const path = `/personal-expenses/match?client_request_id=${encodeURIComponent(id)}`;
  const call = fetchAuthedResource(path, token, { timeoutMs: LOOK_UP_MS, priority: true }).catch(() => null);
  const record = normalizeSingleEntityRecord((await waitWithBudget(call, LOOK_UP_MS)).value);
  return record && fieldText(record.id) ? record : null;
}
