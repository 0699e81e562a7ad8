import { beginsWithCommand } from '@/assistant/language/commandWords';
import { dayPlacesIn, MONTHS, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { whySettled } from '@/assistant/reconciliation/line-fixes/lineFixes';
import { LEAVES_OUT } from '@/assistant/reconciliation/line-fixes/readLineFix';
import { tellOfSame } from '@/assistant/reconciliation/matching/tellingWords';
import { findingAt, lineText } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { isOfFile, withoutItsDays } from '@/assistant/reconciliation/whole-statement/saidOfStatement';
import { tellsOwnPayment } from '@/assistant/statements/meantForOthers';
import { mayChangeLine } from '@/assistant/uploads/line-orders/unheard';
import { costKindIn } from '@/records/expenses/costKind';
import { isRemark, startsAnew } from './lineSaid';
import {
  type Lines,
  linesByAmount,
  linesMeantIn,
  linesPointedTo,
  openLines,
  orderIn,
  spoken,
  unclearLine,
  withoutVerb,
} from './lineWords';

const MOST_CHIPS = 4;
const MONTH = new RegExp(`^(?:${MONTHS})$`, 'u');

const NOT_UNDERSTOOD = 'Sijaelewa unachosema kuhusu:';
const NOTHING_CHANGED =
  'Sijabadilisha kitu. Ni nini? Mfano "mstari 2 ni mafuta ya generator", "mstari 2 ilikuwa tarehe 14", au "mstari 2 puuza".';
/** "Twiga wamelipa 2m leo" tells of other money than the line. */
const TELLS_PAYMENT = /\b(?:wa|tu|a|ni)(?:me)(?:lip|tum|let|wek|chuku|top)\w*/i;

export interface Told {
  readonly message: string;
  /** Of which something was said. */
  readonly lines?: readonly number[];
  readonly suggestions: readonly string[];
}

function textsOf(lines: readonly number[], draft: BankReconDraft): readonly string[] {
  return lines.flatMap((line) => {
    const finding = findingAt(draft, line);
    return finding ? lineText(finding) : [];
  });
}

/** "Hela aliyoleta Mushi …", before what is told of it */
const TOLD_OF = /^(.+?)\s(?:ni|is|was|ilikuwa|\p{L}{1,2}(?:na|li)lip\p{L}+|paid|pays)\s/iu;

/** The lines that have a word of their own in what a text tells something of. */
function linesToldOf(words: string, { findings }: BankReconDraft): readonly number[] {
  const [, subject = ''] = TOLD_OF.exec(words) ?? [];
  return findings.flatMap(({ bankLine }) =>
    bankLine && !beginsWithCommand(words) && tellOfSame(subject, bankLine.narration) ? bankLine.number : [],
  );
}

export function askWhatWasSaid(lines: readonly number[], draft: BankReconDraft): Told {
  return {
    message: [NOT_UNDERSTOOD, ...textsOf(lines, draft), NOTHING_CHANGED].join('\n'),
    lines,
    suggestions: [...lines.slice(0, MOST_CHIPS).map((line) => `mstari ${line} puuza`), 'Onyesha mistari'],
  };
}

/** "Leo nimechoka sana": the day that all lines have names none of them. */
const withoutOwnDay = (words: string, { uploadedLines }: BankReconDraft) =>
  dayPlacesIn(words)
    .filter(({ day }) => uploadedLines.every(({ date }) => date === day))
    .reduceRight((left, { from, to }) => left.slice(0, from) + left.slice(to), words);

/** Something is said of lines that wait, and nobody knows what: they stay as they are, and their user hears of it. */
function notUnderstood(words: string, lines: Lines, draft: BankReconDraft): Told | null {
  if (startsAnew(words) || TELLS_PAYMENT.test(words) || isRemark(words)) return null;
  const [only, another] = linesPointedTo(words, lines);
  const ofAmount = only && !another ? [only] : [...new Set(linesByAmount(words, lines))];
  const meant = ofAmount.length > 0 ? ofAmount : linesToldOf(words, draft);
  return meant.length > 0 ? askWhatWasSaid(meant, draft) : null;
}

/** "Imekuja barua ya benki, sijui tufanyeje": a story says of no line what it is, whatever word it shares with some. */
const SAYS_WHAT =
  /(?<!\p{L})(?:ni|si|sio|siyo|iwe|ziwe|ilikuwa|zilikuwa|is|are|was|were|not|as|kama|for|kwa|\p{L}*wek\p{L}+|\p{L}+(?:lip|end|ingi|tok|rud)\p{L}+|went|paid|put|book|came)(?!\p{L})/iu;
const tellsOfLine = (words: string) => mayChangeLine(words) || SAYS_WHAT.test(words);

const SHOWS = /^\W*(?:hii|hizi|hiyo|this|these|it)(?:['’]s|\s+(?:ni|ndi[yz]?o|is|are))\s/i;
/** "Operations tarehe 28 na 29", "the week of 7 December": days tell which file it is, and nothing of the lines that have them. */
export const tellsOnlyDays = (words: string, draft: BankReconDraft) => {
  const beside = withoutItsDays(words, draft);
  const rest = beside.replace(SHOWS, '');
  const tells = /\d/.test(rest) || costKindIn(rest) !== null || LEAVES_OUT.test(rest) || tellsOfLine(rest);
  return beside !== words && !tells;
};

/** "Leo ni mshahara" tells what the money of that day was, and "leo imerudi" doesn't. */
const DAY_IS = /(?<!\p{L})(?:leo|jana|juzi|today|yesterday|\d)\s+(?:ni|ilikuwa|zilikuwa|is|was|are|were)\s/iu;
/** "Tulizama kidogo jana, leo imerudi": when something happened names no line where nothing else does. */
const tellsOnlyWhen = (words: string, lines: Lines) =>
  isRemark(words) && !DAY_IS.test(words) && linesMeantIn(withoutDays(words), lines).length === 0;

/** They join, or point at the file as it is. */
const BESIDE_NAMES =
  /^(?:ni|nd[io]*o|h(?:ii|iyo|izi|izo|uu)|(?:z?i|ya|wa)le|[ywzl]a|(?:z|y|w)etu|mwezi|mwaka|zote|yote|tu|the|this|that|these|those|is|are|was|were|of|for|our|all|just|only|month|year)$/u;
/** "Hii ni ya mishahara ya december", "SAL DEC 26 ndo mishahara": it has no word that the lines don't have. */
function saysWhatTheyHave(said: string, lines: Lines): boolean {
  const theirs = new Set(lines.flatMap(({ words }) => words.toLowerCase().match(/[\p{L}\d]+/gu) ?? []));
  const words = said.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];
  const isMonth = (word: string) => MONTH.test(word) && theirs.has(word.slice(0, 3));
  return words.every((word) => BESIDE_NAMES.test(word) || theirs.has(word) || isMonth(word));
}

/** What is said of several lines alike is asked about; of one that the books have, there is nothing to do. */
export function askWhichLine(said: string, draft: BankReconDraft): Told | null {
  const words = withoutOwnDay(said, draft);
  if (isOfFile(words, draft)) return null;
  const lines = openLines(draft);
  if (tellsOnlyDays(words, draft) || tellsOnlyWhen(words, lines) || saysWhatTheyHave(words, lines)) return null;
  const told = linesToldOf(words, draft);
  const unclear =
    tellsOfLine(words) && unclearLine(words, told.length > 0 ? lines.filter(({ line }) => told.includes(line)) : lines);
  if (unclear) {
    return {
      message: ['Ni mstari upi?', ...textsOf(unclear.lines, draft)].join('\n'),
      lines: unclear.lines,
      suggestions: unclear.lines.slice(0, MOST_CHIPS).map((line) => `mstari ${line} ${unclear.order}`),
    };
  }
  const unknown = notUnderstood(words, lines, draft);
  if (unknown) return unknown;
  const open = new Set(lines.map(({ line }) => line));
  // "Nimetoa cash 90,000 …" is money of its own, whatever words a line shares with it.
  if (tellsOwnPayment(words)) return null;
  const settled = draft.uploadedLines.map(spoken).filter(({ line }) => !open.has(line));
  const [named] = linesMeantIn(withoutVerb(words), settled).filter(
    ({ rest, lines: some }) => some.length <= MOST_CHIPS && orderIn(words, false)(rest),
  );
  const byAmount = LEAVES_OUT.test(words) && !startsAnew(words) ? linesByAmount(words, settled) : [];
  const meant = named?.lines ?? byAmount;
  if (meant.length === 0) return null;
  const texts = meant.map((line) => whySettled(draft, line));
  return { message: texts.join('\n'), suggestions: ['Onyesha mistari'] };
}
