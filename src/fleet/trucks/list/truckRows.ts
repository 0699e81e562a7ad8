import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { isDisposableQaRecord, isFixtureTruckRecord } from '@/records/testRecords';
import { readTruckOwnerDisplay } from '@/records/trucks/truckOwner';
import type { RowStages } from '@/resource-list/contract/recordKind';

import { type TruckListState, truckSlice } from './truckSlice';

export const truckRows: RowStages<TruckListState> = {
  inputs: (list) => list.read(truckSlice),
  narrow: (rows, { truckIncludeQa }) => (truckIncludeQa ? rows : rows.filter((row) => !isTestTruck(row))),
};

function isTestTruck(truck: JsonRecord): boolean {
  const names = [
    fieldText(truck.registration_number),
    fieldText(truck.registration_name),
    readTruckOwnerDisplay(truck),
  ];
  return isFixtureTruckRecord(truck) || isDisposableQaRecord(names.join(' '));
}
