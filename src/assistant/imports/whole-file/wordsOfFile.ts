import { STANDING } from '@/assistant/imports/cost-kinds/monthlyLines';
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { isPutIn } from '@/assistant/imports/importWords';

import { isPolite } from '@/assistant/reading/yes-no/readAnswer';
import { LIST_NAMES } from '@/assistant/uploads/listNames';
import { costPlacesIn } from '@/assistant/uploads/told/costPlaces';
import { currenciesIn } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { POINTS_TO, takesUp } from './takesUp';

const PUTS =
  /^(?:(?:tu|u|ni|mu)?(?:i|zi|ku|ya|li)?(?:wek|ingiz|rekod|chapish|post|ingi)(?:a|e|i|ie|eni)|(?:i|zi|ya|li)(?:ende|pite)|put|post|book|enter|record|save|add|include)$/;
/** They join, are polite, or point at the file and at what it holds. */
const OF_FILE = new RegExp(wrapped`
  ^(?:
    na|ya|za|wa|la|kwa|ni|the|of|for|from|by|with|on|in|to|our|my|ours|yao|yetu|zetu|langu|yangu|their|kutoka|
    kupitia|via|kwenye|mfumo|vitabu|books?|tu|just|only|leo|jana|wiki|mwezi|today|yesterday|week|month|zingine|
    nyingine|mengine|zilizobaki|rest|this|these|those|that|zote|yote|all|both|ones?|other|others|mpya|new|any|
    kila|each|every|per|moja|two|three|four|five|mbili|tatu|nne|tano|nisaidie|naomba|haraka|fine|${LIST_NAMES}|
    risiti|receipts?|gharama|matumizi?|expenses?|costs?|magari|gari|
    malori|lori|trucks?|safari|trips?|invoices?|ankara|bills?|bili|statements?|akaunti|accounts?|paid|unpaid|pesa|
    (?:(?:i|li|u)(?:me|na)|(?:zi|ya|tu)(?:me|na|li))(?:sha)?(?:lipwa|lipa|toka|tolewa)|(?:ni|tu)me(?:sha)?lipa|
    lipa|(?:i|zi)(?:lipwe|toke)|simu|phone|m-?pesa|airtel|tigo|mixx|halopesa|selcom|money|wallet|ambazo|ambayo|
    bado|nd[iy]?o|nadhani|ha(?:zi|i|ya|li)ja\w+|ha(?:zi|i|ya|li)po|hatuna|zili\w+|missing|check|kagua|against|
    what|is|date|tarehe|monthly|fees?|ada|sh|tzs|shilingi|dola|usd
  )$
`);
/** "Hizo zote" */
const ALL_OF_THEM = /^(?:hizo|hizi|zile|hayo|haya|yale|zote|yote|all|of|them|these|those|both)$/;
/** What is not meant, or not yet. */
export const LIMITS =
  /\b(?:si|sio|siyo|not|isipokuwa|kasoro|ila|except|but|bila|without|usi\w+|tusi\w+|don'?t|kabla|before|baada|after|kesho|tomorrow|baadaye|later|if|ikiwa)\b/i;

/** "Baadhi petty cash Dar", "half of these": nobody knows which lines. */
export const OF_SOME =
  /(?<!\p{L})(?:baadhi|some|several|most(?:ly)?|kadhaa|few|(?:half|nusu|part|sehemu)\s+(?:(?:of|ya|za)\s+)?(?:these|those|them|hizi|hizo|zote|the lines|mistari))(?!\p{L})/iu;

export const wordsIn = (text: string) => text.toLowerCase().match(/[\p{L}\d'-]+/gu) ?? [];

/** How the file, its supplier and its types are called. */
export function namesOf({ fileName, supplierLabel = '', rows }: ExpenseImportSession): ReadonlySet<string> {
  const types = new Set(rows.map(({ expenseTypeLabel }) => expenseTypeLabel));
  return new Set(wordsIn([fileName, supplierLabel, ...types].join(' ')));
}

/** All that stands in it: whoever orders to book "the Lubumbashi costs" means the file that has them. */
function wordsOfLines(open: ExpenseImportSession): ReadonlySet<string> {
  const texts = open.rows.flatMap(({ file, routeDetail }) => [
    ...[file.letterhead, file.section, file.description, file.routeHint, file.supplierName, file.beside, routeDetail],
  ]);
  return new Set([...namesOf(open), ...wordsIn([open.heads, ...texts].join(' '))]);
}

/** Does a clause speak of nothing but the file and what it holds? */
export function isOfFile(clause: string, open: ExpenseImportSession, known = namesOf(open)): boolean {
  const kinds = new Set(open.rows.map(({ expenseTypeLabel }) => costKindIn(expenseTypeLabel)));
  return wordsIn(clause).every((word) => {
    const kind = costKindIn(word);
    return (
      OF_FILE.test(word) ||
      POINTS_TO.test(word) ||
      STANDING.test(word) ||
      PUTS.test(word) ||
      known.has(word) ||
      isPolite(word) ||
      (kind !== null && kinds.has(kind))
    );
  });
}

const TAKEN = /\b(?:(?:i|zi)(?:toke|tolewe|lipwe)|paid|taken|come|from)\b/i;

/** "Ya dola itoke kwenye salio lao": what it is worth in shillings stands in the review. */
function isOfDollars(clause: string, { rows }: ExpenseImportSession): boolean {
  const named = currenciesIn(clause);
  return (
    TAKEN.test(clause) && !/\d/.test(clause) && rows.some(({ file }) => file.currency && named.includes(file.currency))
  );
}

/** "Weka kwa kila gari", "add what is missing" */
export function putsIn(clause: string, open: ExpenseImportSession): boolean {
  if (/\d/.test(clause) || LIMITS.test(clause)) return false;
  // "Kibarua weka kwenye parking" tells what it is.
  if (costPlacesIn(clause).some(({ isGiven }) => isGiven)) return false;
  const words = wordsIn(clause);
  const isOrder = words.some((word) => PUTS.test(word)) && isOfFile(clause, open, wordsOfLines(open));
  if (words.length > 1 && words.every((word) => ALL_OF_THEM.test(word))) return true;
  return isOrder || isPutIn(clause) || takesUp(clause, open) || isOfDollars(clause, open);
}
