import { comesBesides, saysAlso } from '@/assistant/money/draft-changes/additions';

import { costCalledIn } from '@/assistant/reading/costs/standingCosts';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

/** "Petty cash Tunduma pia" takes nobody's place, and neither does "na Charles 520,000", with an amount of its own. */
const addsName = (words: string, isOtherAmount: boolean) =>
  (saysAlso(words) || (isOtherAmount && comesBesides(words))) &&
  !/(?<!\p{L})(?:badil\p{L}*|change|make|tumia|use|ni|is)(?!\p{L})/iu.test(words);

/** "Na parking ya T 783 DXA 30k" below a payment says nothing of how much that is. */
const addsCost = (words: string) => comesBesides(words) && costCalledIn(words) !== '';

const replacesName = (before: JsonRecord, now: JsonRecord) =>
  Object.keys(before).some(
    (field) =>
      /(?:upplier|ccount|owner)Label$/.test(field) && before[field] && now[field] && before[field] !== now[field],
  );

/** "Ilishalipwa na boss" is the name of no cost, "wheel alignment" is. */
const isCalledDeed = (before: JsonRecord, now: JsonRecord) =>
  Boolean(before.expenseName) &&
  before.expenseName !== now.expenseName &&
  /(?<!\p{L})(?:ni|tu|a|wa|i|zi|li|ya)(?:me|li|ta)(?:sha)?\p{L}{2,}[aeiu](?!\p{L})/iu.test(fieldText(now.expenseName));

/** Has a reply changed what it only adds to? Then what stood there before would be lost. */
export function isLostBy(words: string, before: JsonRecord, now: JsonRecord): boolean {
  const isOtherAmount = before.amount !== now.amount;
  return (
    (addsName(words, isOtherAmount) && replacesName(before, now)) ||
    (addsCost(words) && !('expenseName' in before) && isOtherAmount) ||
    isCalledDeed(before, now)
  );
}
