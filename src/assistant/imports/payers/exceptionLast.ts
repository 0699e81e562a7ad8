import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { wrapped } from '@/core/text/wrapped';
import { payerPlacesIn } from './linePayer';

const PAID_BEFORE_IT = new RegExp(
  wrapped`
    (?<=(?:^|[.,;]\s+)\W*(?:(?:hizi|hizo|these|those|of them|matumizi|costs?|expenses?)\s+)*)
    (zote|yote|all|everything)(?:\s+else)?[\s,]+
    ((?:isipokuwa|ispokuwa|kasoro|except(?:\s+for)?|apart from|other than)\s+[^,;.]+?)[\s,]+
    ((?:(?:zi|i|ya|tu|ni)(?:me(?:sha)?|li)(?:toka|tok[ei]a|lipa|lipwa|katwa|tolewa)|
      (?:(?:we|i|was|were|is|are|has been|have been)\s+)?(?:all\s+)?(?:paid|came|comes?|from|out of))(?!\p{L})[^,;.]*)
  `,
  'iu',
);

/** "Weka zote isipokuwa puncture kutoka petty cash Dar": the rest is of those that are booked. */
const PAID_BEHIND_IT =
  /((?<!\p{L})(?:zote|yote|all|everything)[\s,]+(?:isipokuwa|ispokuwa|kasoro|except(?:\s+for)?)\s+[^,;.]+?)\s+(?=(?:kutoka|from|out of)\s)/iu;
const EVERYTHING_WAS =
  /(?<!\p{L})everything(?:\s+(?:was|is|has been))?\s+(?=(?:paid|from|out of|came|taken)(?!\p{L}))/giu;

const EXCEPT = /[\s,]+(?:isipokuwa|ispokuwa|kasoro|except(?:\s+for)?)\s/iu;
const FROM = /^\W*(?:(?:ni|from|kutoka|(?:zi|i)?(?:me)?toka|paid|tumelipa|kwa|na|by)\s+)*$/iu;

/** "Petty cash Dar isipokuwa parking" has paid all the others. */
function withAllNamed(words: string, payers: ExpenseImportSession['payers'] = []): string {
  const end = words.search(EXCEPT);
  const [payer] = end > 0 ? payerPlacesIn(words.slice(0, end), payers) : [];
  return payer && payer.to === end && FROM.test(words.slice(0, payer.from)) ? `zote ${words}` : words;
}

/** "Zote isipokuwa puncture zimetoka petty cash Dar" says who has paid the others, and leaves out no line. */
export const withExceptionLast = (words: string, { payers }: ExpenseImportSession) =>
  withAllNamed(words, payers)
    .replace(PAID_BEFORE_IT, (_, all: string, exception: string, paid: string) => {
      const whole = /^everything$/i.test(all) ? 'all' : all;
      return `${whole} ${paid.trim().replace(/^(?:was|were|is|are)\s+/i, '')} ${exception}`;
    })
    .replace(PAID_BEHIND_IT, '$1, ')
    .replace(EVERYTHING_WAS, 'all ');
