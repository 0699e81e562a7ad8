import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';

import { beginsWithCommand } from '../language/commandWords';
import { hasQuestionWord } from '../language/questionTests';
import { readNamedAmounts } from '../reading/namedAmounts';
import type { SpokenLine } from '../uploads/spokenLine';
import { LEAVES_OUT } from './lineFixes';
import type { BankReconLine } from './reconciliationTypes';
import { dayOfLine } from './saidBeside';

/** They only point at the line: "na hiyo ya …", "ile cash ya …", "the … one". */
const POINTS =
  /^(?:(?:na|and|hapana|no|hiyo|hizo|hii|hizi|ile|zile|ya|wa|za|the|one|ones|that|from|cash|pesa|hela|malipo|payments?|muamala|miamala|deposits?|transfers?|lines?|mistari|two|both|mbili|pia)[\s,]+)*/i;
/** What may be said of a line that is named by its words: else they belong to another request. */
const SAYS = new RegExp(
  `^(?:${[
    String.raw`(?:ni|is|are|was|were|ilikuwa|zilikuwa|sio|siyo|si|not)\s+\S`,
    // "Hana invoice, ni mauzo ya chuma"
    String.raw`ha(?:i|zi|wa)?na\s.*\b(?:ni|bali|ilikuwa)\s`,
    // "Ilienda Tunduma", "imeshawekwa", "walirudishiwa"
    String.raw`(?:i|zi|ya|li|u|tu|wa|a|ni)(?:li|me)(?!nganish)\w{3,}|ha(?:i|zi|ya)kuwa|(?:is|was|are|were)n'?t|(?:came|went|had|got|paid|belongs?|should|must)\b`,
    String.raw`(?:ha[iy]\w*ja(?:rekodiwa|wekwa|post\w*)|iweke)\b`,
    String.raw`(?:(?:weka\s+)?(?:tarehe|date|maelezo|notes?)|(?:ya|i|u)?andik\w+|already)\b`,
    String.raw`(?:[iy]|zi|ya)(?:po|ko|mo)\s+(?:tayari|kwenye|already)\b`,
    String.raw`${LEAVES_OUT.source}(?:\s+(?:kwanza|tu|for now|out))?(?:,|\W*$)`,
  ].join('|')})`,
  'i',
);
/** "Twiga wamelipa 2m leo" tells of other money than the line. */
const TELLS_ANEW = /^(?:wa|tu|a|ni)(?:li|me)(?:lip|tum|let|wek|chuku|top)\w*/i;
/** "Sijui ni ya nini, iache kwanza", "haina jina, iache nitaenda bank" */
const LEFT_AT_END = new RegExp(
  String.raw`${LEAVES_OUT.source}(?:\s+(?:kwanza|tu|pia|hiyo|for now|out|too|as well))*(?:[\s,]+(?:(?:ni|tu)ta\w+|hadi|mpaka|until|till)\b.*|[\s,]+i(?:'ll| will)\s.*)?\W*$`,
  'i',
);
const LEAVES = new RegExp(
  String.raw`^${LEAVES_OUT.source}\s+(?=(?:hiyo|hizo|ile|zile|hii|hizi|ya|za|the|that|those)\s)`,
  'i',
);

/** Banks are short of room: "CSH WD", "CHQ". */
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

/** The line as far as replies name it by its words. */
export const spoken = ({ narration, debit, credit, date }: BankReconLine, line: number): SpokenLine => ({
  ...{ line, words: inFull(narration), amount: debit || credit, truck: '', day: date },
});

/** Is nothing said but which line is meant? */
export function onlyPoints(words: string): boolean {
  return `${words} `.replace(POINTS, '').trim() === '';
}

/** What is said of a line behind the words that name it. */
export function orderIn(words: string, mayBeAnywhere = true): (rest: string) => string | null {
  const verb = LEAVES.exec(words)?.[0] ?? '';
  return (rest) => {
    const about = `${rest} ${verb}`.replace(POINTS, '').trim();
    if (TELLS_ANEW.test(about) && readNamedAmounts(about).length > 0) return null;
    // "2m ni ya QT-0315 na 1.9m ni ya QT-0255", "put all on HC-0375"
    if (SAYS.test(about) || dayOfLine(about) || (invoiceNumbersIn(about).length > 0 && !beginsWithCommand(words)))
      return about;
    return mayBeAnywhere && LEFT_AT_END.test(about) && readNamedAmounts(about).length === 0 ? 'iache' : null;
  };
}

/** "Usiweke ile ya mlima" */
export const withoutVerb = (words: string) => words.replace(LEAVES, '');

/** Whoever wants a line left out asks nothing, whatever else is wondered about it. */
export function asksAboutLines(words: string): boolean {
  return hasQuestionWord(words) && (words.includes('?') || !LEFT_AT_END.test(words));
}
