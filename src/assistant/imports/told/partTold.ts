import { hasPaid } from '@/assistant/imports/payers/paymentKnown';
import { wrapped } from '@/core/text/wrapped';
import { beginsWithVerb } from '../../language/commandWords';
import type { Fact, Place } from '../../uploads/told/fact';
import type { ExpenseImportRow } from '../importTypes';
import { isLess, isPaidOfIt, MOST_COUNTED } from './figuresOfLine';
import { isAmountOf, isOfLine, roleOf } from './partsOfLine';

type Figure = Extract<Fact, { is: 'figure' }>;
export type Side = 'paid' | 'owed';

/** "Iliyobaki", "the rest", "nyingine": what is said behind it isn't said of the part before it. */
const REST =
  /(?<!\p{L})(?:(?:the\s+)?(?:rest|remain\p{L}*|balance)|salio|\p{L}*baki\p{L}*|(?:ny|z|m[ew]|l|k)?ingine)(?!\p{L})/giu;
const BREAKS = /[,;:](?!\d{3}(?!\d))|[.!?]\s|\s(?:na|and|ila|lakini|but|while)\s/giu;
const ONLY_PART =
  /(?<!\p{L})(?:tu+|only|kati ya|out of th(?:e|at|is)|sehemu|part(?:ly|ial)?|advance|kianzio|ya awali|so far|mpaka sasa|nusu|half)(?!\p{L})/iu;
const HALF = /(?<!\p{L})(?:nusu|half)(?!\p{L})/iu;

const ALL_OF_IT = /(?<!\p{L})(?:zote|yote|both|all)(?!\p{L})/iu;
const clauseBefore = (words: string, at: number) =>
  words
    .slice(0, at)
    .split(/[,;]\s|[.!?]\s/)
    .at(-1) ?? '';

const OF_MONEY: readonly Fact['is'][] = ['figure', 'paid', 'funds', 'day', 'line'];
/** What joins an amount and the account that has paid it */
const JOINS =
  /^(?:[yzlw]a|na|kwa|toka|kutoka|kwenye|katika|[izhy]\p{L}{0,2}(?:le|yo|zo|ii)|ni|tu|tayari|leo|jana|hela|pesa|fedha|shilingi|akaunti|from|out|of|with|by|the|th(?:at|is)|we|i|it|was|have|has|been|came|money|account|already|cash|tzs|tshs?|sh|paid|(?!ha)\p{L}{2,5}(?:toka|toa|lipa|lipwa))$/iu;

/** "Toa 50,000 petty cash Dar", "tumemlipa Halima 50,000 petty cash Dar ya chai": whoever says more speaks of other money. */
function saysMore(facts: readonly Fact[], words: string, row: ExpenseImportRow): boolean {
  const isOfIt = (fact: Fact) =>
    OF_MONEY.includes(fact.is) || (fact.is === 'party' && roleOf(fact, row) === 'account') || isOfLine(fact, row, -1);
  const rest = facts.reduce(
    (left, { from, to }) => left.slice(0, from) + ' '.repeat(to - from) + left.slice(to),
    words,
  );
  const others = (rest.match(/\p{L}+/gu) ?? []).filter((word) => !JOINS.test(word));
  return beginsWithVerb(words) || !facts.every(isOfIt) || others.length > 0;
}

const THOUSAND = 1000;

interface Mark extends Place {
  readonly side: Side;
}

/** Wherever a sentence says that something was paid, or is still owed. */
function marksOf(facts: readonly Fact[], row: ExpenseImportRow): readonly Mark[] {
  return facts.flatMap((fact) => {
    const { from, to, isDenied } = fact;
    const isPayer = fact.is === 'party' && roleOf(fact, row) === 'account';
    if (fact.is === 'owed') return isDenied ? [] : { from, to, side: 'owed' };
    if (fact.is === 'paid') return { from, to, side: isDenied ? 'owed' : 'paid' };
    return (isPayer || fact.is === 'funds') && !isDenied ? { from, to, side: 'paid' } : [];
  });
}

const gapOf = (one: Place, other: Place) => Math.max(one.from - other.to, other.from - one.to);

/** What its own clause says of a figure. */
function sidesOf(figures: readonly Figure[], facts: readonly Fact[], words: string, marks: readonly Mark[]) {
  const isFree = (at: number) => !facts.some(({ from, to }) => at >= from && at < to);
  const rests = [...words.matchAll(REST)].flatMap(({ index }) => (isFree(index) ? index : []));
  const starts = [...rests, ...[...words.matchAll(BREAKS)].map(({ index }) => index)].toSorted((a, b) => a - b);
  const startOf = (at: number) => starts.findLast((start) => start <= at) ?? 0;
  const sides = figures.map((figure): Side | undefined => {
    const start = startOf(figure.from);
    const [nearest] = marks
      .filter(({ from }) => startOf(from) === start)
      .toSorted((one, other) => gapOf(one, figure) - gapOf(other, figure));
    return nearest?.side ?? (rests.includes(start) ? 'owed' : undefined);
  });
  const isOfRest = figures.some(({ from }) => rests.includes(startOf(from)));
  return { sides, isOfRest, hasRest: rests.length > 0 };
}

