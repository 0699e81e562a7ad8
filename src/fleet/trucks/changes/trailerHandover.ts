import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { confirmAction } from '@/ui/dialogs/confirmAction';

const IS_ASSIGNED = fieldList('isAssigned', 'is_assigned');
const TRUCK = fieldList('assigned_truck', 'truck_registration_number');

/** If the server's value is unclear, the trailer counts as taken, so that the user is asked before it is moved. */
export function trailerIsFree(trailer: JsonRecord): boolean {
  return [undefined, false, 0, '0'].some((free) => firstPresent(trailer, IS_ASSIGNED) === free);
}

/** Plate of the truck that has the trailer. Empty if the server doesn't send it. */
export function trailerAssignedTruckPlate(trailer: JsonRecord): string {
  return firstPresentText(trailer, TRUCK);
}

/** Asks the user before a trailer is taken from another truck. */
export function confirmTakeTrailerFromOtherTruck(trailerLabel: string, trailer: JsonRecord | undefined) {
  const plate = (trailer && trailerAssignedTruckPlate(trailer)) || 'another truck';
  return confirmAction(
    'Move trailer?',
    `Trailer ${fieldText(trailerLabel)} is on truck ${plate}.\n\nRemove it from that truck and use it here?`,
    { confirmText: 'Remove & use here' },
  );
}
