import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { buildMovementSubmission, type MovementPaths } from '@/records/treasury/buildMovementSubmission';
import type { OpenList } from '@/resource-list/contract/openList';
import type { SendableForm } from '@/resource-list/forms/recordForms';
import { submitBookingForm } from '@/resource-list/forms/submitBookingForm';
import type { CorrectionRules } from '@/ui/submissions/earlierRecord';

import { MOVEMENT_FIELD_NAMES } from './moneyMovements';

export interface MovementToBook {
  readonly form: SendableForm;
  readonly paths: MovementPaths;
  readonly body: JsonRecord;
  readonly failure: readonly [title: string, message: string];
  readonly fieldNames?: Readonly<Record<string, string>>;
  /** Called when the movement is saved, before the list reloads. */
  booked?(): void;
}

/** Deposits and withdrawals can be edited later, except for their account. */
const CORRECTED = ['/cash-deposit', '/cash-withdraw'];
const CORRECTED_FIELDS = [
  'amount',
  'total_amount',
  'date',
  'status',
  'note',
  'notes',
  'description',
  'reference',
  'reference_id',
];

/**
 * Saves a deposit, withdrawal, transfer or top-up. A retry never saves it twice. Returns null if nothing new was saved,
 * after telling the user.
 */
export async function bookMovement(list: OpenList, movement: MovementToBook): Promise<JsonRecord | null> {
  const { form, paths, body, failure, fieldNames = MOVEMENT_FIELD_NAMES, booked } = movement;
  const [path] = paths;
  const correctable: CorrectionRules = {
    fields: CORRECTED_FIELDS,
    correct: (token, id, facts) => mutateAuthedResource('PUT', `${path}${apiPath`/${id}`}`, token, facts),
  };
  const done: { record?: JsonRecord } = {};
  await submitBookingForm(list, {
    form,
    fieldNames,
    failure,
    submissions: (token) => [
      {
        ...buildMovementSubmission(token, paths, body),
        correctable: CORRECTED.includes(path) ? correctable : undefined,
      },
    ],
    saved: () => booked?.(),
    success([reply]) {
      done.record = isJsonRecord(reply) ? reply : {};
      return undefined;
    },
  });
  return done.record ?? null;
}
