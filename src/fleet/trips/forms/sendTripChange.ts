import { parseApiError } from '@/core/http/errorSentences';
import { type RecordLookup, saveOnce } from '@/core/http/saveOnce';
import { isUnknownSaveStatus } from '@/core/http/submissionKey';
import { readBookedFields } from '@/core/http/unconfirmedSubmission';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ViewModelState } from '@/core/view-models/viewModel';
import { showAlert } from '@/platform/dialogs';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';
import type { TripsScreenState } from '../screen/tripsScreenState';
import type { TripsViewModel } from '../screen/tripsViewModel';
import type { TripForms } from './tripForms';

interface TripChange {
  /** Identifies the change, so that its button shows the progress. */
  readonly name: string;
  /** Missing if the change creates a new trip. */
  readonly trip?: JsonRecord;
  /** `reload` reloads the records on screen. */
  send(token: string, reload: () => Promise<void>): Promise<unknown>;
  /** Closes the form after saving. The records are still reloading then. */
  saved?(): void;
  /** Returns true if the caller handles this refusal itself, so that no error is shown. */
  takesRefusal?(message: string): boolean;
  readonly success?: readonly [title: string, message: string];
  readonly failure: readonly [title: string, fallback: string];
}

export function updateTripForms(viewModel: TripsViewModel, change: Partial<TripForms>): void {
  viewModel.write(({ forms }) => ({ forms: { ...forms, ...change } }));
}

/** Tells the user why a form can't be sent. Set the errors of its fields first. */
export function showValidationError(sentence: string): Promise<void> {
  focusFirstInvalidField();
  return showAlert('Validation', sentence);
}

/** An earlier attempt was saved, but with other values. */
class SavedBefore extends Error {
  constructor() {
    super('An earlier attempt was saved after all. Check it before you save this one as well.');
  }
}

/** All changes share this key, so that only one of them is sent at a time. */
export const SAVING_TRIP_CHANGE = 'change';

/** The name of the change that is being sent; empty if there is none. */
export function getRunningTripChange({ busy }: ViewModelState<TripsScreenState>): string {
  return busy.get(SAVING_TRIP_CHANGE) ?? '';
}

/** Sends one change at a time. If the answer gets lost, the records reload before anything else can be sent. */
export async function sendTripChange(viewModel: TripsViewModel, change: TripChange): Promise<void> {
  const { name, trip, failure, success } = change;
  let hasReloaded = false;
  const reload = () => {
    hasReloaded = true;
    return trip ? viewModel.tripChanged(trip) : viewModel.load('changed');
  };
  const work = async () => {
    try {
      await change.send(viewModel.token, reload);
    } catch (error) {
      if (isUnknownSaveStatus(error) && !hasReloaded) await reload();
      throw error;
    }
    if (!hasReloaded) void reload();
    change.saved?.();
    return success;
  };
  const told = (error: unknown) => {
    const message = parseApiError(error, failure[1]);
    const title = error instanceof SavedBefore ? 'Saved already' : failure[0];
    return change.takesRefusal?.(message) ? undefined : ([title, message] as const);
  };
  await viewModel.runAction(SAVING_TRIP_CHANGE, work, told, name);
}

interface NewTripRecord extends RecordLookup<JsonRecord> {
  readonly path: '/trips' | '/routes';
  readonly content: JsonRecord;
  /** The fields that tell whether the server's answer contains this record or an earlier one. */
  readonly fields: readonly string[];
  readonly title: string;
  /** Identifies the form in which the record was typed. */
  readonly form: string;
}

/** Creates a trip or a route without duplicates, and returns it as the server has saved it. */
export async function saveNewTripRecord(token: string, record: NewTripRecord): Promise<JsonRecord | null> {
  const { path, content, fields, title, form, ...lookup } = record;
  const judge = (answer: unknown) => ({ bookedFields: readBookedFields(normalizeSingleEntityRecord(answer), fields) });
  const stored = await saveOnce(token, { path, content, title, form, judge }, lookup);
  if (stored.status === 'stored') return normalizeSingleEntityRecord(stored.answer);
  if (!stored.isAsSent) throw new SavedBefore();
  return stored.row ?? null;
}
