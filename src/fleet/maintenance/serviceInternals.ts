import { createStore } from 'zustand/vanilla';

import { newRequestKey } from '@/core/http/submissionKey';

import type { FleetViewModel } from './fleetViewModel';
import { emptyServiceForm, type OpenRouteRow, type ServiceForm, type Untold } from './serviceRecord';

/** The record that is open in the service form. */
export interface OpenService {
  /** Empty for a service that was never saved. */
  readonly id: string;
  /** Identifies the open record, even before the server has given it an id. */
  readonly opening: string;
  /** The form as it was last saved. Null for a new service. */
  readonly saved: ServiceForm | null;
  readonly untold: ReadonlySet<Untold>;
  /** The service's vehicle wasn't found. The next vehicle that the user chooses takes its place. */
  readonly lacksVehicle: boolean;
  /** The service was already submitted, so its form can't be saved any more. */
  readonly isLocked: boolean;
  readonly isPosted: boolean;
  readonly postedIds: readonly string[];
}

export interface ServiceState {
  readonly form: ServiceForm;
  readonly record: OpenService;
  readonly routes: readonly OpenRouteRow[];
  /** The result of the last cost preview, line by line. */
  readonly decisions: readonly string[];
}

/** Key in `busy` for previews, approval steps and posting, so that only one of them runs at a time. */
export const STEP = 'service step';
export const KEPT = ' Entered lines were kept.';

export const freshRecord = (): OpenService => ({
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
export type ServiceInternals = ReturnType<typeof createServiceInternals>;

export function createServiceInternals(fleet: FleetViewModel) {
  const store = createStore<ServiceState>(() => ({
    form: emptyServiceForm(),
    record: freshRecord(),
    routes: [],
    decisions: [],
  }));

  /** Changes the record only if it's still the open one. */
  function keep(opening: string, changes: Partial<OpenService>): void {
    store.setState(({ record }) => (record.opening === opening ? { record: { ...record, ...changes } } : {}));
  }

  return { fleet, store, keep };
}
