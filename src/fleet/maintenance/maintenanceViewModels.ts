import { createContext, use } from 'react';

import { type BreakdownViewModel, createBreakdownViewModel } from './breakdownInbox';
import { createFaultViewModel, type FaultViewModel } from './faultViewModel';
import { createFleetViewModel, type FleetViewModel } from './fleetViewModel';
import type { MaintenanceVehicle } from './maintenanceVehicle';
import { createServiceFormViewModel, type ServiceFormViewModel } from './serviceFormViewModel';
import { createServiceHistoryViewModel, type ServiceHistoryRow, type ServiceHistoryViewModel } from './serviceHistory';
import { createTyreViewModel, type TyreViewModel } from './tyreViewModel';

export interface MaintenanceRights {
  readonly canManage: boolean;
  readonly canApprove: boolean;
  readonly canPost: boolean;
}

/** The view models of the open maintenance screen. All its sections work on the same vehicle. */
export interface MaintenanceViewModels {
  readonly token: string;
  readonly rights: MaintenanceRights;
  readonly fleet: FleetViewModel;
  readonly service: ServiceFormViewModel;
  readonly tyres: TyreViewModel;
  readonly history: ServiceHistoryViewModel;
  readonly breakdowns: BreakdownViewModel;
  readonly faults: FaultViewModel;
  chooseVehicle(vehicle: MaintenanceVehicle | null): void;
  /** Opens a saved service and selects its vehicle. */
  openService(row: ServiceHistoryRow): Promise<void>;
}

export function createMaintenanceViewModels(
  token: string,
  rights: MaintenanceRights,
  showsFaults: boolean,
): MaintenanceViewModels {
  const fleet = createFleetViewModel(token, rights.canManage, rights.canManage && !showsFaults ? 'service' : 'faults');
  const service = createServiceFormViewModel(fleet);
  const tyres = createTyreViewModel(fleet);
  return {
    token,
    rights,
    fleet,
    service,
    tyres,
    history: createServiceHistoryViewModel(fleet),
    breakdowns: createBreakdownViewModel(token, rights.canManage),
    faults: createFaultViewModel(fleet),
    chooseVehicle(vehicle) {
      fleet.store.setState({ vehicle });
      // Drivers and owners have neither the service form nor the tyre form.
      if (!rights.canManage) return;
      service.vehicleChosen();
      tyres.vehicleChosen();
    },
    async openService(row) {
      if (await service.openServiceDraft(row, rights.canApprove || rights.canPost)) tyres.vehicleChosen();
    },
  };
}

export const MaintenanceContext = createContext<MaintenanceViewModels | null>(null);

export function useMaintenanceViewModels(): MaintenanceViewModels {
  const viewModels = use(MaintenanceContext);
  if (!viewModels) throw new Error('The maintenance screen is not open.');
  return viewModels;
}
