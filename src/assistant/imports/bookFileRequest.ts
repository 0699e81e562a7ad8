import { memoizeByObject } from '@/core/json/memoizeByObject';
import { findCurrencies } from '@/core/money/currencyMentions';
import { readCostKind } from '@/records/expenses/costKind';

import { hasOnlyPoliteWords } from '../reading/readYesOrNo';
import { isBookLinesRequest } from './importCommands';
import type { ExpenseImportSession } from './importTypes';
import { isReturnToImport } from './isReturnToImport';
import { FIXED_COST_WORDS } from './monthlyLines';

const PUTS =
  /^(?:(?:tu|u|ni|mu)?(?:i|zi|ku)?(?:wek|ingiz|rekod|chapish|post|ingi)(?:a|e|i|ie|eni)|put|post|book|enter|record|save|add|include)$/;
/** Polite words, and words that only point at the file or its lines. */
const OF_FILE =
  /^(?:na|ya|za|wa|la|kwa|ni|the|of|for|from|by|with|on|in|to|our|my|ours|yao|yetu|zetu|langu|yangu|their|kutoka|kwenye|mfumo|vitabu|books?|tu|just|only|leo|jana|wiki|mwezi|today|yesterday|week|month|hii|huu|hizi|hizo|hiyo|zile|ile|this|these|those|that|zote|yote|all|both|ones?|other|others|mpya|new|any|kila|each|every|per|moja|two|three|four|five|mbili|tatu|nne|tano|nisaidie|naomba|haraka|fine|fail[ie]|files?|sheets?|excel|orodha|list|karatasi|daftari|gharama|matumizi?|expenses?|costs?|magari|gari|malori|lori|trucks?|safari|trips?|invoices?|ankara|bills?|bili|statements?|akaunti|accounts?|paid|unpaid|pesa|(?:zi|i|tu)me(?:sha)?(?:lipwa|lipa|toka|tolewa)|(?:ni|tu)me(?:sha)?lipa|lipa|(?:i|zi)(?:lipwe|toke)|simu|phone|m-?pesa|airtel|tigo|mixx|halopesa|selcom|money|wallet|ambazo|ambayo|bado|nd[iy]?o|nadhani|ha(?:zi|i)ja\w+|ha(?:zi|i)po|zili\w+|missing|check|kagua|against|what|is|date|tarehe|monthly|fees?|ada|sh|tzs|shilingi|dola|usd)$/;
/** Words that mean all lines, such as "hizo zote" (all of those). */
const ALL_OF_THEM = /^(?:hizo|hizi|zile|zote|yote|all|of|them|these|those|both)$/;
/** Words that exclude or postpone something. */
export const LIMITING_WORDS =
  /\b(?:si|sio|siyo|not|isipokuwa|kasoro|ila|except|but|bila|without|usi\w+|tusi\w+|don'?t|kabla|before|baada|after|kesho|tomorrow|baadaye|later|if|ikiwa)\b/i;

export const splitWords = (text: string) => text.toLowerCase().match(/[\p{L}\d'-]+/gu) ?? [];

/** The words in the names of the file, its supplier and its types. */
export function readImportNameWords({ fileName, supplierLabel = '', rows }: ExpenseImportSession): ReadonlySet<string> {
  const types = new Set(rows.map(({ expenseTypeLabel }) => expenseTypeLabel));
  return new Set(splitWords([fileName, supplierLabel, ...types].join(' ')));
}

/** If the user asks to book "the Lubumbashi costs", that means the file that mentions Lubumbashi. */
const wordsOfLines = memoizeByObject((open: ExpenseImportSession): ReadonlySet<string> => {
  const texts = open.rows.flatMap(({ file, routeDetail }) => [
    ...[file.letterhead, file.section, file.description, file.routeHint, file.supplierName, file.beside, routeDetail],
  ]);
  // Most lines of a long file have the same texts.
  return new Set([...readImportNameWords(open), ...splitWords([...new Set(texts)].join(' '))]);
});

export function hasOnlyImportWords(
  clause: string,
  open: ExpenseImportSession,
  known = readImportNameWords(open),
): boolean {
  const kinds = new Set(open.rows.map(({ expenseTypeLabel }) => readCostKind(expenseTypeLabel)));
  return splitWords(clause).every((word) => {
    const kind = readCostKind(word);
    return (
      OF_FILE.test(word) ||
      FIXED_COST_WORDS.test(word) ||
      PUTS.test(word) ||
      known.has(word) ||
      hasOnlyPoliteWords(word) ||
      (kind !== null && kinds.has(kind))
    );
  });
}

const TAKEN = /\b(?:(?:i|zi)(?:toke|tolewe|lipwe)|paid|taken|come|from)\b/i;

/** "Ya dola itoke kwenye salio lao" (take the dollars from their balance) asks to book the lines in dollars. */
function isOfDollars(clause: string, { rows }: ExpenseImportSession): boolean {
  const named = findCurrencies(clause);
  return (
    TAKEN.test(clause) && !/\d/.test(clause) && rows.some(({ file }) => file.currency && named.includes(file.currency))
  );
}

/** "Weka kwa kila gari" (book it for each truck) asks to book the file. */
export function isBookFileRequest(clause: string, open: ExpenseImportSession): boolean {
  if (/\d/.test(clause) || LIMITING_WORDS.test(clause)) return false;
  const words = splitWords(clause);
  const isOrder = words.some((word) => PUTS.test(word)) && hasOnlyImportWords(clause, open, wordsOfLines(open));
  if (words.length > 1 && words.every((word) => ALL_OF_THEM.test(word))) return true;
  return isOrder || isBookLinesRequest(clause) || isReturnToImport(clause, open) || isOfDollars(clause, open);
}
