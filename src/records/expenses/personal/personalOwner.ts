import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText, firstPresentRecord, joinFilled } from '@/core/json/recordFields';
import { enrichPersonalFinanceItemWithRefs, findRecordById, type PersonalFinanceRefLookups } from './personalRefs';
import { personName, readFirstPersonName } from './personName';

const OWNER_ID = fieldList('owner_id', 'person_id', 'user_id', 'owner.id', 'person.id');
const OWNER_NAME_PARTS = fieldList('owner_first_name', 'owner_middle_name', 'owner_last_name');
const OWNER_NAME = fieldList('owner_name', 'owner_display_name', 'owner_full_name', 'user_name', 'invoice_person_name');
/** The first of these users is the owner. If no owner is named, it's the user who recorded the entry. */
const PEOPLE = [
  'owner',
  'person',
  'personOwner',
  'person_owner',
  'invoicePerson',
  'invoice_person',
  'addedBy',
  'added_by',
  'user',
  'createdBy',
  'created_by',
];

const TRUCK_OWNERS = ['truck_owner', 'truckOwner', 'truckOwnerUser'];
const TRUCK = fieldList('truck', 'Truck');
const OWNER_OF_TRUCK = fieldList('owner', 'truck_owner');
const NAME_ON_TRUCK = fieldList('owner_name', 'truck_owner_name', 'registration_name');
const TRUCK_OWNER_NAME = fieldList('truck_owner_name', 'truck_owner_display_name', 'truck_owner_full_name');

/** The owner of a personal expense or revenue. Empty if unknown. */
export function readPersonalFinanceOwnerDisplayName(record: JsonRecord, lookups?: PersonalFinanceRefLookups): string {
  return (
    joinFilled(fieldTexts(record, OWNER_NAME_PARTS), ' ') ||
    readFirstPersonName(record, PEOPLE) ||
    firstFilledText(record, OWNER_NAME) ||
    personName(findRecordById(lookups?.usersById, record.owner_id))
  );
}

export function readPersonalFinanceOwnerId(record: JsonRecord): string {
  return firstFilledText(record, OWNER_ID);
}

/** The owner of the record's truck. Empty if unknown. */
export function readTruckOwnerDisplayName(record: JsonRecord): string {
  const truck = firstPresentRecord(record, TRUCK);
  return (
    readFirstPersonName(record, TRUCK_OWNERS) ||
    (truck && personName(firstPresentRecord(truck, OWNER_OF_TRUCK))) ||
    firstFilledText(truck, NAME_ON_TRUCK) ||
    firstFilledText(record, TRUCK_OWNER_NAME)
  );
}

/** Names are compared without regard to case and extra blanks. */
export function normPersonalOwnerKey(name: string): string {
  return name.trim().toLowerCase().replace(/\s+/g, ' ');
}

/** True if the record belongs to the owner that the user filters for. Without a filter, every record does. */
export function rowMatchesPersonalOwnerFilter(
  record: JsonRecord,
  ownerId: string,
  ownerLabel: string,
  lookups?: PersonalFinanceRefLookups,
): boolean {
  const id = ownerId.trim().toLowerCase();
  const label = normPersonalOwnerKey(ownerLabel);
  if (!id && !label) return true;
  const named = lookups ? enrichPersonalFinanceItemWithRefs(record, lookups) : record;
  if (id && id === readPersonalFinanceOwnerId(named).toLowerCase()) return true;
  if (!label) return false;
  const name = normPersonalOwnerKey(readPersonalFinanceOwnerDisplayName(named, lookups));
  return name === label || (id !== '' && name.includes(label));
}
