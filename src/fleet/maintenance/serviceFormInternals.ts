import { createStore } from 'zustand/vanilla';

import { newRequestKey } from '@/core/http/submissionKey';

import type { FleetViewModel } from './fleetViewModel';
import {
  createEmptyServiceForm,
  type MissingServiceField,
  type OpenRouteRow,
  type ServiceFormValues,
} from './serviceRecord';

/** The record that is open in the service form. */
export interface OpenServiceRecord {
  /** Empty for a service that was never saved. */
  readonly id: string;
  /** Identifies the open record, even before the server has given it an id. */
  readonly opening: string;
  /** The form as it was last saved. Null for a new service. */
  readonly saved: ServiceFormValues | null;
  readonly untold: ReadonlySet<MissingServiceField>;
  /** The service's vehicle wasn't found. The next vehicle that the user chooses takes its place. */
  readonly lacksVehicle: boolean;
  /** The service was already submitted, so its form can't be saved any more. */
  readonly isLocked: boolean;
  readonly isPosted: boolean;
  readonly postedIds: readonly string[];
}

export interface ServiceFormState {
  readonly form: ServiceFormValues;
  readonly record: OpenServiceRecord;
  readonly routes: readonly OpenRouteRow[];
  /** The result of the last cost preview, line by line. */
  readonly decisions: readonly string[];
}

/** Key in `busy` for previews, approval steps and posting, so that only one of them runs at a time. */
export const SERVICE_STEP_BUSY_KEY = 'service step';
export const LINES_KEPT_NOTE = ' Entered lines were kept.';

export const createNewServiceRecord = (): OpenServiceRecord => ({
  id: '',
  opening: newRequestKey(),
  saved: null,
  untold: new Set(),
  lacksVehicle: false,
  isLocked: false,
  isPosted: false,
  postedIds: [],
});

/** State and helpers that all parts of the service view model use. */
export type ServiceFormInternals = ReturnType<typeof createServiceFormInternals>;

export function createServiceFormInternals(fleet: FleetViewModel) {
  const store = createStore<ServiceFormState>(() => ({
    form: createEmptyServiceForm(),
    record: createNewServiceRecord(),
    routes: [],
    decisions: [],
  }));

  /** Changes the record only if it's still the open one. */
  function keep(opening: string, changes: Partial<OpenServiceRecord>): void {
    store.setState(({ record }) => (record.opening === opening ? { record: { ...record, ...changes } } : {}));
  }

  return { fleet, store, keep };
}
