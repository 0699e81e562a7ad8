import { normalizeAssistantText } from '@/records/matching/assistantText';

import { createPhraseRegex } from '../language/phrases';

/** Regular costs of a truck, such as insurance and licences, that don't depend on its trips. */
const STANDING = createPhraseRegex(
  'bima, insurance, latra, road lic, licence, license, leseni, permit, permits, kibali, vibali, subscription, usajili, registration fee, ' +
    'service contract, service contracts, tracking, tracker, gps, comesa, sticker, stika, inspection, ukaguzi, road worthiness',
);
const OF_TRIP = createPhraseRegex(
  'diesel, dizeli, mafuta, fuel, petrol, posho, allowance, toll, safari, trip, route, lita, litres, litre, ltrs, escort, loading, offloading',
);
/**
 * Words for the same cost. The books may have it in English when the user says it in Swahili, or the other way round.
 */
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
];

/** Whether the text names a regular cost and no trip cost, as in "bima ya T 504 DWS" (insurance of T 504 DWS). */
export function mentionsFixedCost(words: string): boolean {
  return STANDING.test(words) && !OF_TRIP.test(words);
}

export function mentionsTripCost(words: string): boolean {
  return OF_TRIP.test(words);
}

const EACH_COST = new RegExp(STANDING, 'gi');
/**
 * Matches costs that may be paid once on the road or monthly by contract, such as "mizani ya T 617 DAR" (weighbridge
 * fee).
 */
const BY_CONTRACT =
  /(?<!\p{L})(?:mizani|weighbridge|service|sevisi)(?=\s+(?:[yz]a|of|for)\s+(?:(?:gari|lori|truck)\s+)?t\s?\d{3})/giu;

export function findContractCostRanges(words: string): readonly { readonly from: number; readonly to: number }[] {
  return [...words.matchAll(BY_CONTRACT)].map(({ 0: text, index }) => ({ from: index, to: index + text.length }));
}

export function findFixedCostRanges(words: string): readonly { readonly from: number; readonly to: number }[] {
  return [...words.matchAll(EACH_COST)].map(({ 0: text, index }) => ({ from: index, to: index + text.length }));
}

/** The text without the name of a cost, in English and Swahili. */
export function removeCostName(words: string, name: string): string {
  const called = normalizeAssistantText(name).split(/[^\p{L}\d]+/u);
  const alike = ALIKE.filter((each) => each.some((word) => called.includes(word))).flat();
  const own = [...alike, ...called.filter((word) => word.length > 3)];
  return own.length > 0 ? words.replace(createPhraseRegex(own.join(','), 'gi'), ' ') : words;
}

/** Whether the text names this cost, in English or Swahili. */
export function isCostMentioned(name: string, words: string): boolean {
  const [called, said] = [name, words].map((text) => normalizeAssistantText(text).split(/[^\p{L}\d]+/u));
  const named = ALIKE.filter((alike) => alike.some((word) => said?.includes(word)));
  const isSaid = called?.some(
    (word) => word.length > 3 && said?.includes(word) && !/^(?:truck|monthly|cost|expense)$/.test(word),
  );
  const isAlike = named.some((alike) => alike.some((word) => called?.includes(word)));
  return isSaid === true || isAlike;
}

/** Like `isCostMentioned`, but a text that names no cost at all fits every cost. */
export function canMeanCost(name: string, words: string): boolean {
  const said = normalizeAssistantText(words).split(/[^\p{L}\d]+/u);
  const namesNone = !ALIKE.some((alike) => alike.some((word) => said.includes(word))) && !STANDING.test(words);
  return isCostMentioned(name, words) || namesNone;
}
