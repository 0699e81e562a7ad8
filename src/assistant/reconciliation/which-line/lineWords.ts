import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayOfLine } from '@/assistant/reconciliation/line-fixes/lineDetails';
import { LEAVES_OUT } from '@/assistant/reconciliation/line-fixes/readLineFix';
import { reviewableInOrder } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft, BankReconFinding, BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import { DOES_NOT_KNOW } from '@/assistant/uploads/line-orders/sortedLines';
import {
  isRoughly,
  LEAST_AMOUNT,
  linesNamedIn,
  orderForSome,
  type SpokenLine,
} from '@/assistant/uploads/which-line/spokenLine';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import { plateNamedIn } from '@/records/trucks/plates';

/** They only point at the line: "na hiyo ya …", "ile cash ya …", "the … one". */
const POINTS = new RegExp(
  wrapped`
    ^(?:
      (?:
        na|na[yzwl]o|and|hapana|no|hiyo|hizo|hii|hizi|ile|zile|ya|wa|za|the|one|ones|that|from|cash|pesa|hela|malipo|
        payments?|kuhusu|about|regarding|muamala|miamala|deposits?|transfers?|lines?|mistari|two|both|mbili|pia
      )[\s,]+
    )*
  `,
  'i',
);
/** What may be said of a line that is named by its words: else they belong to another request. */
const SAYS = new RegExp(
  `^(?:${[
    String.raw`(?:ni|is|are|was|were|ilikuwa|zilikuwa|sio|siyo|si|not)\s+\S`,
    // "Hana invoice, ni mauzo ya chuma"
    String.raw`ha(?:i|zi|wa)?na\s.*\b(?:ni|bali|ilikuwa)\s`,
    // "Bank wamekosea" tells why something is said of another line.
    String.raw`(?:u|tu|wa|a|ni)(?:li|me)(?!nganish|kose)\w{3,}(?:(?<=wa)\b|\s+\S)`,
    // "Ile 1,200 Elisha alichukua cash ya border"
    String.raw`[a-z]{3,}\s+(?:a(?:li|me)|ka)(?:chuku|nunu|uz[aiw]|tumi|tengenez|badili)\w*\s+\S`,
    // "Ilienda Tunduma", "imeshawekwa"
    String.raw`(?:i|zi|ya|li)(?:li|me)(?!nganish)\w{3,}|ha(?:i|zi|ya)kuwa|(?:is|was|are|were)n'?t|(?:came|went|had|got|paid|belongs?|should|must)\b`,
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
  wrapped`
    ${LEAVES_OUT.source}(?:\s+(?:kwanza|tu|pia|hiyo|for now|out|too|as well))*
    (?:[\s,]+(?:(?:\p{L}+\s+)?(?:ni|tu|wa|a)(?:ta|na)\w+|hadi|mpaka|until|till)\b.*|[\s,]+i(?:'ll| will)\s.*)?\W*$
  `,
  'iu',
);
/** "Simjui huyo": until somebody does, it isn't booked. */
const NOT_KNOWN = new RegExp(String.raw`^(?:bado\s+)?${DOES_NOT_KNOW}`, 'i');
const LEAVES = new RegExp(
  String.raw`^${LEAVES_OUT.source}\s+(?=(?:hiyo|hizo|ile|zile|hii|hizi|ya|za|the|that|those)\s)`,
  'i',
);

/** Banks are short of room: "CSH WD", "CHQ". */
const SHORT: readonly (readonly [RegExp, string])[] = [
  [/\b(?:chq|cheque|hundi)\b/i, 'cheque hundi check cheki'],
  [/\b(?:csh|cash)\b/i, 'cash'],
  [/\b(?:agent|wakala)\b/i, 'agent wakala'],
  [/\b(?:station|stn|filling|energ(?:y|ies)|petrol\w*|pump)\b/i, 'station stations stesheni kituo vituo sheli pump'],
  [/\b(?:office|ofisi)\b/i, 'office ofisi'],
  [/\b(?:sal(?:ary|aries)?|payroll|m[is]shahara)\b/i, 'salary salaries payroll mshahara mishahara'],
  [/\b(?:airtime|vocha|maongezi|top-?up ya simu)\b/i, 'airtime vocha maongezi'],
  [/\b(?:wd|wdl|w\/d|withdrawal)\b/i, 'withdrawal'],
  [/\b(?:trf|tfr|transfer)\b/i, 'transfer'],
  [/\b(?:adv|advance)\b/i, 'advance'],
  [/\b(?:chg|chrg|charges?|fees?|ada|makato|tozo)\b/i, 'charge charges fee fees ada makato tozo'],
];