/** "Kapokea laki nne, laki nne na nusu iliyobaki anatudai": of two, the one that is nearer to the only thing that is said. */
function nearestSide([first, second]: readonly Figure[], marks: readonly Mark[]): Side | undefined {
  const [side, another] = new Set(marks.map((mark) => mark.side));
  if (!first || !second || another) return undefined;
  const [one, other] = [first, second].map((figure) => Math.min(...marks.map((mark) => gapOf(figure, mark))));
  return (one ?? 0) < (other ?? 0) ? side : otherSide(side);
}

const otherSide = (side: Side | undefined) => side && (side === 'paid' ? 'owed' : 'paid');

/** "Tairi 2": so many of what was bought */
const countsThings = (figure: Figure, facts: readonly Fact[], words: string) =>
  figure.value < MOST_COUNTED &&
  facts.some(
    (fact) =>
      fact.is === 'cost' && words.slice(Math.min(fact.to, figure.to), Math.max(fact.from, figure.from)).trim() === '',
  );

/** "Zote mbili zilitoka petty cash", "hizo tatu", "the two payments", "malipo mbili": so many of what is spoken of */
const COUNTS_THEM = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:[yzw]|vy)ote|hiz[io]|hay[ao]|hawa|hao|zile|[yw]ale|both|all|the|th(?:o|e)se|(?:ny|z|m[ei])ingine|malipo|awamu|
      sehemu|mara|risiti|payments?|receipts?
    )\s+$
  `,
  'iu',
);
const MOST_IN_WORDS = 10;

const countsPayments = ({ value, from, to }: Figure, words: string) =>
  value < MOST_IN_WORDS && /^\p{L}+$/u.test(words.slice(from, to)) && COUNTS_THEM.test(words.slice(0, from));

/** What a sentence says of how much was paid, 0 where nothing is left, and the figures that say it. */
export interface PartTold {
  readonly paid: number;
  readonly figures: readonly Fact[];
}

/**
 * "Tumelipa 600,000, iliyobaki ni deni", "640,000 bado": how much of a line was paid, where it was a part. Undefined where
 * nothing says so, and null where nobody can tell which part it is.
 */
export function partTold(facts: readonly Fact[], words: string, row: ExpenseImportRow): PartTold | undefined | null {
  const { total, currency, doubt } = row.file;
  // Nobody knows whether a part of it is said in shillings, or what the whole is.
  if (row.dollars || currency || doubt === 'amount') return undefined;
  const marks = marksOf(facts, row);
  const figures = facts.filter(
    (fact): fact is Figure =>
      fact.is === 'figure' &&
      !fact.isDenied &&
      [undefined, 'total'].includes(fact.measure) &&
      !isAmountOf(fact.value, row) &&
      !isOfLine(fact, row, -1) &&
      !countsThings(fact, facts, words) &&
      !countsPayments(fact, words),
  );
  // "Walinipunguzia 20,000" leaves nothing owed.
  if (figures.some((figure) => isLess(figure, words))) return undefined;
  const values = figures.map(({ value }) => (value < THOUSAND ? value * THOUSAND : value));
  const [one = 0, other = 0, another] = values;
  const { sides, isOfRest, hasRest } = sidesOf(figures, facts, words, marks);
  const isOwed = hasRest || marks.some(({ side }) => side === 'owed');
  const isPaid = marks.some(({ side }) => side === 'paid') || hasPaid(row.paidBy, row.supplierId);
  if (marks.length === 0 && !hasRest && !ONLY_PART.test(words)) return undefined;
  const ofPaid = marks.filter(({ side }) => side === 'paid');
  const isAllPaid = ofPaid.some(({ from }) => ALL_OF_IT.test(clauseBefore(words, from)));
  if (one === 0) {
    if (HALF.test(words) && marks.length > 0) return { paid: total / 2, figures };
    // "Advance ilitoka petty cash Dar, iliyobaki tutalipa kesho": how much that was, the paper tells.
    const { partPaid } = row.file;
    const isPartOfPaper = ofPaid.length > 0 && (hasRest || ONLY_PART.test(words) || (isOwed && !isAllPaid));
    return partPaid && isPartOfPaper ? { paid: partPaid, figures } : undefined;
  }
  // "Zote mbili zilitoka petty cash, ile 100,000 ya juzi haijaandikwa": nothing is left, whatever is told of one payment.
  if (isAllPaid && !hasRest) return { paid: 0, figures };
  if (another !== undefined) return undefined;
  if (other > 0) {
    if (one + other !== total) return undefined;
    const side = sides[0] ?? otherSide(sides[1]) ?? nearestSide(figures, marks);
    return side && side === (otherSide(sides[1]) ?? side) ? { paid: side === 'paid' ? one : other, figures } : null;
  }
  if (one >= total) return undefined;
  const side = sides[0] ?? (isOwed ? 'paid' : undefined);
  if (side === 'owed') return isPaid || isOfRest ? { paid: total - one, figures } : null;
  const isPart = isOwed || ONLY_PART.test(words) || (!saysMore(facts, words, row) && isPaidOfIt(facts, words, row));
  return side === 'paid' && isPart ? { paid: one, figures } : undefined;
}
