import { anywhere } from '@/assistant/language/phrases';
import { MONTHS } from '@/assistant/reading/amounts-days/readReplyDate';
import { normalizeAssistantText } from '@/records/matching/assistantText';

/** What a truck costs again and again, whatever it carries. */
const STANDING = anywhere(
  'bima, insurance, latra, road lic, licence, license, leseni, permit, permits, kibali, vibali, subscription, usajili, registration fee, ' +
    'service contract, service contracts, tracking, tracker, gps, comesa, yellow card, sticker, stika, inspection, ukaguzi, road worthiness',
);
const OF_TRIP = anywhere(
  'diesel, dizeli, mafuta, fuel, petrol, posho, allowance, toll, safari, trip, route, lita, litres, litre, ltrs, escort, loading, offloading',
);
/** The books write the same cost in one language, and people say it in the other. */
const ALIKE = [
  ['bima', 'insurance'],
  ['mizani', 'weighbridge'],
  ['latra', 'licence', 'license', 'leseni'],
  ['kibali', 'vibali', 'permit', 'permits'],
  ['stika', 'sticker'],
  ['ukaguzi', 'inspection'],
  ['subscription', 'weighbridge'],
  ['service', 'services'],
  ['parking', 'maegesho'],
  ['tracking', 'tracker', 'gps'],
  ['wash', 'kuosha', 'kuoshwa'],
];
export const COST_WORDS = ALIKE.flat().join(', ');

/** "Lori lenye usajili T 742 DZG" only names that truck. */
const OF_PLATE = /(?<!\p{L})(?:\p{L}enye|namba(?: [yz]a)?) usajili(?!\p{L})/giu;

/** "Bima ya T 504 DWS": no cost of a trip, which is booked elsewhere. */
export function namesStandingCost(words: string): boolean {
  return STANDING.test(words.replace(OF_PLATE, '')) && !OF_TRIP.test(words);
}

export function namesTripCost(words: string): boolean {
  return OF_TRIP.test(words);
}

const EACH_COST = new RegExp(STANDING, 'gi');
/** "Mizani ya T 617 DAR": paid on the road, or by the month to whoever has the contract. */
const BY_CONTRACT = new RegExp(
  String.raw`(?<!\p{L})(?:mizani|weighbridge|service|sevisi)(?=\s+(?:[yz]a|of|for)\s+(?:(?:${MONTHS})\s+(?:(?:[yz]a|of|for)\s+)?)?(?:(?:gari|lori|truck)\s+)?t\s?\d{3})`,
  'giu',
);

/** Paid to whoever is named beside it, it is no coin at the gate. */
const PARKING = anywhere('parking, maegesho', 'gi');

export function parkingPlacesIn(words: string): readonly { readonly from: number; readonly to: number }[] {
  return [...words.matchAll(PARKING)].map(({ 0: text, index }) => ({ from: index, to: index + text.length }));
}

export function contractCostPlacesIn(words: string): readonly { readonly from: number; readonly to: number }[] {
  return [...words.matchAll(BY_CONTRACT)].map(({ 0: text, index }) => ({ from: index, to: index + text.length }));
}

/** "Bima ya T 504 DWS", "mizani ya T 617 DAR" */
export function namesCostOfTruck(words: string): boolean {
  return namesStandingCost(words) || contractCostPlacesIn(words).length > 0;
}

/** Where a text names what trucks cost again and again. */
export function standingCostPlacesIn(words: string): readonly { readonly from: number; readonly to: number }[] {
  return [...words.matchAll(EACH_COST)].map(({ 0: text, index }) => ({ from: index, to: index + text.length }));
}

/** What a text says besides the name of a cost, in either language. */
export function withoutCostName(words: string, name: string): string {
  const called = normalizeAssistantText(name).split(/[^\p{L}\d]+/u);
  const alike = ALIKE.filter((each) => each.some((word) => called.includes(word))).flat();
  const own = [...alike, ...called.filter((word) => word.length > 3)];
  return own.length > 0 ? words.replace(anywhere(own.join(','), 'gi'), ' ') : words;
}

const SAYS_NO_COST =
  /(?<!\p{L})(?:[yzl]a|of|for|kila|the|gari|lori|trucks?|mwezi|monthly|mpya|new|contract|mkataba)(?!\p{L})/giu;

/** "Bima ya gari" is "Truck insurance" and "service" the "Service contract", but a "service kit" is another cost. */
export function isSameCostName(name: string, other: string): boolean {
  const saysMore = (text: string, known: string) =>
    /\p{L}/u.test(withoutCostName(text, known).replace(SAYS_NO_COST, ''));
  const said = normalizeAssistantText(other).split(/[^\p{L}\d]+/u);
  // "Mizani" is the weighbridge, and so its subscription.
  const alike = ALIKE.filter((each) => each.some((word) => said.includes(word))).flat();
  return isCostNamed(name, other) && !saysMore(name, [other, ...alike].join(' ')) && !saysMore(other, name);
}

/** Does a text call a cost of the books by its name, in either language? */
export function isCostNamed(name: string, words: string): boolean {
  const [called, said] = [name, words].map((text) => normalizeAssistantText(text).split(/[^\p{L}\d]+/u));
  const named = ALIKE.filter((alike) => alike.some((word) => said?.includes(word)));
  const isSaid = called?.some(
    (word) => word.length > 3 && said?.includes(word) && !/^(?:truck|monthly|cost|expense)$/.test(word),
  );
  const isAlike = named.some((alike) => alike.some((word) => called?.includes(word)));
  return isSaid === true || isAlike;
}

/** What a text calls the only cost that it names: "mizani", "service". */
export function costCalledIn(words: string): string {
  const [first = '', ...others] = ALIKE.flat().filter((word) => anywhere(word).test(words));
  return others.every((other) => isCostNamed(other, first)) ? first : '';
}

/** The same where one that names no cost may mean any. */
export function isCostCalled(name: string, words: string): boolean {
  const said = normalizeAssistantText(words).split(/[^\p{L}\d]+/u);
  const namesNone = !ALIKE.some((alike) => alike.some((word) => said.includes(word))) && !STANDING.test(words);
  return isCostNamed(name, words) || namesNone;
}
