import type { Loaded } from '@/core/actions/loaded';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { numberErrorMessage } from '@/core/money/amountTyping';

import type { DieselRequestProps } from '../driverPanels';

export type DieselRequestTrip = Pick<DieselRequestProps, 'token' | 'truckId' | 'tripId' | 'routeId'>;

/** What the driver types. Saved on the phone until it is sent. */
export interface DieselDraft {
  readonly litres: string;
  readonly reason: string;
  readonly odometer: string;
  readonly remaining: string;
  readonly additional: string;
}

/** The route's diesel figures from the server. The two records are shown and exported unchanged. */
export interface DieselSnapshot {
  /** The open request for this route. */
  readonly unresolved: JsonRecord | null;
  readonly allowance: JsonRecord | null;
  readonly truckPlate: string;
  readonly tripNumber: string;
  readonly routeLabel: string;
}

/** "unclear": the request was sent, but is unconfirmed. */
type SendState = 'draft' | 'sending' | 'sent' | 'failed' | 'unclear';

export interface DieselState {
  readonly snapshot: Loaded<DieselSnapshot>;
  readonly draft: DieselDraft;
  /** Only the photo's file name is sent. */
  readonly photoName: string;
  readonly sendState: SendState;
  /** The driver has tried to send an incomplete form, so its fields show what is missing. */
  readonly isChecked: boolean;
  /** Why the last press had no effect. */
  readonly error: string;
}

export const EMPTY_DIESEL_DRAFT: DieselDraft = { litres: '', reason: '', odometer: '', remaining: '', additional: '' };

const NEEDED = ['litres', 'reason', 'additional'] as const;

/** Whether a required field was left empty. If there is already an open request, `additional` is required too. */
export function isDieselFieldMissing(
  { isChecked, draft, snapshot }: DieselState,
  name: (typeof NEEDED)[number],
): boolean {
  if (name === 'additional' && !snapshot.value?.unresolved) return false;
  return isChecked && draft[name].trim() === '';
}

const NUMBERS = ['litres', 'odometer', 'remaining'] as const;

/**
 * Why the typed text isn't a number, once the driver has tried to send it. The field alone would say so only after it
 * has lost the focus, which it keeps when a button is pressed on a phone.
 */
export function dieselNumberError({ isChecked, draft }: DieselState, name: (typeof NUMBERS)[number]): string | null {
  return isChecked ? numberErrorMessage(draft[name]) : null;
}

export function isDieselRequestComplete(state: DieselState): boolean {
  return (
    !NEEDED.some((name) => isDieselFieldMissing(state, name)) && !NUMBERS.some((name) => dieselNumberError(state, name))
  );
}

export function readDieselSnapshot(reply: unknown): DieselSnapshot {
  const snapshot = isJsonRecord(reply) ? reply : {};
  return {
    unresolved: nestedRecord(snapshot, 'unresolved'),
    allowance: nestedRecord(snapshot, 'allowance'),
    truckPlate: fieldText(snapshot.truckPlate),
    tripNumber: fieldText(snapshot.tripNumber),
    routeLabel: fieldText(snapshot.routeLabel),
  };
}
