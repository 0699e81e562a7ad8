import { amountsIn } from '@/assistant/money/draft-changes/shareOfAmount';
import { knownNames } from '@/assistant/money/names/knownNames';
import { orderWordAt } from '@/assistant/money/order-frame/orderWords';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { isWeekday } from '@/assistant/reading/amounts-days/readReplyDate';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { namePlacesIn, tellsDeed } from '@/assistant/reading/words-left/wordAccount';
import type { Turn } from '@/assistant/turn/turn';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';

/** "Pamoja na sabuni 20k", "change ni 15k", "operations ina 500k tu" */
const COMES_BESIDES = new RegExp(
  wrapped`
    ^(?:change|chenji)\s+(?:ni|is|was|ilikuwa)\s|^(?:\p{L}+\s+){1,3}(?:ina|wana|ana|has|have)\s+(?:only\s+)?\d|
    ^(?:(?:na|and)\s+)?(?:pamoja na|ikiwemo|including|plus|minus|less)\s[^\d]*\d
  `,
  'iu',
);
/** "100k wamekata kodi", but beside 1,350,000, "1.3m, they deducted charges" is what was paid. */
const IS_DEDUCTED = /(?<!\p{L})(?:(?:a|wa|i|zi)(?:me|li)?kat(?:a|wa)|withheld|deducted)(?!\p{L})/iu;
/** "Kodi ya nyumba" is a rent. */
const TAX_OR_FEE = wrapped`
  (?:
    kodi(?!\s+ya\s+(?!zuio|mapato))(?:\s+ya\s+\p{L}+)?|(?:withholding\s+)?tax(?:es)?|wht|withholding|zuio|vat|makato|ada|tozo|
    (?:bank\s+)?(?:charges?|fees?)|commission|kamisheni|levy|discount|punguzo|chenji|change
  )(?!\p{L})
`;
const IS = '(?:ni|nd[iy]o|is|was|are|were|(?:i|ya|zi)likuwa)';
/** "Hiyo 27,000 ni kodi ya zuio", "the 25 is their bank's charges" */
const CALLED_BEHIND = new RegExp(`^\\s*${IS}\\s+(?:\\p{L}+\\s+){0,2}${TAX_OR_FEE}`, 'iu');
/** "VAT was 18,000", but not "weka kodi 18,000" */
const CALLED_BEFORE = new RegExp(`^(?:(?:na|and|the|their)\\s+)?${TAX_OR_FEE}\\s+(?:${IS}\\s+)?$`, 'iu');

/** What a smaller sum is called explains the amount, and changes nothing of it. */
export function explainsAmount(clause: string, draft: JsonRecord): boolean {
  const [sum, another] = readNamedAmounts(clause);
  const whole = Number(draft.amountUsd) || Number(draft.amount);
  if (!sum?.value || another || clause.includes('?') || !(sum.value * 2 < whole)) return false;
  return CALLED_BEHIND.test(clause.slice(sum.to)) || CALLED_BEFORE.test(clause.slice(0, sum.from));
}

/** "Ongeza soda 10k" may be a sum or the whole: both are offered. */
const TO_CHANGE_BY = /^\p{L}{0,2}(?:ongez|punguz|add|increas|reduc)/iu;
/** "Bank charges 5000", "na soda 10k", "wabaki na 10m" */
const WHAT_COSTS = /(?:^|[\s,])(\p{L}{3,})\s+(?:(?:ni|na|is|was|ilikuwa|zilikuwa|of)\s+)?(?:tzs\s+|tsh\s+|sh\s+)?$/iu;
/** Such words mean the sum that is shown. */
const OF_THE_SAME = new RegExp(
  wrapped`
    ^(?:
      risiti|receipt|slips?|bili|bill|invoice|ankara|sms|jumla|total|bei|price|cost|gharama|hesabu|quote|quotation|
      proforma|mkataba|contract|actual(?:ly)?|exact(?:ly)?|kamili|boss?i?|mpya|new|sahihi|right|correct|about|
      around|karibu|kama|takriban|sorry|samahani|pesa|hela|fedha|money|figure|amount|kiasi|balance|salio|zote|yote|
      only|just|kumbe|hapana|deposit
    )$
  `,
  'i',
);
/** Dollars of an invoice have one. */
const IS_RATE = /^(?:rate|kursi?)$/i;

/** Does a reply name what another sum is for? It takes no place of the one that is shown, and nobody says what it makes of it. */
export async function namesOtherSum(words: string, draft: JsonRecord, turn: Turn): Promise<boolean> {
  const [sum, another] = readNamedAmounts(words);
  if (!sum || another || sum.isDoubtful || amountsIn(words, draft).length > 0) return false;
  // "T 381 DZB ni 50,000" is the sum of that truck.
  if (readNote(words).note !== null || platesIn(words).length > 0) return false;
  if (IS_DEDUCTED.test(words)) return (sum.value ?? 0) * 2 < (Number(draft.amountUsd) || Number(draft.amount));
  if (COMES_BESIDES.test(words) || words.split(/[,;.]\s+/).some((clause) => explainsAmount(clause, draft))) return true;
  if (TO_CHANGE_BY.test(words)) return false;
  const [, what = ''] = WHAT_COSTS.exec(words.slice(0, sum.from)) ?? [];
  const isKnown = OF_THE_SAME.test(what) || orderWordAt(what, 0) !== null || tellsDeed(what) || isWeekday(what);
  const shown = Object.values(draft).map((value) => fieldText(value).toLowerCase());
  const isRate = IS_RATE.test(what) && draft.invoiceType === 'usd';
  if (!what || isKnown || isRate || shown.some((text) => text.includes(what.toLowerCase()))) return false;
  return namePlacesIn(words.slice(0, sum.from), await knownNames(turn)).length === 0;
}
