import { clearModuleListMemory } from '@/core/caches/listCaches';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests } from '../../../../test/platform/httpTransport';
import { longTexts } from '../../../../test/platform/longTextStore';

import { truckOwnerFilterOptions } from './ownerFilter';
import { truckKind } from './truckKind';
import { type TruckListState, truckSlice } from './truckSlice';

const truck = (plate: string, net: number | null, owner: string, name: string) => ({
  id: plate,
  registration_number: plate,
  registration_name: name,
  owner_id: owner,
  owner_display_name: 'Asha',
  ...(net !== null && { total_truck_net_profit: net }),
});
const TRUCKS = [
  truck('A', 50, 'x', 'simba'),
  truck('B', -20, 'x', 'Tembo'),
  truck('C', null, 'y', 'Nyati'),
  truck('D', 30, 'x', 'Simba'),
  { ...truck('E', 10, 'y', 'Nyati'), is_active: false },
];

beforeAll(() => jest.useFakeTimers());
beforeEach(() => {
  longTexts.clear();
  clearModuleListMemory();
});
afterEach(closeTestLists);

it.each<[Partial<TruckListState>, string]>([
  [{ truckProfitTierFilter: 'top' }, 'ADE'],
  [{ truckProfitTierFilter: 'loss' }, 'B'],
  // The middle half is always taken from all trucks, even if other filters hide some of them.
  [{ truckProfitTierFilter: 'mid' }, 'CED'],
  [{ truckProfitTierFilter: 'mid', truckOwnerFilterId: 'y', truckSortMode: 'registration_name' }, 'CE'],
  [{ truckSortMode: 'registration_name' }, 'CEADB'],
  [{ truckActiveOnly: true }, 'ABCD'],
])('shows with %j the trucks %s', async (choice, plates) => {
  answerRequests(() => ({ data: { data: TRUCKS } }));
  const list = openTestList({ endpoint: '/trucks', primaryKey: 'registration_number', kinds: [truckKind] });
  await jest.advanceTimersByTimeAsync(1000);
  list.write(truckSlice, choice);
  const shown = list.rows('visible').map(({ id }) => id);
  expect(shown.join('')).toBe(plates);
});

it('tells owners of the same name apart', () => {
  expect(truckOwnerFilterOptions(TRUCKS).map(({ label }) => label)).toEqual(['Asha · A trucks', 'Asha · C trucks']);
  expect(truckOwnerFilterOptions(TRUCKS.slice(0, 2)).map(({ label }) => label)).toEqual(['Asha (2)']);
});
