import { parseApiError } from '@/core/http/errorSentences';
import { isRefusedSubmission, isUnknownSaveStatus, newRequestKey } from '@/core/http/submissionKey';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';

import type { TripsDesk } from '../screen/tripsDesk';
import type { TripForms } from './tripForms';

interface TripChange {
  /** Names the button that works meanwhile. */
  readonly name: string;
  /** The trip that is changed; none for a new one. */
  readonly trip?: JsonRecord;
  /** The key is the same for each new try of a change whose answer was lost. */
  send(token: string, key: string): Promise<unknown>;
  /** Asked after a lost answer, once the records are read again: is the new one among them? */
  isThere?(desk: TripsDesk): boolean;
  /** Empties and closes the form. The records are being read again. */
  saved?(): void;
  /** True for a refusal that isn't shown, since the caller has an answer to it. */
  takesRefusal?(message: string): boolean;
  readonly success?: readonly [title: string, message: string];
  readonly failure: readonly [title: string, fallback: string];
}

/** Changes that nobody knows the end of. */
const openChanges = new Map<string, Pick<TripChange, 'isThere'> & { readonly key: string }>();

const SAVED_BEFORE = 'An earlier try had been saved after all. Look at it before you save this as well.';

export function writeForms(desk: TripsDesk, change: Partial<TripForms>): void {
  desk.write(({ forms }) => ({ forms: { ...forms, ...change } }));
}

/**
 * Sends one change at a time: a second press meanwhile sends nothing. After a lost answer the records are read
 * again and shown before anything else can be sent.
 */
export async function sendTripChange(desk: TripsDesk, change: TripChange): Promise<void> {
  const { name, trip, failure, success } = change;
  if (desk.read().forms.busy) return;
  writeForms(desk, { busy: name });
  const earlier = openChanges.get(name);
  const key = earlier?.key ?? newRequestKey();
  const readAgain = () => (trip ? desk.tripChanged(trip) : desk.load('refresh'));
  let isShown = false;
  try {
    if (earlier?.isThere) {
      // The records may have been out of reach when its answer was lost.
      await readAgain();
      isShown = earlier.isThere(desk);
      if (isShown && !change.isThere?.(desk)) {
        openChanges.delete(name);
        writeForms(desk, { busy: '' });
        return showAlert('Saved already', SAVED_BEFORE);
      }
    }
    openChanges.set(name, { key, isThere: earlier?.isThere ?? change.isThere });
    if (!isShown) await change.send(desk.token, key);
  } catch (error) {
    if (isRefusedSubmission(error)) openChanges.delete(name);
    isShown = isUnknownSaveStatus(error);
    if (isShown) await readAgain();
    if (!isShown || !change.isThere?.(desk)) {
      writeForms(desk, { busy: '' });
      const message = parseApiError(error, failure[1]);
      if (!change.takesRefusal?.(message)) await showAlert(failure[0], message);
      return;
    }
  }
  openChanges.delete(name);
  if (!isShown) void readAgain();
  change.saved?.();
  writeForms(desk, { busy: '' });
  if (success) void showAlert(...success);
}
