import { beginsWithRequest } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readRecordNames } from '@/assistant/money/order-frame/recordNames';
import { amountsInDigits, readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { afterNo } from '@/assistant/reading/yes-no/replyWords';
import { isTruckCost, truckCostIn } from '@/assistant/reconciliation/booked-as/namedPayments';
import { lineFixIn, ordersAll } from '@/assistant/reconciliation/reconciliationCommands';
import { findingAt } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft, BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import {
  areSum,
  chequeOf,
  hasFact,
  isMoney,
  linesByWords,
  withoutOwnFees,
} from '@/assistant/reconciliation/which-line/lineFacts';
import { withLineSaid } from '@/assistant/reconciliation/which-line/lineSaid';
import { onlyPoints, tellsWhat } from '@/assistant/reconciliation/which-line/lineWords';
import { toldByRecords } from '@/assistant/reconciliation/which-line/toldByRecords';
import { tellsOnlyDays } from '@/assistant/reconciliation/which-line/whichLine';
import type { Turn } from '@/assistant/turn/turn';
import { PUTS_IN } from '@/assistant/uploads/line-orders/bookingOrders';
import { choosesLines, puts } from '@/assistant/uploads/line-orders/sortedLines';
import { mayChangeLine } from '@/assistant/uploads/line-orders/unheard';
import type { Fact, Told } from '@/assistant/uploads/told/fact';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { restMatters } from '@/assistant/uploads/told/restMatters';
import { wrapped } from '@/core/text/wrapped';
import { kindsTold } from './kindsTold';

type Lines = readonly BankReconLine[];

/** What a message tells of lines that it names by what they have already. */
export interface ToldByFacts {
  /** With the numbers of their lines. */
  readonly commands: readonly string[];
  /** Lines that are booked, or not, just as it was said. */
  readonly asTheyAre: readonly number[];
  /** Another amount was told than the bank's. */
  readonly isOfBank: boolean;
  /** Of these, something was said that nobody understands. */
  readonly unheard: readonly number[];
}

const CLAUSE_ENDS = /(?:[,;]|(?<=\p{L}{2}|\d)[.!])\s+|\s+(?=(?:kwa hiyo|hivyo|lakini|halafu|so|but|then)\s)/giu;

/** "Iache kama ilivyo", "ibaki hivyo hivyo", "leave it as it is", "usiiguse, iko sawa" */
const STAYS = new RegExp(
  wrapped`
    (?<!\p{L})usi(?:i|zi)?badili\p{L}+|(?<!\p{L})(?:usi(?:i|zi)?guse|don['’]?t (?:touch|change) (?:it|them|that))(?=.*(?<!\p{L})(?:sawa|sahihi|fine|right|correct|ok)(?!\p{L}))|
    (?<!\p{L})(?:acha|\p{L}{0,2}(?:ache|achwe|baki|bakie|kae)|leave|keep|let|stays?|remains?)(?!\p{L})[^;.]*(?<!\p{L})
    (?:(?:i|zi|ya)livyo\p{L}*|hivyo(?: hivyo)?|hivi hivi|vile vile|as (?:it|they|that) (?:is|are|was|were|stands?)|as is)(?!\p{L})
  `,
  'iu',
);
/** "Usiandike …" also denies what stands behind it: of a statement's lines, it leaves them out. */
const LEAVES_OUT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      acha|achana na\p{L}*|(?:i|zi|ya|u)(?:ache|achwe)(?!\s+(?:wazi|deni|kama|open))|usi(?:wek|ingiz|post|rekod|andik|chapish|hesab|jumuish|gus)\p{L}*|
      (?:don['’]?t|do not|never) (?:post|book|enter|record|include|add|put|save|count|touch)|nothing (?:for|from|of|to)
    )(?!\p{L})
  `,
  'iu',
);
/** "Usiweke chochote cha Mkuki", "hizo mbili usiziweke": all that are named. */
const OF_SEVERAL = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      zote|zozote|yote|yoyote|chochote|kitu|mbili|tatu|hizo|hizi|zile|za|any(?:thing)?|both|either|all|those|these|them|
      nothing|(?:u|tu|m)?(?:si)?zi(?:si)?(?:wek|post|ingiz|andik|rekod|hesab|ach|ond|ruk|fut)\p{L}*
    )(?!\p{L})
  `,
  'iu',
);
const LIMITS = /(?<!\p{L})(?:isipokuwa|kasoro|except|excluding|bila|without|ikiwa|if|unless)(?!\p{L})/iu;

/** "Ya 28", where no line has that number, and some have that day */
const BARE_DAY =
  /(?<=(?<!\p{L})(?:ya|za|wa|siyo|sio|si|of|from|the|not)\s+)(\d{1,2})(?:st|nd|rd|th)?(?![\p{L}\d]|[.,/-]\d|\s*(?:x|lita|l|m|k)\b)/giu;

export const withDaysNamed = (words: string, { uploadedLines }: BankReconDraft) =>
  words.replace(BARE_DAY, (typed, day: string) => {
    const days = uploadedLines.flatMap(({ date }) => (Number(date.slice(8)) === Number(day) ? date : []));
    const [only, another] = new Set(days);
    // An old statement has it in its own month.
    return Number(day) > uploadedLines.length && only ? `tarehe ${another ? day : only}` : typed;
  });

interface Clause {
  readonly from: number;
  readonly to: number;
}

interface Named {
  readonly lines: Lines;
  /** A day, an amount or a number that it names is on no line: "cheki 799", "ya tar 3". Words alone name the lines. */
  readonly isOfNone: boolean;
}

type Group = Clause & Named;

const CHEQUE = /(?<!\p{L})(?:chq|cheque|check|cheki|hundi)(?!\p{L})\D{0,8}0*([1-9]\d{2,})(?!\d|[.,]\d)/iu;

function clausesOf(words: string): readonly Clause[] {
  const amounts = readNamedAmounts(words);
  const ends = [...words.matchAll(CLAUSE_ENDS)].filter(
    ({ index }) => !amounts.some(({ from, to }) => from < index && index < to),
  );
  return [null, ...ends].map((end, at) => ({
    from: end ? end.index + end[0].length : 0,
    to: ends[at]?.index ?? words.length,
  }));
}

/** What points at a line more surely stands first. What is told of it may have the same names. */
const STRENGTH: readonly Fact['is'][] = ['line', 'figure', 'truck', 'day', 'party', 'cost'];

/** "… Leave the cash out" is said of no line before it, whatever the bank calls that. */
const LEAVES_OWN =
  /^\W*(?:leave|skip|drop|remove|ignore|acha|ruka|ondoa|puuza)\s+(?:the|that|ile|hiyo|ya)\s+(?!one|line|ones|lines|out|mstari)\p{L}{3,}/iu;
const ORDERS = /^(?:leave|skip|drop|remove|ignore|acha|ruka|toa|ondoa|puuza|futa)$/i;

function factReader(words: string, facts: readonly Fact[], draft: BankReconDraft) {
  const { uploadedLines } = draft;
  const within = ({ from, to }: Clause) => facts.filter((fact) => fact.from >= from && fact.to <= to);
  const has = (fact: Fact) => (line: BankReconLine) => hasFact(fact, words, line, draft);

  const linesNamed = (clause: Clause): Named => {
    const { lines, isOfNone } = namedIn(clause);
    return { lines: withoutOwnFees(lines), isOfNone };
  };

  /** The lines that have all that a clause says of them. */
  function namedIn(clause: Clause): Named {
    const said = words.slice(clause.from, clause.to);
    const [, cheque] = CHEQUE.exec(said) ?? [];
    if (cheque) {
      const lines = uploadedLines.filter((line) => chequeOf(line) === cheque);
      return { lines, isOfNone: lines.length === 0 };
    }
    const naming = within(clause)
      .filter((fact) => STRENGTH.includes(fact.is) && (fact.is !== 'figure' || isMoney(fact, draft)))
      // "The cash out was parking" is said of no line that has been parking before.
      .filter((fact) => fact.is !== 'cost' || !tellsWhat(words.slice(clause.from, fact.from)))
      // What all have names none: the statement's own account, or its only day.
      .filter((fact) => uploadedLines.length === 1 || !uploadedLines.every(has(fact)))
      .toSorted((one, other) => STRENGTH.indexOf(one.is) - STRENGTH.indexOf(other.is));
    const lines = naming.reduce<Lines>((left, fact) => {
      const fitting = (left.length > 0 ? left : uploadedLines).filter(has(fact));
      return fitting.length > 0 ? fitting : left;
    }, []);
    if (lines.length > 0) return { lines, isOfNone: false };
    const byWords = linesByWords(said, uploadedLines, draft);
    const isOfNone = naming.some((fact) => fact.is !== 'cost' && !areSum(fact, byWords));
    return { lines: byWords, isOfNone };
  }

  /** "…, ya Mkuki ni sawa" goes on to another line, and "…, tumeitoa petty cash" tells more of the same. */
  function beginsAnew({ from, to }: Clause): boolean {
    const [first] = within({ from, to }).filter(({ is }) => STRENGTH.includes(is));
    if (first && onlyPoints(words.slice(from, first.from))) return true;
    const word = [...words.slice(from, to).matchAll(/[\p{L}\d]+/gu)].find(
      ({ 0: each }) => !onlyPoints(each) && !ORDERS.test(each),
    );
    return word !== undefined && linesByWords(word[0], uploadedLines, draft).length > 0;
  }

  return { within, has, linesNamed, beginsAnew };
}

type Reader = ReturnType<typeof factReader>;

/** What two clauses name together: what tells more of a line may name none. */
function ofBoth(one: Named, other: Named): Named {
  const lines = one.lines.filter((line) => other.lines.includes(line));
  if (lines.length > 0) return { lines, isOfNone: one.isOfNone && other.isOfNone };
  const named = [one, other].filter((each) => each.lines.length > 0);
  const sure = named.find(({ isOfNone }) => !isOfNone) ?? named[0];
  return sure ?? { lines: [], isOfNone: one.isOfNone || other.isOfNone };
}

function groupsOf(words: string, { linesNamed, beginsAnew }: Reader): readonly Group[] {
  const groups: Group[] = [];
  for (const clause of clausesOf(words)) {
    const { lines, isOfNone } = linesNamed(clause);
    const last = groups.at(-1);
    const isOther =
      last && last.lines.length > 0 && lines.length > 0 && !lines.some((line) => last.lines.includes(line));
    const isOfOwn = lines.length === 0 && LEAVES_OWN.test(words.slice(clause.from, clause.to));
    if (!last || isOfOwn || (isOther && beginsAnew(clause))) groups.push({ ...clause, lines, isOfNone });
    else {
      groups[groups.length - 1] = { ...ofBoth(last, { lines, isOfNone }), from: last.from, to: clause.to };
    }
  }
  return groups;
}

/** "Weka repair", "iwe parking", "it was a repair" */
const SETS_KIND =
  /(?<!\p{L})(?:\p{L}{0,2}we|\p{L}{0,2}wek[ae]|iandikwe|andika|ilikuwa|make it|put it|should be|was|call it)\s+(?:(?:ni|kuwa|kama|as|an?|the|kwenye)\s+)*$/iu;

/** Another day, truck, name or kind of cost than a line has, beside what names the line. */
function changeOf(group: Group, words: string, { within, has }: Reader, draft: BankReconDraft): string | null {
  const [line, another] = group.lines;
  if (!line || another) return null;
  const facts = within(group);
  const isCorrected = (is: Fact['is']) => facts.some((fact) => fact.is === is && fact.isDenied && has(fact)(line));
  const [day] = facts.flatMap((fact) => (fact.is === 'day' && !fact.isDenied && !has(fact)(line) ? fact.day : []));
  if (day && isCorrected('day')) return `mstari ${line.number} tarehe ${day}`;
  // "Ilikuwa Makambako siyo Chalinze", "ya 810, sio 379"
  const other = facts.find(
    (fact) =>
      (fact.is === 'party' || fact.is === 'truck') && !fact.isDenied && !has(fact)(line) && isCorrected(fact.is),
  );
  if (other) return `mstari ${line.number} ni ${words.slice(other.from, other.to)}`;
  const finding = findingAt(draft, line.number);
  const cost = facts.findLast((fact) => fact.is === 'cost' && !fact.isDenied);
  const isSet = cost !== undefined && (isCorrected('cost') || SETS_KIND.test(words.slice(group.from, cost.from)));
  if (!finding || !isTruckCost(finding) || !isSet) return null;
  return `mstari ${line.number} ni ${words.slice(cost.from, cost.to)} ya ${truckCostIn(finding).plate}`;
}

/** "Iwe 95,000", "change it to 95,000" */
const SETS_AMOUNT =
  /(?<!\p{L})(?:\p{L}{0,2}we|badili(?:sha)?|make it|should be|(?:change|correct) (?:it )?to)\s+(?:(?:tzs|usd|sh)\s+)?$/iu;

/** "Ni 7,800 siyo 7,080", "badilisha iwe 95,000": what the account has moved, nobody's word changes. */
const isOtherAmount = ({ lines, ...clause }: Group, words: string, { within, has }: Reader, draft: BankReconDraft) =>
  lines.length === 1 &&
  within(clause).some((fact) => {
    const isOwn = lines.every(has(fact));
    const isCorrected = fact.isDenied ? isOwn : !isOwn && SETS_AMOUNT.test(words.slice(clause.from, fact.from));
    return isMoney(fact, draft) && isCorrected;
  });

/** "Post everything but not the 180,000" leaves out a line. */
const ORDERS_ALL = new RegExp(String.raw`${PUTS_IN.source}\s+(?:zote|yote|all|everything)(?!\p{L})`, 'iu');

/** "Hizo mbili" may be a payment and what has undone it: more is no count. */
const MOST_COUNTED = 10;

/** "Mishahara na NSSF ni withdrawal za kawaida": which way the money went, and nothing else. */
const IS_SIDE =
  /^(.+?)\s(?:ni|is|are|zilikuwa|ilikuwa)\s+(?:an?\s|plain\s|normal\s)*(withdrawals?|deposits?)(?:\s+(?:[yz]a\s+)?(?:kawaida|tu|only))*\W*$/iu;

/** The lines of which a message says only the side that they have; null where it says more, or another one. */
function linesOfSide(words: string, draft: BankReconDraft): readonly number[] | null {
  const found = words.split(/[,;.]\s+/).map((clause) => {
    const [, names = '', side = ''] = IS_SIDE.exec(clause) ?? [];
    const isOut = side.toLowerCase().startsWith('w');
    const those = draft.uploadedLines.filter(({ debit }) => side !== '' && debit > 0 === isOut);
    return names.split(/\s(?:na|and)\s/i).flatMap((name) => linesByWords(name, those, draft));
  });
  const isOfSides = words.split(/[,;.]\s+/).every((clause) => IS_SIDE.test(clause));
  const numbers = [...new Set(found.flat().map(({ number }) => number))];
  return isOfSides && numbers.length > 0 ? numbers : null;
}

type Heard = Partial<ToldByFacts> | null;

const isOut = (clause: Clause, words: string, { within }: Reader) =>
  within(clause).some((fact) => fact.is === 'out' && !fact.mayPay && !fact.isDenied) ||
  LEAVES_OUT.test(words.slice(clause.from, clause.to));

function heardIn(group: Group, words: string, reader: Reader, draft: BankReconDraft): Heard {
  const said = words.slice(group.from, group.to);
  const numbers = group.lines.map(({ number }) => number);
  if (STAYS.test(said)) return numbers.length > 0 ? { asTheyAre: numbers } : null;
  if (!isOut(group, words, reader)) {
    if (!ORDERS_ALL.test(said) && isOtherAmount(group, words, reader, draft))
      return { asTheyAre: numbers, isOfBank: true };
    const change = changeOf(group, words, reader, draft);
    return change === null ? null : { commands: [change] };
  }
  const open = numbers.filter((number) => findingAt(draft, number));
  // "Ya Asha iache, weka zote" sorts the whole list.
  if (puts(said)) return null;
  if (group.isOfNone) return numbers.length > 0 ? null : {};
  const facts = reader.within(group);
  const hasOtherFigure = facts.some(
    (fact) =>
      fact.is === 'figure' &&
      fact.value !== numbers.length &&
      (fact.value > MOST_COUNTED || open.length > 0) &&
      !isMoney(fact, draft) &&
      !CHEQUE.test(said),
  );
  // "Ile ya tar 28 ilirudi tar 29" names the first day.
  const [day] = facts.filter(({ is }) => is === 'day');
  const isOfOtherDay = day !== undefined && !group.lines.every(reader.has(day));
  if (
    numbers.length === 0 ||
    hasOtherFigure ||
    isOfOtherDay ||
    LIMITS.test(said) ||
    (open.length > 1 && !OF_SEVERAL.test(said))
  )
    return null;
  return open.length > 0 ? { commands: [`mstari ${open.join(' na ')} iache`] } : { asTheyAre: numbers };
}

/** What is told besides, in the words of the other readers; a remark changes nothing. */
function toldBesides({ from, to, lines }: Group, words: string, draft: BankReconDraft): Partial<ToldByFacts> {
  const said = words.slice(from, to).replace(/[,;.!\s]+$/, '');
  const command = lineFixIn(said) ? said : (toldByRecords(said, draft) ?? withLineSaid(said, draft));
  if (command) return { commands: [command] };
  return mayChangeLine(said) ? { unheard: lines.map(({ number }) => number) } : {};
}

const WONDERS = /(?<!\p{L})(?:mbona|why)(?!\p{L})/iu;

/** "Tuseme tu 90,000", of a line that has moved as much: nothing is new. */
function isToldAgain({ lines, ...clause }: Group, told: Told, { within, has }: Reader, draft: BankReconDraft): boolean {
  const facts = within(clause);
  const isNamed = lines.length > 0 && facts.some((fact) => isMoney(fact, draft));
  const isTold = (fact: Fact) => !fact.isDenied && (lines.every(has(fact)) || areSum(fact, lines));
  return isNamed && facts.every(isTold) && !restMatters(told, false);
}

const HALF = /(?<!\p{L})(?:nusu|half)(?!\p{L})/iu;
const OF_COST: readonly Fact['is'][] = ['party', 'truck', 'cost'];
/** "Fatuma's money went to Frank Makame instead": of a single line, it tells a name, truck or kind that this doesn't have. */
const tellsNew = ({ lines, ...clause }: Group, { within, has }: Reader) =>
  lines.length === 1 &&
  within(clause).some((fact) => OF_COST.includes(fact.is) && !fact.isDenied && !lines.every(has(fact)));

/** The open lines of which a message speaks. */
export async function linesSpokenOf(turn: Turn, draft: BankReconDraft): Promise<readonly number[]> {
  const { words, reader, groups } = await readGroups(turn, draft);
  const spokenOf = groups
    .filter((group) => {
      const said = words.slice(group.from, group.to);
      return (mayChangeLine(said) && !tellsOnlyDays(said, draft)) || HALF.test(said) || tellsNew(group, reader);
    })
    .flatMap(({ lines }) => lines);
  return [...new Set(spokenOf.flatMap(({ number }) => (findingAt(draft, number) ? number : [])))];
}

async function readGroups(turn: Turn, draft: BankReconDraft) {
  const words = withDaysNamed(amountsInDigits(afterNo(turn.words) || turn.words), draft);
  const numbers = draft.uploadedLines.map(({ number }) => number);
  const told = factsIn(words, await readRecordNames(turn), numbers);
  const reader = factReader(words, told.facts, draft);
  return { words, told, reader, groups: groupsOf(words, reader) };
}

/**
 * "Ile ya tar 28 ya Nuru ilirudi, hizo mbili usiziweke": what lines have already tells which are meant, and only what is new changes
 * them. Null where no clause leaves lines out, keeps them or corrects them.
 */
export async function toldByFacts(turn: Turn, draft: BankReconDraft): Promise<ToldByFacts | null> {
  const { words: said } = turn;
  if (beginsWithRequest(said) || ordersAll(said) || lineFixIn(said) || said.includes('?')) return null;
  const ofSide = linesOfSide(said, draft);
  if (ofSide) return { commands: [], asTheyAre: ofSide, unheard: [], isOfBank: false };
  const { words, told: all, reader, groups } = await readGroups(turn, draft);
  // That it was paid, and from here, the statement says itself.
  const isOwn = (fact: Fact) =>
    fact.is === 'paid' ||
    (fact.is === 'party' && fact.named.account?.records.some(({ row }) => row.id === draft.accountId) === true);
  const kinds = kindsTold({ ...all, facts: all.facts.filter((fact) => !isOwn(fact)) }, words, draft);
  if (kinds) return { ...kinds, asTheyAre: [], isOfBank: false };
  const [only, another] = groups;
  if (
    only &&
    !another &&
    !WONDERS.test(words) &&
    isToldAgain(only, all, reader, draft) &&
    withLineSaid(words, draft) === null &&
    toldByRecords(words, draft) === null
  )
    return { commands: [], asTheyAre: only.lines.map(({ number }) => number), unheard: [], isOfBank: false };
  const heard = groups.map((group) => ({ group, told: heardIn(group, words, reader, draft) }));
  const others = heard.filter(({ told }) => told === null).map(({ group: { from, to } }) => words.slice(from, to));
  // "Ya Nuru weka, ya Mkuki acha" chooses what is booked now.
  if (others.length === heard.length || others.some(choosesLines) || others.some(hasQuestionWord)) return null;
  const each = heard.map(({ group, told }) => told ?? toldBesides(group, words, draft));
  return {
    commands: each.flatMap(({ commands = [] }) => commands),
    asTheyAre: each.flatMap(({ asTheyAre = [] }) => asTheyAre),
    unheard: each.flatMap(({ unheard = [] }) => unheard),
    isOfBank: each.some(({ isOfBank }) => isOfBank),
  };
}
