import { newRequestKey } from '@/core/http/submissionKey';
import { serverNow } from '@/core/session/serverClock';
import { businessDay, formatBusinessTime } from '@/core/time/businessTime';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { createListeners } from '@/platform/listeners';

/** The server's refusal of a driver who is on another open trip. */
export interface DriverBusyConflict {
  readonly message: string;
  readonly otherTripId: string;
  readonly otherTripNumber: string;
  readonly otherPlate: string;
}

export interface ChangeDriverDraft {
  readonly driver: ListChoice;
  readonly when: string;
  readonly reason: string;
  readonly location: string;
  readonly conflict: DriverBusyConflict | null;
  /** The idempotency key of this change, and the driver it was made for. Choosing another driver creates a new key. */
  readonly key: string;
  readonly keyDriverId: string;
}

interface ChangeDriverForm {
  readonly tripId: string;
  readonly token: string;
  readonly draft: ChangeDriverDraft;
  readonly isSaving: boolean;
}

/** Only one form can be open in the whole app, so that nobody changes the wrong trip by mistake. */
let form: ChangeDriverForm | null = null;
const listeners = createListeners();

export const subscribeChangeDriver = listeners.add;

export function getChangeDriverForm(): ChangeDriverForm | null {
  return form;
}

/** Opens the form for a trip and closes any other. Returns false while a change is being saved. */
export function requestOpenChangeDriver(tripId: string, token: string): boolean {
  if (form?.isSaving) return false;
  const draft = { driver: { id: '', label: '' }, when: darHandoverNow(), reason: '', location: '', conflict: null };
  setForm({ tripId, token, draft: { ...draft, key: newRequestKey(), keyDriverId: '' }, isSaving: false });
  return true;
}

/** Does nothing while the change is being saved. */
export function closeChangeDriver(tripId: string): void {
  if (form?.tripId === tripId && !form.isSaving) setForm(null);
}

export function updateChangeDriverDraft(change: Partial<ChangeDriverDraft>): void {
  if (form) setForm({ ...form, draft: { ...form.draft, ...change } });
}

/** Also clears the server's refusal of the driver who was chosen before. */
export function selectReplacementDriver(driver: ListChoice): void {
  if (!form || form.isSaving) return;
  const { keyDriverId } = form.draft;
  const isOther = driver.id !== '' && keyDriverId !== '' && driver.id !== keyDriverId;
  updateChangeDriverDraft({
    driver,
    conflict: null,
    ...(driver.id && { keyDriverId: driver.id }),
    ...(isOther && { key: newRequestKey() }),
  });
}

export function markChangeDriverSaving(isSaving: boolean): void {
  if (form) setForm({ ...form, isSaving });
}

/** For example "2026-03-05 00:05", in Tanzanian time. */
export function darHandoverNow(now: Date | number = serverNow()): string {
  return `${businessDay(now)} ${formatBusinessTime(now)}`;
}

function setForm(next: ChangeDriverForm | null): void {
  form = next;
  listeners.tell();
}
