/*
 * Joins the truck and shared cost actions of one group into a single desk object. Both parts are
 * built on the same core, so they work on one shared state.
 */
import type { Desk } from '@/core/desks/desk';
import type { MonthControlGroup } from '@/records/payroll/monthControl';

import { createGroupCore, type GroupState, type SharedCost } from './groupCore';
import { createSharedCosts } from './sharedCosts';
import { createTruckAllocation } from './truckAllocation';
import type { GroupTruck } from './truckMonthAmounts';

export interface GroupDesk extends Desk<GroupState> {
  addCost(): Promise<void>;
  saveCost(): Promise<void>;
  removeCost(cost: SharedCost): Promise<void>;
  addTruck(truck: GroupTruck): void;
  removeTruck(truckId: string): void;
  saveTrucks(): Promise<void>;
}

export function createGroupDesk(token: string, group: MonthControlGroup): GroupDesk {
  const core = createGroupCore(token, group);
  // Later spreads win, so a name used twice would replace the earlier member.
  return { ...core.desk, ...createTruckAllocation(core), ...createSharedCosts(core) };
}
