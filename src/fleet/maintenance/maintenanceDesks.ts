import { createContext, use } from 'react';

import { type BreakdownDesk, createBreakdownDesk } from './breakdownInbox';
import { createFaultDesk, type FaultDesk } from './faultDesk';
import { createFleetDesk, type FleetDesk } from './fleetDesk';
import type { MaintenanceVehicle } from './maintenanceVehicle';
import { createServiceDesk, type ServiceDesk } from './serviceDesk';
import { createHistoryDesk, type HistoryDesk, type ServiceHistoryRow } from './serviceHistory';
import { createTyreDesk, type TyreDesk } from './tyreDesk';

export interface MaintenanceRights {
  readonly canManage: boolean;
  readonly canApprove: boolean;
  readonly canPost: boolean;
}

/** The desks of the open maintenance screen. All its sections work on the same vehicle. */
export interface MaintenanceDesks {
  readonly token: string;
  readonly rights: MaintenanceRights;
  readonly fleet: FleetDesk;
  readonly service: ServiceDesk;
  readonly tyres: TyreDesk;
  readonly history: HistoryDesk;
  readonly breakdowns: BreakdownDesk;
  readonly faults: FaultDesk;
  chooseVehicle(vehicle: MaintenanceVehicle | null): void;
  /** Opens a saved service and selects its vehicle. */
  openService(row: ServiceHistoryRow): Promise<void>;
}

export function createMaintenanceDesks(
  token: string,
  rights: MaintenanceRights,
  showsFaults: boolean,
): MaintenanceDesks {
  const fleet = createFleetDesk(token, rights.canManage, rights.canManage && !showsFaults ? 'service' : 'faults');
  const service = createServiceDesk(fleet);
  const tyres = createTyreDesk(fleet);
  return {
    token,
    rights,
    fleet,
    service,
    tyres,
    history: createHistoryDesk(fleet),
    breakdowns: createBreakdownDesk(token, rights.canManage),
    faults: createFaultDesk(fleet),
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

export const MaintenanceContext = createContext<MaintenanceDesks | null>(null);

export function useMaintenance(): MaintenanceDesks {
  const desks = use(MaintenanceContext);
  if (!desks) throw new Error('The maintenance screen is not open.');
  return desks;
}
