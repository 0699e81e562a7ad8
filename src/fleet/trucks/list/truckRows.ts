import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { compareTexts } from '@/core/text/compareTexts';
import { isDisposableQaRecord, isFixtureTruckRecord } from '@/records/testRecords';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import { readTruckOwnerDisplay, readTruckOwnerId } from '@/records/trucks/truckOwner';
import { readTruckIsActive, readTruckRegistrationName } from '@/records/trucks/truckRows';
import type { RowPipeline } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { sortRows } from '@/resource-list/engine/sortStage';

import { getMiddleProfitRange, isInProfitTier, netProfit } from './profitTiers';
import { type TruckListState, truckSlice } from './truckSlice';

interface TruckInputs extends Omit<TruckListState, 'truckOwnerFilterText'> {
  readonly endpoint: string;
  readonly primaryKey: string;
  /** The profit range of the middle half of all trucks. Other filters don't change it. */
  readonly middleFrom: number;
  readonly middleTo: number;
}

export const truckRows: RowPipeline<TruckInputs> = {
  getInputs(list) {
    const { truckOwnerFilterText: _typed, ...state } = list.read(truckSlice);
    const { endpoint, primaryKey = 'name' } = list.getSetup().props;
    const isMiddle = state.truckProfitTierFilter === 'mid';
    const { from, to } = isMiddle ? getMiddleProfitRange(list.rows('loaded')) : { from: 0, to: 0 };
    return { ...state, endpoint, primaryKey, middleFrom: from, middleTo: to };
  },
  narrow: (rows, { truckIncludeQa }) => (truckIncludeQa ? rows : withoutTestTrucks(rows)),
  order(rows, { truckSortMode: mode, endpoint, primaryKey }) {
    const known = ordersOf(rows);
    const order = known.get(mode) ?? inMode(rows, mode) ?? sortRows(rows, endpoint, primaryKey);
    known.set(mode, order);
    return order;
  },
  filter(rows, { truckOwnerFilterId: ownerId, truckProfitTierFilter: tier, truckActiveOnly, middleFrom, middleTo }) {
    if (!ownerId && tier === 'all' && !truckActiveOnly) return rows;
    const middle = { from: middleFrom, to: middleTo };
    return rows.filter(
      (row) =>
        (!ownerId || readTruckOwnerId(row) === ownerId) &&
        (!truckActiveOnly || readTruckIsActive(row)) &&
        isInProfitTier(row, tier, middle),
    );
  },
  present(rows, { truckProfitTierFilter: tier }) {
    if (tier === 'all') return rows;
    return inOrder(rows, netProfit, (a, b) => (tier === 'top' ? b - a : a - b));
  },
};

/** Caches each sort order, because filters only leave out some of the trucks. */
const ordersOf = memoizeByObject(
  (_trucks: readonly Row[]) => new Map<TruckListState['truckSortMode'], readonly Row[]>(),
);

function inMode(rows: readonly Row[], mode: TruckListState['truckSortMode']): readonly Row[] | null {
  if (mode === 'default') return null;
  const read = mode === 'truck_owner' ? readTruckOwnerDisplay : readTruckRegistrationName;
  return inOrder(rows, (row) => read(row).toLowerCase(), compareTexts);
}

/** Sorts by the value from `read`, then by plate. Calls `read` only once for each truck. */
function inOrder<Value>(rows: readonly Row[], read: (row: Row) => Value, compare: (a: Value, b: Value) => number) {
  return rows
    .map((row) => ({ row, value: read(row), plate: readTruckNumber(row) }))
    .sort((a, b) => compare(a.value, b.value) || compareTexts(a.plate, b.plate))
    .map(({ row }) => row);
}

const withoutTestTrucks = memoizeByObject((trucks: readonly Row[]) => trucks.filter((truck) => !isTestTruck(truck)));

function isTestTruck(truck: JsonRecord): boolean {
  const names = [
    fieldText(truck.registration_number),
    fieldText(truck.registration_name),
    readTruckOwnerDisplay(truck),
  ];
  return isFixtureTruckRecord(truck) || isDisposableQaRecord(names.join(' '));
}
