import type { Loaded } from '@/core/actions/loaded';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { numberComplaint } from '@/core/money/amountTyping';

import type { DieselRequestProps } from '../driverPanels';

export type DieselRoad = Pick<DieselRequestProps, 'token' | 'truckId' | 'tripId' | 'routeId'>;

/** What the driver types; kept on the phone until it is sent. */
export interface DieselDraft {
  readonly litres: string;
  readonly reason: string;
  readonly odometer: string;
  readonly remaining: string;
  readonly additional: string;
}

/** How the server has the route's fuel. The records are shown and exported as they come. */
export interface DieselSnapshot {
  /** The open request on this route. */
  readonly unresolved: JsonRecord | null;
  readonly allowance: JsonRecord | null;
  readonly truckPlate: string;
  readonly tripNumber: string;
  readonly routeLabel: string;
}

/** "unclear" while nobody knows whether the request has arrived. */
type SendState = 'draft' | 'sending' | 'sent' | 'failed' | 'unclear';

export interface DieselState {
  readonly snapshot: Loaded<DieselSnapshot>;
  readonly draft: DieselDraft;
  /** Only its name is sent. */
  readonly photoName: string;
  readonly sendState: SendState;
  /** A press was refused for what the form lacks: the fields say so. */
  readonly isChecked: boolean;
  /** Why the last press changed nothing. */
  readonly error: string;
}

export const EMPTY: DieselDraft = { litres: '', reason: '', odometer: '', remaining: '', additional: '' };

const NEEDED = ['litres', 'reason', 'additional'] as const;

/** Whether a field was left empty that the office needs. Beside an open request, it asks why there is another. */
export function isLacking({ isChecked, draft, snapshot }: DieselState, name: (typeof NEEDED)[number]): boolean {
  if (name === 'additional' && !snapshot.value?.unresolved) return false;
  return isChecked && draft[name].trim() === '';
}

/** Whether the request can go out as it is typed. */
export function isComplete(state: DieselState): boolean {
  const { litres, odometer, remaining } = state.draft;
  return !NEEDED.some((name) => isLacking(state, name)) && ![litres, odometer, remaining].some(numberComplaint);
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
