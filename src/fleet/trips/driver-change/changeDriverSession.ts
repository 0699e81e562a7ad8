import { newRequestKey } from '@/core/http/submissionKey';
import { serverNow } from '@/core/session/serverClock';
import { businessClock, businessDay } from '@/core/time/businessTime';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { createListeners } from '@/platform/listeners';

/** The refusal of a driver who is on another open trip. */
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
  /** Names this change on the server, and the driver it was made for: another driver is another change. */
  readonly key: string;
  readonly keyDriverId: string;
}

interface ChangeDriverForm {
  readonly tripId: string;
  readonly token: string;
  readonly draft: ChangeDriverDraft;
  readonly isSaving: boolean;
}

/** One form is open in the whole app, so that nobody changes two trips by mistake. */
let form: ChangeDriverForm | null = null;
const listeners = createListeners();

export const subscribeChangeDriver = listeners.add;

export function openChangeDriverForm(): ChangeDriverForm | null {
  return form;
}

/** False while the change of another trip is being saved. An idle form of another trip closes. */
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

export function changeDriverDraft(change: Partial<ChangeDriverDraft>): void {
  if (form) setForm({ ...form, draft: { ...form.draft, ...change } });
}

/** The refusal of the last driver no longer counts. */
export function chooseReplacement(driver: ListChoice): void {
  if (!form || form.isSaving) return;
  const { keyDriverId } = form.draft;
  const isOther = driver.id !== '' && keyDriverId !== '' && driver.id !== keyDriverId;
  changeDriverDraft({
    driver,
    conflict: null,
    ...(driver.id && { keyDriverId: driver.id }),
    ...(isOther && { key: newRequestKey() }),
  });
}

export function markChangeDriverSaving(isSaving: boolean): void {
  if (form) setForm({ ...form, isSaving });
}

/** Such as "2026-03-05 00:05", by the company's clock. */
export function darHandoverNow(now: Date | number = serverNow()): string {
  return `${businessDay(now)} ${businessClock(now)}`;
}

function setForm(next: ChangeDriverForm | null): void {
  form = next;
  listeners.tell();
}