const inFull = (narration: string) =>
  [narration, ...SHORT.flatMap(([short, full]) => (short.test(narration) ? full : []))].join(' ');

/** "CHQ 000551" is "cheque 551". */
const CHEQUE = /\b(?:chq|cheque|check|cheki|hundi)\b\D{0,8}0*([1-9]\d{2,})\b/i;
/** "Cheki namba 000551" names no line 551. */
export const withChequeNamed = (words: string) => words.replace(CHEQUE, 'cheque $1');

/** The line as far as replies name it by its words. */
export const spoken = ({ number: line, narration, title = '', debit, credit, date }: BankReconLine): SpokenLine => ({
  ...{ line, words: inFull(narration), amount: debit || credit, day: date },
  truck: plateNamedIn('', narration) || plateNamedIn('', title),
  number: CHEQUE.exec(narration)?.[1],
});

const TELLS_BEFORE = /\b(?:ni|ilikuwa|is|was)\b[^,;.]*$/i;

/** "Kibarua ni parking ya Hamisi" */
const IS_KIND_OF = /(?:^|[,;.]\s+|\s(?:na|and)\s+)([^,;.]*?)\s+(?:ni|ilikuwa|zilikuwa|is|was|were)\s+([^,;.]*)$/iu;

/** Does a kind of cost stand behind what it is said of, "the cash out was …"? */
export function tellsWhat(before: string): boolean {
  const [, subject = ''] =
    /([^,;.]*?)\s+(?:ni|ilikuwa|zilikuwa|is|was|were)\s+(?:(?:ya|za|an?|the|for)\s+)*$/iu.exec(before) ?? [];
  return /\p{L}{3}/u.test(subject) && !onlyPoints(subject) && costKindIn(subject) === null;
}

/** Does a name stand behind what something else was for? Then it is no name of a line: whoever had it is told of another one. */
export function tellsWhose(before: string): boolean {
  const [, subject = '', value = ''] = IS_KIND_OF.exec(before) ?? [];
  return (
    /\p{L}{3}/u.test(subject) && !onlyPoints(subject) && costKindIn(subject) === null && costKindIn(value) !== null
  );
}

/** The lines that a text names: "ya John ni posho ya T 103 DQC" tells John's truck, and means no other line of it. */
export const linesMeantIn = (words: string, lines: readonly SpokenLine[]) =>
  linesNamedIn(words, lines).filter(({ name }) => {
    const before = words.slice(0, Math.max(0, words.indexOf(name)));
    return !tellsWhose(before) && (plateNamedIn('', name) === '' || !TELLS_BEFORE.test(before));
  });

/** Does a text tell the amount of one of these lines? */
export function tellsAmountOf(words: string, lines: readonly SpokenLine[], account: AccountCurrency): boolean {
  return readNamedAmounts(words).some(({ value, currency, from, to }) => {
    const isMoney = (value ?? 0) >= LEAST_AMOUNT || (currency ?? account) === 'USD';
    const isSame = ({ amount }: SpokenLine) => amount === value || isRoughly(words.slice(from, to), amount);
    return isMoney && (currency ?? account) === account && lines.some(isSame);
  });
}

/** "Ni malipo ya Kopa": what is told of whatever stands before it. */
export const tellsWhatIs = (order: string) => SAYS.test(order);

/** Is nothing said but which line is meant? */
export function onlyPoints(words: string): boolean {
  return `${words} `.replace(POINTS, '').trim() === '';
}

/** "Ni ya", "is for the": it points at nothing. */
const SAYS_NOTHING =
  /^(?:(?:ni|nd[io]o?|is|are|was|were|ilikuwa|zilikuwa|ya|za|wa|of|for|the|hii|hizi|hiyo|hizo|this|these)(?:\W+|$))+$/iu;
/** "Imeanza kutoka", "amefurahi", "nimeongea na meneja": what people did changes a line only where they moved or booked money. */
const TELLS_VERB =
  /^(?:u|tu|wa|a|ni|i|zi|ya|li|ime)(?:li|me)(?!kuwa\s+(?!\p{L}+na\p{L}{4}))(?!sha|kwisha|\p{L}{0,3}(?:lip|to[ak]|ing|rud|rej|nunu|uz[aiw]|chuku|tum|pele|end|hami|wek|top|let|pok|pew|pat|fut|kat|zuil|teng|badil|post|rekod|andik|fany|ongez|pung|zid|kose|fail|kata|gaw|kop|azim|bak|zam|lal|ghair|sitish|ibi|pote|haribi|chang|saidi|zawadi|lim))\p{L}{3,}/iu;
