/*
 * Builds the view model of one payroll cost group from a shared base and two sets of actions, one
 * for trucks and one for shared costs. Both sets receive the same internals, so they read and
 * write one store.
 */
import type { ViewModel } from '@/core/view-models/viewModel';
import type { MonthControlGroup } from '@/records/payroll/monthControl';

import {
  createMonthControlGroupInternals,
  type MonthControlGroupState,
  type SharedCost,
} from './monthControlGroupInternals';
import { createSharedCostActions } from './sharedCostActions';
import { createTruckAllocationActions } from './truckAllocationActions';
import type { GroupTruck } from './truckMonthAmounts';

export interface MonthControlGroupViewModel extends ViewModel<MonthControlGroupState> {
  addCost(): Promise<void>;
  saveCost(): Promise<void>;
  removeCost(cost: SharedCost): Promise<void>;
  addTruck(truck: GroupTruck): void;
  removeTruck(truckId: string): void;
  saveTrucks(): Promise<void>;
}

export function createMonthControlGroupViewModel(token: string, group: MonthControlGroup): MonthControlGroupViewModel {
  const internals = createMonthControlGroupInternals(token, group);
  // The spreads go from left to right, so an action replaces a base member of the same name.
  return { ...internals.viewModel, ...createTruckAllocationActions(internals), ...createSharedCostActions(internals) };
}
