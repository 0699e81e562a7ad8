import type { StoreApi } from 'zustand/vanilla';

import type { FleetDesk } from './fleetDesk';
import { createServiceDrafts } from './serviceDrafts';
import type { ServiceHistoryRow } from './serviceHistory';
import { createServicePosting, type ServiceStep } from './servicePosting';
import type { ServiceForm } from './serviceRecord';
import { createServiceRoom, type ServiceState } from './serviceRoom';

export interface ServiceDesk {
  readonly store: StoreApi<ServiceState>;
  change(changes: Partial<ServiceForm>): void;
  /** Another vehicle, or the same one again, starts another record. */
  vehicleChosen(): void;
  saveService(): Promise<void>;
  previewServiceCosting(): Promise<void>;
  /** Gives false when the row stays closed. */
  openServiceDraft(row: ServiceHistoryRow, mayReview: boolean): Promise<boolean>;
  takeStep(step: ServiceStep): Promise<void>;
  postServiceExpense(): Promise<void>;
}

export function createServiceDesk(fleet: FleetDesk): ServiceDesk {
  const room = createServiceRoom(fleet);
  const { store } = room;
  return {
    store,
    change: (changes) => store.setState(({ form }) => ({ form: { ...form, ...changes } })),
    ...createServiceDrafts(room),
    ...createServicePosting(room),
  };
}
