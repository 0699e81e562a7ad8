/*
 * Settles which of several owners with a similar name is meant, by comparing them with the owner
 * of the truck whose plate is in the text.
 */
import { fieldText } from '@/core/json/jsonRecord';
import { truckRowPlate } from '@/records/trucks/plateMatch';
import { normTruckPlate } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';
import { readTruckOwnerId } from '@/records/trucks/truckOwner';

import { loadOwners } from '../../lists/moneyLists';
import { platesIn } from '../../reading/readReplyPlate';
import { findOwner, ownerNames } from './ownerNames';

/** "Mwenye T 744 DBK" tells which of those who are called so is meant; null where it says nothing of them. */
export async function ownerOfTruck(called: string, words: string, token: string): Promise<string | null> {
  const [plate] = platesIn(words);
  if (!plate) return null;
  try {
    const [trucks, { owners }] = await Promise.all([readTruckList(token), loadOwners(token)]);
    const truck = trucks.find((each) => normTruckPlate(truckRowPlate(each)) === normTruckPlate(plate));
    // A plate that isn't on the list gives an empty id, which ends in null below before any name
    // is compared.
    const id = truck ? readTruckOwnerId(truck) : '';
    const isHis = (name: string) => fieldText(findOwner(owners, name)?.row.id) === id;
    return (id && ownerNames(owners, called).find(isHis)) || null;
  } catch {
    // If either list fails to load, the truck simply tells nothing, and the caller gets null
    // instead of an error.
    return null;
  }
}
