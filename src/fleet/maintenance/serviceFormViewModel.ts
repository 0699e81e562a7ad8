import type { StoreApi } from 'zustand/vanilla';

import type { FleetViewModel } from './fleetViewModel';
import { createServiceDraftActions } from './serviceDraftActions';
import { createServiceFormInternals, type ServiceFormState } from './serviceFormInternals';
import type { ServiceHistoryRow } from './serviceHistory';
import { removeEmptyServiceLines } from './serviceLines';
import { createServicePostingActions, type ServiceApprovalStep } from './servicePostingActions';
import type { ServiceFormValues } from './serviceRecord';

export interface ServiceFormViewModel {
  readonly store: StoreApi<ServiceFormState>;
  change(changes: Partial<ServiceFormValues>): void;
  hasUnsavedItems(): boolean;
  /** Call this after the user has chosen a vehicle. It starts a new record, even if the vehicle is the same. */
  vehicleChosen(): void;
  saveService(): Promise<void>;
  previewServiceCosting(): Promise<void>;
  /** Returns false if the service wasn't opened. */
  openServiceDraft(row: ServiceHistoryRow, mayReview: boolean): Promise<boolean>;
  takeStep(step: ServiceApprovalStep): Promise<void>;
  postServiceExpense(): Promise<void>;
}

export function createServiceFormViewModel(fleet: FleetViewModel): ServiceFormViewModel {
  const internals = createServiceFormInternals(fleet);
  const { store } = internals;
  // Saved items stay in the form when the user chooses the next vehicle.
  let savedLines: ServiceFormValues['lines'] = [];
  store.subscribe(({ record }) => {
    if (record.saved) savedLines = record.saved.lines;
  });
  return {
    store,
    change: (changes) => store.setState(({ form }) => ({ form: { ...form, ...changes } })),
    hasUnsavedItems() {
      const { lines } = store.getState().form;
      return lines !== savedLines && removeEmptyServiceLines(lines).length > 0;
    },
    ...createServiceDraftActions(internals),
    ...createServicePostingActions(internals),
  };
}
