import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { confirmAction } from '@/ui/dialogs/confirmAction';

const IS_ASSIGNED = fieldList('isAssigned', 'is_assigned');
const TRUCK = fieldList('assigned_truck', 'truck_registration_number');

/** No truck has the trailer. What can't be read counts as taken: then somebody asks before it is moved. */
export function trailerIsFree(trailer: JsonRecord): boolean {
  return [undefined, false, 0, '0'].some((free) => firstPresent(trailer, IS_ASSIGNED) === free);
}

/** The truck that has the trailer; empty when the server doesn't say. */
export function trailerAssignedTruckPlate(trailer: JsonRecord): string {
  return firstPresentText(trailer, TRUCK);
}

/** Nobody loses a trailer without being asked about. */
export function confirmTakeTrailerFromOtherTruck(trailerLabel: string, trailer: JsonRecord | undefined) {
  const plate = (trailer && trailerAssignedTruckPlate(trailer)) || 'another truck';
  return confirmAction(
    'Move trailer?',
    `Trailer ${fieldText(trailerLabel)} is on truck ${plate}.\n\nRemove it from that truck and use it here?`,
    { confirmText: 'Remove & use here' },
  );
}
