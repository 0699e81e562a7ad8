/*
 * Joins the truck and shared cost actions of one group with its view model into a single object.
 * Both parts receive the same internals, so they read and change one store.
 */
import type { ViewModel } from '@/core/view-models/viewModel';
import type { MonthControlGroup } from '@/records/payroll/monthControl';

import { createGroupInternals, type GroupState, type SharedCost } from './groupInternals';
import { createSharedCosts } from './sharedCosts';
import { createTruckAllocation } from './truckAllocation';
import type { GroupTruck } from './truckMonthAmounts';

export interface GroupViewModel extends ViewModel<GroupState> {
  addCost(): Promise<void>;
  saveCost(): Promise<void>;
  removeCost(cost: SharedCost): Promise<void>;
  addTruck(truck: GroupTruck): void;
  removeTruck(truckId: string): void;
  saveTrucks(): Promise<void>;
}

export function createGroupViewModel(token: string, group: MonthControlGroup): GroupViewModel {
  const internals = createGroupInternals(token, group);
  // Creating the internals twice would give each part its own store.
  return { ...internals.viewModel, ...createTruckAllocation(internals), ...createSharedCosts(internals) };
}
