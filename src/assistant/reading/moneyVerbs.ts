import { buildVerbPattern } from './buildVerbPattern';
import { isOrdinaryWord } from './ordinaryWords';

const MOVES = new RegExp(
  `^${buildVerbPattern(
    'p-, to-, chuku-, hamish-, tum-, pelek-, wek-, lip-, ongez-, jaz-, rudish-, rejesh-, ingiz-, punguz-, fut-, poke-, ' +
      'kop-, kopesh-, daiw?-, receiv\\w*, sold, sell, owe\\w*',
  )}$`,
  'i',
);
/** Matches requests to the assistant, such as "nipe" (give me) or "nitumie" (send me). They don't move money. */
const ASKS_ME = /^ni(?:pe|patie|tumie|onyeshe|fungulie|ambie)$/i;

const THEY = '(?:a|wa)(?:me|li|na)';
/** Verbs that bring money when others do them to us, as in "wametutumia" (they sent us). */
const BRINGS = '(?:p[ae]|pati|tum|let|lip|rudish|rejesh|wek|ingiz|hamish|kabidh|gaw)';
/**
 * Matches verbs for money that comes in, such as "amelipa" (he paid) or "tumepokea" (we received). "Amelipwa" (he was
 * paid) is money that goes out.
 */
const THEY_PAY = new RegExp(
  String.raw`^(?!(?:${THEY}|ka)\p{L}+wa$)(?:(?:${THEY}|(?:i|zi)(?:me|li|na)|ka)\p{L}*lip\p{L}+|(?:${THEY}|ka)(?:let|ingiz|wek|rudish|rejesh|deposit)\p{L}*|${THEY}(?:tu|ni)${BRINGS}\p{L}*|(?:tu|ni)(?:me|li)poke\p{L}+|(?:i|zi|ya)(?:me|li)(?:ingi|fik)\p{L}+|received)$`,
  'iu',
);

const each = (words: string) => words.split(/[^\p{L}\d]+/u);

export function hasMoneyVerb(words: string): boolean {
  return each(words).some((word) => !ASKS_ME.test(word) && MOVES.test(word));
}

/** Whether a word such as "imelipwa" (it was paid) or "nimelipa" (I paid) only reports a payment. */
export const isPaidVerb = (word: string) => /^(?:(?:ni|tu|i|zi|ya|li)(?:me|li)lip\p{L}+|paid)$/iu.test(word);

const BY_SOMEBODY = /^(?:a|ka|ni|tu|u|wa|li|ya|zi)(?=\p{L}{3})/iu;

/** Whether the verb says who moves the money, as in "apewe" (he shall be given). */
export function isMoneyVerbWithActor(word: string): boolean {
  return BY_SOMEBODY.test(word) && hasMoneyVerb(word);
}

/**
 * Petty cash pays for things: "dereva kalipa ushuru 45000, petty cash" (the driver paid a toll). Rent and invoices
 * bring money in.
 */
const FROM_TILL = /\bpetty\b/i;
const COMES_IN = /\b(?:kodi|pango|rent|invoice|ankara)\b|\b[a-z]{1,6}-\d{2,}/i;

/** Matches a purchase, as in "65k ya keki" (65k for cake). */
const BUYS = /\d\S*\s+(?:ya|za|for)\s+(?!(?:mauzo|mapato|sales|float|petty|benki?|leo|jana|akaunti)\b)\p{L}{3}/iu;

export function mentionsTillSpending(words: string): boolean {
  return FROM_TILL.test(words) && !COMES_IN.test(words) && (each(words).some(isOrdinaryWord) || BUYS.test(words));
}

export function mentionsTillPurchase(words: string): boolean {
  return FROM_TILL.test(words) && !COMES_IN.test(words) && BUYS.test(words);
}

/** Whether the text reports a payment to the company. */
export function mentionsIncomingPayment(words: string): boolean {
  return !mentionsTillSpending(words) && each(words).some((word) => THEY_PAY.test(word));
}
