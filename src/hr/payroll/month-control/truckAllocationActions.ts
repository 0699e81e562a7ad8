/*
 * Loads and saves the trucks that share one cost group's salary cost. Adding and removing only
 * edit truckChanges in the store; saveTrucks loads the saved list again, applies those changes and
 * posts the complete result. The saved record and the truck catalogue load only if the group has
 * an id.
 */
import { ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { readRecords } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { COST_GROUPS_PATH, fetchCostGroup } from '@/hr/salary-costs/groups/costGroups';
import { truckPickOption } from '@/hr/shell/truckPickOption';
import type { MonthControlGroup } from '@/records/payroll/monthControl';

import {
  type GroupTruckAllocation,
  MONTH_GROUP_BUSY_KEY,
  type MonthControlGroupInternals,
} from './monthControlGroupInternals';
import {
  applyGroupTruckChanges,
  buildGroupSplitBody,
  type GroupTruck,
  NO_GROUP_TRUCK_CHANGES,
} from './truckMonthAmounts';

export function createTruckAllocationActions({ token, group, viewModel }: MonthControlGroupInternals) {
  const { getState, setState } = viewModel.store;

  async function askRecord(): Promise<GroupTruckAllocation> {
    const { method, effectiveFrom, trucks } = await fetchCostGroup(token, group.id);
    return {
      method: method ?? '',
      effectiveFrom,
      trucks: trucks.map(({ truckId, registration, share }) => ({
        truckId,
        registration: registration || truckId,
        share: amountOrNull(share),
      })),
    };
  }

  if (group.id) {
    const failure = 'The trucks in this allocation could not be loaded.';
    autoLoadField(viewModel, 'record', { dependsOn: [COST_GROUPS_PATH], load: askRecord, failure });
    autoLoadField(viewModel, 'catalogue', {
      dependsOn: ['/hr/allocation/trucks'],
      // Trucks for which truckPickOption returns null or undefined drop out, because flatMap
      // flattens the empty array away.
      load: async () =>
        readRecords(await fetchAuthedResource('/hr/allocation/trucks', token)).flatMap(
          (truck) => truckPickOption(truck) ?? [],
        ),
      failure,
    });
  }

  async function save(): Promise<string> {
    // The same reference is compared after the requests, to tell whether the user changed the
    // trucks during the save.
    const { truckChanges } = getState();
    // Loads the latest list first, because the server replaces the whole list.
    const record = await askRecord();
    if (!record.effectiveFrom) {
      throw new Error('This allocation has no effective date, so the truck list was not saved.');
    }
    const trucks = applyGroupTruckChanges(record.trucks, truckChanges);
    // Throws before anything is posted if the method needs shares and a truck has none.
    const body = buildGroupSplitBody(getGroupSplitMethod(record, group), record.effectiveFrom, trucks);
    await mutateAuthedResource('POST', apiPath`/hr/salary-cost-groups/${group.id}/split`, token, body);
    // Shows the posted list without another load. Changes made during the save are kept together
    // with those already sent; applying the latter again adds no duplicates.
    setState((now) => ({
      record: ready({ ...record, trucks }),
      truckChanges: now.truckChanges === truckChanges ? NO_GROUP_TRUCK_CHANGES : now.truckChanges,
    }));
    return `Saved ${trucks.length} trucks for ${group.name}. No salary payment was created.`;
  }

  return {
    addTruck(truck: GroupTruck): void {
      // Adding withdraws a pending removal. If the truck is still in the saved list, its saved
      // entry and share win over the added one.
      setState(({ truckChanges: { removed, added } }) => ({
        truckSearch: '',
        truckChanges: { removed: removed.filter((id) => id !== truck.truckId), added: [...added, truck] },
      }));
    },
    removeTruck(truckId: string): void {
      // The id is noted even for a truck that was never saved, where it simply matches nothing.
      setState(({ truckChanges: { removed, added } }) => ({
        truckChanges: { removed: [...removed, truckId], added: added.filter((truck) => truck.truckId !== truckId) },
      }));
    },
    async saveTrucks(): Promise<void> {
      await viewModel.runAction(
        MONTH_GROUP_BUSY_KEY,
        save,
        'The truck list was not saved. The trucks you changed are still here.',
        'trucks',
      );
    },
  };
}

export function getGroupSplitMethod(record: GroupTruckAllocation | undefined, group: MonthControlGroup): string {
  // askRecord stores a missing method as an empty string, so || is needed to reach the group's own
  // method.
  return record?.method || group.method || 'equal';
}
