import type { StoreApi } from 'zustand/vanilla';

import type { FleetViewModel } from './fleetViewModel';
import { createServiceDrafts } from './serviceDrafts';
import type { ServiceHistoryRow } from './serviceHistory';
import { createServiceInternals, type ServiceState } from './serviceInternals';
import { createServicePosting, type ServiceStep } from './servicePosting';
import type { ServiceForm } from './serviceRecord';

export interface ServiceViewModel {
  readonly store: StoreApi<ServiceState>;
  change(changes: Partial<ServiceForm>): void;
  /** Call this after the user has chosen a vehicle. It starts a new record, even if the vehicle is the same. */
  vehicleChosen(): void;
  saveService(): Promise<void>;
  previewServiceCosting(): Promise<void>;
  /** Returns false if the service wasn't opened. */
  openServiceDraft(row: ServiceHistoryRow, mayReview: boolean): Promise<boolean>;
  takeStep(step: ServiceStep): Promise<void>;
  postServiceExpense(): Promise<void>;
}

export function createServiceViewModel(fleet: FleetViewModel): ServiceViewModel {
  const internals = createServiceInternals(fleet);
  const { store } = internals;
  return {
    store,
    change: (changes) => store.setState(({ form }) => ({ form: { ...form, ...changes } })),
    ...createServiceDrafts(internals),
    ...createServicePosting(internals),
  };
}
