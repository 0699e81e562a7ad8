import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { storeOnce } from '@/core/http/storeOnce';
import { fieldText, isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { COST_GROUPS, fetchCostGroup } from '@/hr/salary-costs/groups/costGroups';
import { truckPickOption } from '@/hr/shell/truckPickOption';
import { controlMonth } from '@/records/payroll/controlMonth';
import type { MonthControlGroup } from '@/records/payroll/monthControl';
import { NOTHING_TOLD, type Told } from '@/ui/pages/Notice';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { changedTrucks, type GroupTruck, NO_CHANGES, splitBody, type TruckChanges } from './truckMonthAmounts';

/** A cost beside the salaries that one group bears in one month. */
export interface SharedCost {
  readonly id: string;
  readonly name: string;
  readonly amount: number;
}

interface TypedCost {
  readonly name: string;
  readonly amount: string;
}

interface GroupRecord {
  readonly method: string;
  readonly effectiveFrom: string;
  readonly trucks: readonly GroupTruck[];
}

interface GroupState {
  readonly record: Loaded<GroupRecord>;
  readonly catalogue: Loaded<readonly TypeaheadOption[]>;
  readonly costs: Loaded<readonly SharedCost[]>;
  readonly truckChanges: TruckChanges;
  readonly truckSearch: string;
  readonly newCost: TypedCost;
  readonly editedCost: (TypedCost & { readonly id: string }) | null;
  /** The cost that the next press on its "Delete" removes. */
  readonly armed: string;
  readonly told: Told;
}

export interface GroupDesk extends Desk<GroupState> {
  addCost(): Promise<void>;
  saveCost(): Promise<void>;
  removeCost(cost: SharedCost): Promise<void>;
  addTruck(truck: GroupTruck): void;
  removeTruck(truckId: string): void;
  saveTrucks(): Promise<void>;
}

/** The one subject of all presses: what is done with a group is done one after another. */
export const GROUP_CHANGE = 'group';
const COSTS = '/hr/payroll-shared-costs';
const NO_COST: TypedCost = { name: '', amount: '' };
const COST_INCOMPLETE = 'Enter the cost name and an amount greater than zero.';

export function createGroupDesk(token: string, group: MonthControlGroup): GroupDesk {
  const month = controlMonth().start.slice(0, 7);
  const desk = createDesk<GroupState>(
    {
      record: LOADING,
      catalogue: LOADING,
      costs: LOADING,
      truckChanges: NO_CHANGES,
      truckSearch: '',
      newCost: NO_COST,
      editedCost: null,
      armed: '',
      told: NOTHING_TOLD,
    },
    (text, isError) => setState({ told: { text, isError } }),
  );
  const { getState, setState } = desk.store;
  const failure = 'The trucks in this allocation could not be loaded.';

  async function askRecord(): Promise<GroupRecord> {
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
    readInto(desk, 'record', { of: [COST_GROUPS], ask: askRecord, failure });
    readInto(desk, 'catalogue', {
      of: ['/hr/allocation/trucks'],
      ask: async () =>
        recordsIn(await fetchAuthedResource('/hr/allocation/trucks', token)).flatMap(
          (truck) => truckPickOption(truck) ?? [],
        ),
      failure,
    });
  }
  const readCosts = readInto(desk, 'costs', {
    of: [COSTS],
    async ask() {
      const reply = await fetchAuthedResource(
        `${COSTS}?${new URLSearchParams({ month, destination: group.name })}`,
        token,
      );
      return recordsIn(isJsonRecord(reply) ? reply.costs : []).map((row) => ({
        id: fieldText(row.id),
        name: fieldText(row.name),
        amount: amountOrNull(row.amount) ?? 0,
      }));
    },
    failure: 'The shared costs could not be loaded.',
  });

  async function readCostsAgain(): Promise<void> {
    const { status, message } = await readCosts();
    if (status === 'failed') throw new Error(message);
  }

  return {
    ...desk,
    async addCost() {
      await desk.press(
        GROUP_CHANGE,
        async () => {
          const { newCost } = getState();
          const cost = wholeCost(newCost);
          const content = { ...cost, destination: group.name, payroll_month: month };
          const end = await storeOnce<SharedCost>(
            token,
            { path: COSTS, content, form: `shared cost of ${group.name}`, title: `The cost ${cost.name}` },
            {
              alike: ({ name, amount, destination, payroll_month }) =>
                destination === group.name && payroll_month === month
                  ? (getState().costs.value ?? []).filter((known) => known.name === name && known.amount === amount)
                  : [],
              idOf: ({ id }) => id,
              readAgain: readCostsAgain,
            },
          );
          if (end.status === 'found' && !end.isAsSent) {
            return `${end.row?.name ?? 'The earlier cost'} was added before, when no answer came. Press again to add ${cost.name} as well.`;
          }
          setState((now) => ({ armed: '', newCost: now.newCost === newCost ? NO_COST : now.newCost }));
          return `${cost.name} added to ${group.name}. No salary payment was recorded.`;
        },
        'The cost was not saved.',
        'new',
      );
    },
    async saveCost() {
      await desk.press(
        GROUP_CHANGE,
        async () => {
          const { editedCost } = getState();
          if (!editedCost) return undefined;
          const cost = wholeCost(editedCost);
          await mutateAuthedResource('PUT', apiPath`/hr/payroll-shared-costs/${editedCost.id}`, token, cost);
          setState({ editedCost: null, armed: '' });
          return `${cost.name} updated. No salary payment was recorded.`;
        },
        'The cost was not saved.',
        'edited',
      );
    },
    async removeCost({ id, name }) {
      if (getState().armed !== id) {
        const text = `Press Delete again to remove ${name}. No salary payment will be recorded.`;
        setState({ armed: id, told: { text, isError: false } });
        return;
      }
      await desk.press(
        GROUP_CHANGE,
        async () => {
          await mutateAuthedResource('DELETE', apiPath`/hr/payroll-shared-costs/${id}`, token);
          setState({ armed: '' });
          return `${name} removed. No salary payment was recorded.`;
        },
        'The cost was not removed.',
        id,
      );
    },
    addTruck(truck) {
      setState(({ truckChanges: { removed, added } }) => ({
        truckSearch: '',
        truckChanges: { removed: removed.filter((id) => id !== truck.truckId), added: [...added, truck] },
      }));
    },
    removeTruck(truckId) {
      setState(({ truckChanges: { removed, added } }) => ({
        truckChanges: { removed: [...removed, truckId], added: added.filter((truck) => truck.truckId !== truckId) },
      }));
    },
    async saveTrucks() {
      await desk.press(
        GROUP_CHANGE,
        async () => {
          const { truckChanges } = getState();
          // The server takes the whole list.
          const record = await askRecord();
          if (!record.effectiveFrom) {
            throw new Error('This allocation has no effective date, so the truck list was not saved.');
          }
          const trucks = changedTrucks(record.trucks, truckChanges);
          const body = splitBody(splitMethodOf(record, group), record.effectiveFrom, trucks);
          await mutateAuthedResource('POST', apiPath`/hr/salary-cost-groups/${group.id}/split`, token, body);
          setState((now) => ({
            record: ready({ ...record, trucks }),
            truckChanges: now.truckChanges === truckChanges ? NO_CHANGES : now.truckChanges,
          }));
          return `Saved ${trucks.length} trucks for ${group.name}. No salary payment was created.`;
        },
        'The truck list was not saved. The trucks you changed are still here.',
        'trucks',
      );
    },
  };
}

export function splitMethodOf(record: GroupRecord | undefined, group: MonthControlGroup): string {
  return record?.method || group.method || 'equal';
}

function wholeCost({ name: typed, amount: text }: TypedCost) {
  const name = typed.trim();
  const amount = parseWholeAmountInput(text);
  if (!name || !(amount > 0)) throw new Error(COST_INCOMPLETE);
  return { name, amount };
}