/** "Nimeongea na Chacha kuhusu matairi" */
const TALKS = /^\p{L}{1,2}(?:li|me)(?:m|wa|ni)?(?:onge|uliz|sem|ambi|wasili|angali|sahau|pigi)\p{L}*/iu;
/** "Emmanuel aliandika vibaya" */
const WAS_WRONG = /^(?:a|wa)(?:li|me)(?:andika|kosea|changanya)(?:\s+\p{L}+){0,2}\W*$/iu;
/** "Alilipia vitu vya [ofisi]": the word of the line is none of its name, but belongs to what somebody did. */
const IS_CUT = /^(?:a|wa|tu|ni)(?:li|me)\p{L}+\s+(?!malipo|pesa|hela|cash)\p{L}+\s+(?:[ywzl]a|vya|cha)\W*$/iu;
const isTale = (said: string) =>
  (WAS_WRONG.test(said) && costKindIn(said) === null) || IS_CUT.test(said) || isStory(said);
const isStory = (said: string) =>
  TELLS_VERB.test(said) &&
  !/\d/.test(said) &&
  (TALKS.test(said) || costKindIn(said) === null) &&
  !LEAVES_OUT.test(said) &&
  !/[,;.]\s/.test(said);

/** What is said of a line behind the words that name it. */
export function orderIn(words: string, mayBeAnywhere = true): (rest: string) => string | null {
  const verb = LEAVES.exec(words)?.[0] ?? '';
  return (rest) => {
    const about = `${rest} ${verb}`.replace(POINTS, '').trim();
    if (SAYS_NOTHING.test(about) || isTale(about)) return null;
    if (TELLS_ANEW.test(about) && readNamedAmounts(about).length > 0) return null;
    // "2m ni ya QT-0315 na 1.9m ni ya QT-0255", "put all on HC-0375"
    if (SAYS.test(about) || dayOfLine(about) || (invoiceNumbersIn(about).length > 0 && !beginsWithCommand(words)))
      return about;
    const isLeft = (mayBeAnywhere && LEFT_AT_END.test(about)) || NOT_KNOWN.test(about);
    return isLeft && readNamedAmounts(about).length === 0 ? 'iache' : null;
  };
}

/** "Usiweke ile ya mlima" */
export const withoutVerb = (words: string) => words.replace(LEAVES, '');

/** Whoever wants a line left out asks nothing, whatever else is wondered about it: "iache kwanza, namuuliza nani kalipa". */
export function asksAboutLines(words: string): boolean {
  const isLeft = words.split(/[,;]\s+/).some((clause) => LEFT_AT_END.test(clause));
  return hasQuestionWord(words) && (words.includes('?') || !isLeft);
}

export type Lines = readonly SpokenLine[];

/** "All except the supplier": what a line is stands in none of its words. */
function kindWords({ status, near, supplier, invoices, transfer }: BankReconFinding): string {
  if (status === 'bank_charge') return 'bank benki charge charges fee fees ada makato tozo';
  if (near === 'supplier' || supplier) return 'supplier suppliers topup';
  if (invoices) return 'invoice invoices customer customers mteja wateja';
  return transfer ? 'uhamisho transfer transfers' : '';
}

/** The lines that wait, by their numbers. */
export function openLines(draft: BankReconDraft): Lines {
  return reviewableInOrder(draft.findings).flatMap((finding) => {
    if (!finding.bankLine) return [];
    const own = spoken(finding.bankLine);
    const side = finding.bankLine.credit > 0 ? 'zinazoingia zilizoingia incoming' : 'zinazotoka zilizotoka outgoing';
    return { ...own, words: `${own.words} ${kindWords(finding)} ${finding.about ?? ''} ${side}` };
  });
}

/** The fewest lines that an amount, a day or their place points to, where nothing else points elsewhere. */
export function linesPointedTo(words: string, lines: Lines): readonly number[] {
  const pointed = linesMeantIn(words, lines).filter(({ isPointed }) => isPointed);
  const [least] = pointed.map((each) => each.lines).toSorted((a, b) => a.length - b.length);
  const isSure = least && pointed.every((each) => least.every((line) => each.lines.includes(line)));
  return isSure ? least : [];
}

/** The lines of which a text tells the amount. */
export function linesByAmount(words: string, lines: Lines): readonly number[] {
  const said = readNamedAmounts(words).flatMap(({ value }) => value ?? []);
  return lines.flatMap(({ line, amount }) => (amount >= LEAST_AMOUNT && said.includes(amount) ? line : []));
}

/** The lines that a text may mean alike, with what it says of the one that it means. */
export const unclearLine = (words: string, lines: Lines) => orderForSome(withoutVerb(words), lines, orderIn(words));
