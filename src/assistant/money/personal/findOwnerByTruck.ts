import { fieldText } from '@/core/json/jsonRecord';
import { levenshtein } from '@/records/matching/editDistance';
import { truckRowPlate } from '@/records/trucks/plateMatch';
import { normTruckPlate } from '@/records/trucks/plates';
import { loadTruckList } from '@/records/trucks/truckList';
import { readTruckOwnerDisplay, readTruckOwnerId } from '@/records/trucks/truckOwner';

import { loadOwners } from '../../lists/moneyLists';
import { platesIn } from '../../reading/readReplyPlate';
import { findOwner, ownerNameSuggestions } from './ownerNames';

/**
 * If several owners have the name, the truck tells which one is meant: "mwenye T 744 DBK" (the owner of T 744 DBK).
 * Null if it doesn't.
 */
export async function findOwnerByTruck(called: string, words: string, token: string): Promise<string | null> {
  const [plate] = platesIn(words);
  if (!plate) return null;
  try {
    const [trucks, { owners }] = await Promise.all([loadTruckList(token), loadOwners(token)]);
    const truck = trucks.find((each) => normTruckPlate(truckRowPlate(each)) === normTruckPlate(plate));
    const id = truck ? readTruckOwnerId(truck) : '';
    const isHis = (name: string) => fieldText(findOwner(owners, name)?.row.id) === id;
    return (id && ownerNameSuggestions(owners, called).find(isHis)) || null;
  } catch {
    return null;
  }
}

const OWNER_OF = /\b(?:mmiliki|mwenye|owner)\s+(?:wa\s+|ya\s+|of\s+)?(?:gari\s+|lori\s+|truck\s+)?(?=[a-z]\s?\d{3})/i;

/** Removes the owner's name, even if misspelt, before "yule mwenye T 315 DXS" (the one who owns T 315 DXS). */
function withoutNameBefore(words: string, owner: string): string {
  const said = words.trimEnd().replace(/\s+(?:yule|huyu|ambaye ni|the)$/i, '');
  const count = owner.split(' ').length;
  const called = said.split(' ').slice(-count).join(' ');
  const isHe = levenshtein(called.toLowerCase(), owner.toLowerCase(), 3) <= 3;
  return isHe ? said.slice(0, said.length - called.length) : words;
}

/** Replaces "mmiliki wa T 617 DAR" (the owner of T 617 DAR) by the owner's name. */
export async function replaceOwnerPhrase(words: string, token: string): Promise<string> {
  const opening = OWNER_OF.exec(words);
  const [plate] = opening ? platesIn(words.slice(opening.index)) : [];
  if (!opening || !plate) return words;
  const trucks = await loadTruckList(token).catch(() => []);
  const truck = trucks.find((each) => normTruckPlate(truckRowPlate(each)) === normTruckPlate(plate));
  const owner = truck ? readTruckOwnerDisplay(truck) : '';
  const named = `${opening[0]}${plate}`;
  if (!owner || !words.includes(named)) return words;
  return withoutNameBefore(words.slice(0, opening.index), owner) + owner + words.slice(opening.index + named.length);
}
