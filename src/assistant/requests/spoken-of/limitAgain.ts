/*
 * Rewrites a bare amount or count into the fuller wording that the last question implies. Both
 * functions return the words untouched unless the whole message is such a fragment and the last
 * question had a limit or a ranked count to lean on.
 */
import type { AskedBefore } from '@/assistant/turn/conversationMemory';

const MILLION = 1_000_000;
const LEADS = String.raw`^\W*(?:(?:na|and|vipi|je|what about|how about|[yzw]a)\s+)*(?:zaidi ya|over|above|more than|chini ya|under|below|less than)?\s*`;
const UNIT = String.raw`(?:milioni|million|m|laki|elfu|k|dola|usd|\$|tzs|tsh|sh)`;
const LONE_AMOUNT = new RegExp(String.raw`${LEADS}((?:${UNIT}\s*)*\d[\d,.]*(?:\s*${UNIT}\b)*)(?:\s+je)?\W*$`, 'i');

/** "Milioni 50?", "zaidi ya 200" below those who owe more than 100 million: the same, with another limit. */
export function withLimitAgain(words: string, lastAsked: AskedBefore | undefined): string {
  const { over, under, isCount } = lastAsked?.limit ?? {};
  const [, amount = ''] = LONE_AMOUNT.exec(words) ?? [];
  const was = over ?? under;
  if (!amount || was === undefined) return words;
  const isBare = /^\d{1,3}$/.test(amount);
  // Below "over 100 million", "200" becomes "zaidi ya milioni 200"; below a limit of 500,000 it is
  // left alone. A limit on a count takes bare digits only, and adds no "milioni".
  if (isBare ? was < MILLION && !isCount : isCount) return words;
  // A direction in the words wins; otherwise the earlier one stays, and "over" prevails where both
  // limits were set.
  const isUnder =
    /\b(?:chini|under|below|less)\b/i.test(words) ||
    (over === undefined && !/\b(?:zaidi|over|above|more)\b/i.test(words));
  return `${isUnder ? 'chini ya' : 'zaidi ya'} ${isBare && !isCount ? 'milioni ' : ''}${amount}`;
}

/**
 * The lookahead keeps the ending out of the match: "na watano?" turns into "watano wa kwanza?".
 */
const HOW_MANY =
  /^(\W*(?:na\s+|top\s+|the\s+)?)(wawili|watatu|wanne|watano|sita|saba|nane|tisa|kumi|two|three|four|five|ten|\d{1,2})(?=(?:\s+(?:je|wa kwanza))?\W*$)/i;

/** "Watano?" below the three largest: more of the same list. */
export const withOtherCount = (words: string, lastAsked: AskedBefore | undefined): string =>
  lastAsked?.first !== undefined && lastAsked.says.includes('most') ? words.replace(HOW_MANY, '$2 wa kwanza') : words;
