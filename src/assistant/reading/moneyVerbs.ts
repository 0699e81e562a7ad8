import { isOrdinaryWord } from './ordinaryWords';
import { verbForms } from './verbStems';

const MOVES = new RegExp(
  `^${verbForms(
    'p-, to-, chuku-, hamish-, tum-, pelek-, wek-, lip-, ongez-, jaz-, rudish-, rejesh-, ingiz-, punguz-, fut-, poke-, ' +
      'kop-, kopesh-, daiw?-, receiv\\w*, sold, sell, owe\\w*',
  )}$`,
  'i',
);
/** "Nipe", "nitumie": what the assistant shall do. */
const ASKS_ME = /^ni(?:pe|patie|tumie|onyeshe|fungulie|ambie)$/i;

const THEY = '(?:a|wa)(?:me|li|na)';
/** "Ametupa", "wametutumia", but no "wametuomba", "wanatusumbua": of all that others do to us, only this brings money. */
const BRINGS = '(?:p[ae]|pati|tum|let|lip|rudish|rejesh|wek|ingiz|hamish|kabidh|gaw)';
/** "Amelipa", "imelipwa", "kalipa"; "ameleta", "wameweka"; "ametupa", "wametutumia"; "tumepokea"; who "amelipwa" gets it. */
const THEY_PAY = new RegExp(
  String.raw`^(?!(?:${THEY}|ka)\p{L}+wa$)(?:(?:${THEY}|(?:i|zi)(?:me|li|na)|ka)\p{L}*lip\p{L}+|(?:${THEY}|ka)(?:let|ingiz|wek|rudish|rejesh|deposit)\p{L}*|${THEY}(?:tu|ni)${BRINGS}\p{L}*|(?:tu|ni)(?:me|li)poke\p{L}+|(?:i|zi|ya)(?:me|li)(?:ingi|fik)\p{L}+|received)$`,
  'iu',
);

const each = (words: string) => words.split(/[^\p{L}\d]+/u);

/** Does a text name money that goes somewhere, in whatever form of the verb? */
export function movesMoney(words: string): boolean {
  return each(words).some((word) => !ASKS_ME.test(word) && MOVES.test(word));
}

/** "Imelipwa", "nimelipa": beside another order, it only tells that something is paid. */
export const tellsPaid = (word: string) => /^(?:(?:ni|tu|i|zi|ya|li)(?:me|li)lip\p{L}+|paid)$/iu.test(word);

const BY_SOMEBODY = /^(?:a|ka|ni|tu|u|wa|li|ya|zi)(?=\p{L}{3})/iu;

/** "Apewe", "kachukua", but no bare "kopa": somebody does it, or shall. */
export function saysWhoMoves(word: string): boolean {
  return BY_SOMEBODY.test(word) && movesMoney(word);
}

/** "Dereva kalipa ushuru 45000, petty cash" has spent it; rent comes in. */
const FROM_TILL = /\bpetty\b/i;
const COMES_IN = /\b(?:kodi|pango|rent|invoice|ankara)\b|\b[a-z]{1,6}-\d{2,}/i;

/** "Weka 65k ya keki petty cash": what it bought */
const BUYS = /\d\S*\s+(?:ya|za|for)\s+(?!(?:mauzo|mapato|sales|float|petty|benki?|leo|jana|akaunti)\b)\p{L}{3}/iu;

export function spendsFromTill(words: string): boolean {
  return FROM_TILL.test(words) && !COMES_IN.test(words) && (each(words).some(isOrdinaryWord) || BUYS.test(words));
}

export function buysFromTill(words: string): boolean {
  return FROM_TILL.test(words) && !COMES_IN.test(words) && BUYS.test(words);
}

/** Does somebody pay the company? */
export function tellsIncome(words: string): boolean {
  return !spendsFromTill(words) && each(words).some((word) => THEY_PAY.test(word));
}
