/*
 * Decides whether a message leads back to the open import. An opening phrase that says to go on is
 * cut off, and the words that remain must all point to this import: a general word for the file, a
 * cost kind among its rows, or a part of its name.
 */
import { readCostKind } from '@/records/expenses/costKind';

import { isQuestionMessage } from '../language/questionChecks';
import type { ExpenseImportSession } from './importTypes';

const GOES_ON =
  /^(?:(?:haya|ok|okay|sawa|basi|now|then|na|ndio|yes)[\s,]+)*(?:sasa|now|(?:tu)?endele[ae]|(?:tu)?rudi|back|continue|(?:tu)?(?:wek|ingiz|rekod|post|chapish)[ae]?|put|enter)\b[\s,]*/i;
const JOINS =
  /^(?:na|ile|lile|hizo|hizi|zile|za|ya|wa|the|that|those|with|on|to|in|kwenye|tu|sasa|now|pia|wek[ae]|ingiz[ae]|rekodi|post|chapisha)$/;
const OF_FILE =
  /^(?:fail[ie]|files?|sheet|excel|orodha|list|karatasi|gharama|matumizi|expenses?|costs?|magari|malori|trucks?|safari|trips?)$/;

/** "Endelea na ile file" (continue with that file) returns to the open import. */
export function isReturnToImport(words: string, { fileName, rows }: ExpenseImportSession): boolean {
  // "Endelea na ile file" leaves "na ile file". Without such an opening nothing is cut, so the
  // message is refused.
  const rest = words.replace(GOES_ON, '');
  // A digit may belong to a figure or a line number, so such a message isn't taken as a mere
  // return.
  if (rest === words || /\d/.test(rest) || isQuestionMessage(words)) return false;
  const named = (rest.toLowerCase().match(/\p{L}+/gu) ?? []).filter((word) => !JOINS.test(word));
  const kinds = new Set(rows.map(({ expenseTypeLabel }) => readCostKind(expenseTypeLabel)));
  const isOfIt = (word: string) => {
    const kind = readCostKind(word);
    return (
      OF_FILE.test(word) ||
      (kind !== null && kinds.has(kind)) ||
      (word.length > 3 && fileName.toLowerCase().includes(word))
    );
  };
  // A bare "endelea" names nothing and gives false, as does one word that doesn't fit.
  return named.length > 0 && named.every(isOfIt);
}
