import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';

import { beginsWithCommand } from '../language/commandWords';
import { isQuestionMessage } from '../language/questionChecks';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import type { SpokenLine } from '../uploads/spokenLine';
import { EXCLUSION_WORDS } from './lineFixes';
import { readExplainedDate } from './lineReplyDetails';
import type { BankReconLine } from './reconciliationTypes';

/** Words that only point at a line, as in "na hiyo ya …" (and that … one). */
const POINTS =
  /^(?:(?:na|and|hapana|no|hiyo|hizo|hii|hizi|ile|zile|ya|wa|za|the|one|ones|that|from|cash|pesa|hela|malipo|payments?|muamala|miamala|deposits?|transfers?|lines?|mistari|two|both|mbili|pia)[\s,]+)*/i;
/** What can be said about a line after the words that name it. Anything else belongs to another request. */
const SAYS = new RegExp(
  `^(?:${[
    String.raw`(?:ni|is|are|was|were|ilikuwa|zilikuwa|sio|siyo|si|not)\s+\S`,
    // Matches "hana invoice, ni mauzo ya chuma" (he has no invoice, it's a sale of steel).
    String.raw`ha(?:i|zi|wa)?na\s.*\b(?:ni|bali|ilikuwa)\s`,
    // Matches "ilienda Tunduma" (it went to Tunduma) and "imeshawekwa" (it's already entered).
    String.raw`(?:i|zi|ya|li|u|tu|wa|a|ni)(?:li|me)(?!nganish)\w{3,}|ha(?:i|zi|ya)kuwa|(?:is|was|are|were)n'?t|(?:came|went|had|got|paid|belongs?|should|must)\b`,
    String.raw`(?:ha[iy]\w*ja(?:rekodiwa|wekwa|post\w*)|iweke)\b`,
    String.raw`(?:(?:weka\s+)?(?:tarehe|date|maelezo|notes?)|(?:ya|i|u)?andik\w+|already)\b`,
    String.raw`(?:[iy]|zi|ya)(?:po|ko|mo)\s+(?:tayari|kwenye|already)\b`,
    String.raw`${EXCLUSION_WORDS.source}(?:\s+(?:kwanza|tu|for now|out))?(?:,|\W*$)`,
  ].join('|')})`,
  'i',
);
/** "Twiga wamelipa 2m leo" (Twiga have paid 2 million today) reports a new payment, not a line. */
const TELLS_ANEW = /^(?:wa|tu|a|ni)(?:li|me)(?:lip|tum|let|wek|chuku|top)\w*/i;
/** Leaves a line out at the end of a sentence: "sijui ni ya nini, iache" (I don't know what it's for, leave it). */
const LEFT_AT_END = new RegExp(
  String.raw`${EXCLUSION_WORDS.source}(?:\s+(?:kwanza|tu|pia|hiyo|for now|out|too|as well))*(?:[\s,]+(?:(?:ni|tu)ta\w+|hadi|mpaka|until|till)\b.*|[\s,]+i(?:'ll| will)\s.*)?\W*$`,
  'i',
);
const LEAVES = new RegExp(
  String.raw`^${EXCLUSION_WORDS.source}\s+(?=(?:hiyo|hizo|ile|zile|hii|hizi|ya|za|the|that|those)\s)`,
  'i',
);

/** Abbreviations of banks, such as "CSH WD" for a cash withdrawal. */
const SHORT: readonly (readonly [RegExp, string])[] = [
  [/\b(?:chq|cheque)\b/i, 'cheque hundi check'],
  [/\b(?:csh|cash)\b/i, 'cash'],
  [/\b(?:office|ofisi)\b/i, 'office ofisi'],
  [/\b(?:wd|wdl|w\/d|withdrawal)\b/i, 'withdrawal'],
  [/\b(?:trf|tfr|transfer)\b/i, 'transfer'],
  [/\b(?:chg|chrg|charge)\b/i, 'charge charges'],
  [/\b(?:fees?|ada|makato|tozo)\b/i, 'fee fees ada makato tozo'],
];

const inFull = (narration: string) =>
  [narration, ...SHORT.flatMap(([short, full]) => (short.test(narration) ? full : []))].join(' ');

/** Prepares a line, so that a reply can name it by its words. */
export const buildSpokenLine = ({ narration, debit, credit, date }: BankReconLine, line: number): SpokenLine => ({
  ...{ line, words: inFull(narration), amount: debit || credit, truck: '', day: date },
});

export function hasOnlyPointingWords(words: string): boolean {
  return `${words} `.replace(POINTS, '').trim() === '';
}

/** Returns a function that reads what is said about a line, from the message without the line's name. */
export function createLineCommandReader(words: string, mayBeAnywhere = true): (rest: string) => string | null {
  const verb = LEAVES.exec(words)?.[0] ?? '';
  return (rest) => {
    const about = `${rest} ${verb}`.replace(POINTS, '').trim();
    if (TELLS_ANEW.test(about) && readMentionedAmounts(about).length > 0) return null;
    // An invoice number is enough, as in "put all on HC-0375" or "2m ni ya QT-0315" (2 million is for QT-0315).
    if (
      SAYS.test(about) ||
      readExplainedDate(about) ||
      (findInvoiceNumbers(about).length > 0 && !beginsWithCommand(words))
    )
      return about;
    return mayBeAnywhere && LEFT_AT_END.test(about) && readMentionedAmounts(about).length === 0 ? 'iache' : null;
  };
}

/** Turns "usiweke ile ya mlima" (don't post the Mlima one) into "ile ya mlima". */
export const removeExclusionVerb = (words: string) => words.replace(LEAVES, '');

/** "I don't know what it's for, leave it" isn't a question. */
export function isLineQuestion(words: string): boolean {
  return isQuestionMessage(words) && (words.includes('?') || !LEFT_AT_END.test(words));
}
