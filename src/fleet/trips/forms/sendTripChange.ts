import type { DeskState } from '@/core/desks/desk';
import { parseApiError } from '@/core/http/errorSentences';
import { heldFields } from '@/core/http/openSubmission';
import { type Lookup, storeOnce } from '@/core/http/storeOnce';
import { isUnknownSaveStatus } from '@/core/http/submissionKey';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import { refusedFields } from '@/ui/keyboard/refusedFields';

import type { TripsDesk } from '../screen/tripsDesk';
import type { TripsScreenState } from '../screen/tripsScreenState';
import type { TripForms } from './tripForms';

interface TripChange {
  /** Names the button that works meanwhile. */
  readonly name: string;
  /** The trip that is changed; none for a new one. */
  readonly trip?: JsonRecord;
  /** May itself read again what the screen shows. */
  send(token: string, readAgain: () => Promise<void>): Promise<unknown>;
  /** Empties and closes the form. The records are being read again. */
  saved?(): void;
  /** True for a refusal that isn't shown, since the caller has an answer to it. */
  takesRefusal?(message: string): boolean;
  readonly success?: readonly [title: string, message: string];
  readonly failure: readonly [title: string, fallback: string];
}

export function writeForms(desk: TripsDesk, change: Partial<TripForms>): void {
  desk.write(({ forms }) => ({ forms: { ...forms, ...change } }));
}

/** For a form that isn't sent, after its fields were given what is wrong with them. */
export function refuseForm(sentence: string): Promise<void> {
  refusedFields.tell();
  return showAlert('Validation', sentence);
}

/** An earlier try is in the books, and not what was sent now. */
class SavedBefore extends Error {
  constructor() {
    super('An earlier try had been saved after all. Look at it before you save this as well.');
  }
}

/** All changes count as one thing: until one has its answer, no other goes out. */
export const CHANGE = 'change';

/** The name of the change that is being sent; empty for none. */
export function changeUnderWay({ busy }: DeskState<TripsScreenState>): string {
  return busy.get(CHANGE) ?? '';
}

/** Sends one change at a time. After a lost answer the records are read again before anything else can be sent. */
export async function sendTripChange(desk: TripsDesk, change: TripChange): Promise<void> {
  const { name, trip, failure, success } = change;
  let isReadAgain = false;
  const readAgain = () => {
    isReadAgain = true;
    return trip ? desk.tripChanged(trip) : desk.load('changed');
  };
  const work = async () => {
    try {
      await change.send(desk.token, readAgain);
    } catch (error) {
      if (isUnknownSaveStatus(error) && !isReadAgain) await readAgain();
      throw error;
    }
    if (!isReadAgain) void readAgain();
    change.saved?.();
    return success;
  };
  const told = (error: unknown) => {
    const message = parseApiError(error, failure[1]);
    const title = error instanceof SavedBefore ? 'Saved already' : failure[0];
    return change.takesRefusal?.(message) ? undefined : ([title, message] as const);
  };
  await desk.press(CHANGE, work, told, name);
}

interface NewTripRecord extends Lookup<JsonRecord> {
  readonly path: '/trips' | '/routes';
  readonly content: JsonRecord;
  /** The fields by which the server's answer is told from an earlier try. */
  readonly fields: readonly string[];
  readonly title: string;
  /** Names the form that it comes from. */
  readonly form: string;
}

/** Stores a new trip or route once, and gives it as the server has it. */
export async function storeTripRecord(token: string, record: NewTripRecord): Promise<JsonRecord | null> {
  const { path, content, fields, title, form, ...lookup } = record;
  const judge = (answer: unknown) => ({ holds: heldFields(normalizeSingleEntityRecord(answer), fields) });
  const stored = await storeOnce(token, { path, content, title, form, judge }, lookup);
  if (stored.status === 'stored') return normalizeSingleEntityRecord(stored.answer);
  if (!stored.isAsSent) throw new SavedBefore();
  return stored.row ?? null;
}
