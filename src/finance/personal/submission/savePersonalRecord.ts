import { waitWithBudget } from '@/core/actions/waitWithBudget';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { failedWithStatus } from '@/core/http/errorTests';
import { isUnknownSaveStatus } from '@/core/http/submissionKey';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { leadingDay } from '@/core/time/leadingDay';
import { normalizeSingleEntityRecord } from '@/records/replyRows';

import type { PersonalKind } from './personalSubmission';

export const PERSONAL_EXPENSE_SAVE_MS = 18_000;
const LOOK_UP_MS = 8000;

const NOT_RENEWED =
  'Your session could not be renewed. Sign in again. The form was kept and the original submission id was not replaced.';
const NOT_PERMITTED = 'You do not have permission to save this personal expense. The form was kept.';

export interface PersonalSave {
  readonly kind: PersonalKind;
  readonly id: string;
  readonly body: JsonRecord;
  /** An earlier try went out under this id: the server may have recorded that one. */
  readonly wasSent: boolean;
}

export interface SavedPersonalRecord {
  readonly record: JsonRecord;
  /** The server has the earlier try, and that one says something else than what was sent now. */
  readonly isAnother: boolean;
}

/** Records an expense or a revenue once, however often it is sent under its id. */
export async function savePersonalRecord(token: string, save: PersonalSave): Promise<SavedPersonalRecord> {
  const found = save.wasSent ? await findRecorded(token, save) : null;
  const record = found ? { ...found, already_recorded: true } : await post(token, save);
  return { record, isAnother: save.wasSent && saysAnother(record, save) };
}

async function post(token: string, save: PersonalSave): Promise<JsonRecord> {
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
    // Too late, or an answer that names no record: neither says what is in the books.
    throw new ApiRequestError('The save was not confirmed.', { unclearWrite: true });
  } catch (error) {
    const isInDoubt = isUnknownSaveStatus(error) || failedWithStatus(error, 408);
    const recorded = isInDoubt ? await findRecorded(token, save) : null;
    if (recorded) return recorded;
    throw failedWithStatus(error, 401, 403) ? new Error(signInFailure(error), { cause: error }) : error;
  }
}

/** The record that the server has under the id of an expense; nobody can ask for revenues. A failure finds nothing. */
async function findRecorded(token: string, { kind, id }: PersonalSave): Promise<JsonRecord | null> {
  if (kind !== 'expenses') return null;
  const path = `/personal-expenses/match?client_request_id=${encodeURIComponent(id)}`;
  const call = fetchAuthedResource(path, token, { timeoutMs: LOOK_UP_MS, priority: true }).catch(() => null);
  const record = normalizeSingleEntityRecord((await waitWithBudget(call, LOOK_UP_MS)).value);
  return record && fieldText(record.id) ? record : null;
}

function signInFailure(error: unknown): string {
  return failedWithStatus(error, 401) ? NOT_RENEWED : parseApiError(error, NOT_PERMITTED);
}

/** Other fields may name who recorded it. */
const OWNER = fieldList('owner_id', 'owner.id');
const AMOUNT = fieldList('amount', 'total_amount', 'expense_amount');
const DATE = fieldList('expense_date', 'revenue_date', 'date');

/** By amount, owner and day. What the record doesn't tell is no difference. */
function saysAnother(record: JsonRecord, { body }: PersonalSave): boolean {
  const amount = firstFilledText(record, AMOUNT);
  const owner = firstFilledText(record, OWNER).toLowerCase();
  const day = leadingDay(firstFilledText(record, DATE));
  return (
    (amount !== '' && amountValue(amount) !== body.amount) ||
    (owner !== '' && owner !== fieldText(body.owner_id).toLowerCase()) ||
    (day !== '' && day !== leadingDay(firstFilledText(body, DATE)))
  );
}
