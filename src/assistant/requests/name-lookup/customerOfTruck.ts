import { loadAllRoutes, loadOpenRoutes } from '@/assistant/answers/reading/companyLists';
import { normPlate } from '@/assistant/answers/reading/plates';
import type { RouteFacts } from '@/assistant/answers/reading/routeFacts';
import { isCommonWord } from '@/assistant/requests/said-with/askedWords';
import { fieldText } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { type KnownName, mentionsIn, textWords } from '@/records/matching/mentions';
import { readTruckList } from '@/records/trucks/truckList';
import { readTruckOwnerDisplay } from '@/records/trucks/truckOwner';

/** "Wanadaiwa ngapi?", "tunawadai", "what do they owe?" */
export const OWES = /\b(?:w?anadaiwa|tuna(?:wa|m)?dai|(?:ma)?deni|owes?)\b/i;
/** "Mwenye mzigo ameshalipa?" */
const HAS_PAID = /\bame(?:sha)?lipa\b|\b(?:has|did)\b.*\b(?:paid|pay)\b/i;
/** "Tunamdai mteja kiasi gani?": one, whom no word names. "Mteja gani" and "nani … zaidi" are sought among all. */
const ONE_CUSTOMER = wrapped`
  (?<!\b(?:kila|any|each|every|which|what|kuna|hakuna|ni|a|another)\s+)\b(?:the\s+)?(?:mteja|customer)
  (?=\W*$|[,.;]|\s+(?:kiasi|shilingi|sh|\w*ngapi|how|anadaiwa|tunamdai|owes?)\b)(?!.*\b(?:nani|who|zaidi|most)\b)
`;
const ITS_CUSTOMER = new RegExp(
  wrapped`
    \b(?:the\s+)?(?:mteja|customer)\s+(?:wake\b|(?:wa|of)\s+(?:(?:gari|lori|truck)\s+)?([a-z]\s?\d{3}\s?[a-z]{3})\b)|
    \b(?:mwenye|mwenyewe|mmiliki\s+wa)\s+(?:huo\s+)?mzigo(?:\s+(?:huo|wake))?\b|\b(?:the\s+)?(?:cargo\s+owner|owner\s+of\s+the\s+(?:cargo|load|goods))\b|
    ${ONE_CUSTOMER}|
    \b(?:its|that)\s+customer\b|\b(?:huyo\s+mteja|mteja\s+huyo)\b
  `,
  'i',
);

/** It asks what somebody owes whom only his load tells. */
export const speaksOfItsCustomer = (words: string) => ITS_CUSTOMER.test(words) && OWES.test(words);

/** "… ni nani, na" */
const ASKS_WHO = /^\s+(?:ni\s+(?:nani|yupi)|is\s+who)[\s,]+(?:na|and)(?=\s)/i;
const PLATE = /\b[a-z]\s?\d{3}\s?[a-z]{3}\b/gi;

/** "Gari ya Pendo Tarimo inaenda wapi, na mteja wake anadaiwa ngapi?": the one truck of whoever is named, or the one that is under way. */
async function truckOfOwner(words: string, names: readonly KnownName[], token: string): Promise<string | undefined> {
  const owners = names.filter(({ kind }) => kind === 'owner');
  const [named, other] = mentionsIn(textWords(words), owners, isCommonWord).flatMap(({ meant }) => meant);
  if (!named || other) return undefined;
  const trucks = (await readTruckList(token).catch(() => [])).filter(
    ({ owner_id }) => fieldText(owner_id) === named.id,
  );
  const underWay = trucks.filter(({ open_trip_count }) => Number(open_trip_count) > 0);
  const [truck, another] = underWay.length > 0 ? underWay : trucks;
  return truck && !another ? fieldText(truck.registration_number) : undefined;
}

/** The truck that the message names itself, or by its owner; else the one that was spoken of. */
async function truckMeant(
  words: string,
  names: readonly KnownName[],
  spokenOf: string | undefined,
  token: string,
): Promise<string | undefined> {
  const [plate, another] = new Set(words.match(PLATE) ?? []);
  if (plate) return another ? undefined : plate;
  return (await truckOfOwner(words, names, token)) ?? spokenOf;
}

const ITS_OWNER =
  /\b(?:the\s+)?(?:mmiliki|owner|mwenye)\s+(?:(?:wa|of)\s+)?(?:(?:gari|lori|truck)\s+)?([a-z]\s?\d{3}\s?[a-z]{3})\b/i;
const IS_OWED =
  /(?<!\p{L})(?:\p{L}*dai(?:wa)?|(?:ma)?deni|ow(?:e|es|ed)|binafsi|personal|tume\p{L}*lip\p{L}*)(?!\p{L})/iu;

/** "Owner wa T 229 DFC tunadaiwa naye ngapi?": what its owner gets is no cost of the truck. */
export async function withOwnerOfTruck(words: string, token: string): Promise<string> {
  const [said = '', plate = ''] = IS_OWED.test(words) ? (ITS_OWNER.exec(words) ?? []) : [];
  if (!said) return words;
  const trucks = await readTruckList(token).catch(() => []);
  const truck = trucks.find(
    ({ registration_number }) => normPlate(fieldText(registration_number)) === normPlate(plate),
  );
  return words.replace(said, (truck && readTruckOwnerDisplay(truck)) || said);
}

/** "Mteja wa T 742 DZG anadaiwa kiasi gani?": a truck has no debts, but the customer has whose load it carries, or brought last. */
export async function withCustomerOfTruck(
  words: string,
  names: readonly KnownName[],
  spokenOf: string | undefined,
  token: string,
): Promise<string> {
  const [said, typed] = ITS_CUSTOMER.exec(words) ?? [];
  if (!said || !(OWES.test(words) || HAS_PAID.test(words))) return words;
  const plate = typed ?? (await truckMeant(words, names, spokenOf, token));
  if (!plate) return words;
  const isOfTruck = (route: RouteFacts) => normPlate(route.plate) === normPlate(plate);
  const open = (await loadOpenRoutes(token).catch(() => [])).find(isOfTruck);
  const ended = open ? [] : (await loadAllRoutes(token).catch(() => [])).filter(isOfTruck);
  const [last = open] = ended.sort((a, b) => b.began.localeCompare(a.began));
  const customer = last?.customer;
  if (!customer || words.includes(customer)) return words;
  // "Mteja wake ni nani, na anadaiwa ngapi?" asks both.
  const [asksWho = ''] = ASKS_WHO.exec(words.slice(words.indexOf(said) + said.length)) ?? [];
  return asksWho ? words.replace(said + asksWho, `${said}${asksWho} ${customer} `) : words.replace(said, customer);
}
