import { orderIn } from '@/assistant/imports/line-orders/orderInWords';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { withLineNumbers } from '@/assistant/uploads/which-line/lineOrdinals';
import { namesItsTwin } from '@/assistant/uploads/which-line/sameLine';
import { wrapped } from '@/core/text/wrapped';

const NUMBERED = /\b(?:mi?stari|lines?|rows?)\s*#?\d{1,3}(?:\s*(?:,|&|\bna\b|\band\b)\s*\d{1,3})*(?![\d.,]*\d)/i;
/** "Dereva alilipa mwenyewe", "bado haina invoice", "the driver paid himself" */
const TELLS = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:a|i|zi|u|wa|tu|ni|ya|li|ki|vi)(?:li|me|na|ta)\p{L}{2,}|
      ha(?:i|zi|wa|tu|u|ya|li|ki|ku|vi)?(?:na|ja|ku|ta|po|mo)\p{L}*|si|sio|siyo|not|is|are|was|were|has|have|had|
      did|paid|sent|took|gave|\p{L}{3,}ed
    )(?!\p{L})
  `,
  'iu',
);
const BREAKS = /([,;.]\s+(?!\d)|\s+(?=(?:kwa sababu|kwani|maana|because)\s))/i;
/** They speak of the whole list: "zingine weka", "zimelipwa petty cash Dar", "tumekubaliana". */
const OF_LIST = new RegExp(
  wrapped`
    \b(?:zote|yote|(?:zi|nyi|me)ngine|zilizobaki|all|others?|rest|pia|also|too|usi\p{L}+|\p{L}*kubali\p{L}*|agreed)\b|
    \b(?:zi|tu|wa|ni)(?:li|me)\p{L}+\s.*\b(?:cash|petty|float|salio|balance|akaunti|account|bank|benki)\b
  `,
  'iu',
);
/** Behind a new figure, these may change the line once more. */
const MAY_CHANGE =
  /^(?:ni|iwe|ilikuwa|zilikuwa|is|was|it)\b|lip[awi]|\b(?:paid|cash|petty|akaunti|account|supplier)\b/i;

/** Has a clause said all of the lines that it numbers? */
function isSaid(clause: string): 'left out' | 'changed' | null {
  const numbered = withLineNumbers(clause);
  const order = NUMBERED.test(numbered) ? orderIn(numbered.replace(NUMBERED, ' ').trim()) : null;
  if (order === 'ruka') return 'left out';
  return order && /\d/.test(order) ? 'changed' : null;
}

/**
 * "Toa mstari 6, dereva alilipa mwenyewe": what is told behind it is about that line alone, though the words for it may stand
 * in another one.
 */
export function withoutReasonOfLine(words: string): string {
  let said: ReturnType<typeof isSaid> = null;
  const parts = words.split(BREAKS);
  return parts
    .flatMap((clause, at) => {
      if (at % 2 === 1) return [];
      const isReason =
        said !== null &&
        TELLS.test(clause) &&
        (!/\d/.test(clause) || (said === 'left out' && namesItsTwin(clause))) &&
        !OF_LIST.test(clause) &&
        !(said === 'changed' && MAY_CHANGE.test(clause)) &&
        !beginsWithCommand(clause) &&
        !hasQuestionWord(clause);
      if (isReason) return [];
      said = isSaid(clause);
      return [parts[at - 1] ?? '', clause];
    })
    .join('');
}
