import { createStore } from 'zustand/vanilla';

import { newRequestKey } from '@/core/http/submissionKey';

import type { FleetDesk } from './fleetDesk';
import { emptyServiceForm, type OpenRouteRow, type ServiceForm, type Untold } from './serviceRecord';

/** The stored record that the form belongs to. */
export interface OpenService {
  /** Empty until it has been saved. */
  readonly id: string;
  /** Tells this record from the ones before and after it, also before it has an id. */
  readonly opening: string;
  /** The form as it was stored; anything else is still to be saved. */
  readonly saved: ServiceForm | null;
  readonly untold: ReadonlySet<Untold>;
  /** It was opened without its vehicle: the next one chosen is its own. */
  readonly lacksVehicle: boolean;
  /** Waits for somebody's approval or posting: its words stay. */
  readonly isLocked: boolean;
  readonly isPosted: boolean;
  readonly postedIds: readonly string[];
}

export interface ServiceState {
  readonly form: ServiceForm;
  readonly record: OpenService;
  readonly routes: readonly OpenRouteRow[];
  /** Lines of the last preview. */
  readonly decisions: readonly string[];
}

/** What is worked on while the record takes a step: of these, one at a time. */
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

/** What all parts of the desk work with. */
export type ServiceRoom = ReturnType<typeof createServiceRoom>;

export function createServiceRoom(fleet: FleetDesk) {
  const store = createStore<ServiceState>(() => ({
    form: emptyServiceForm(),
    record: freshRecord(),
    routes: [],
    decisions: [],
  }));

  /** Changes the record only while it is still the open one. */
  function keep(opening: string, changes: Partial<OpenService>): void {
    store.setState(({ record }) => (record.opening === opening ? { record: { ...record, ...changes } } : {}));
  }

  return { fleet, store, keep };
}
