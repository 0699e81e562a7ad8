import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';

import { namesOldDebt } from '../../reading/oldDebt';
import type { Fact, Place } from '../../uploads/told/fact';
import type { ExpenseImportRow } from '../importTypes';
import { hasPaid, OTHER_FUNDS, saysAllOfIt } from '../linePayer';
import { PAID_BY, PAID_SOMEHOW } from '../saidOfFile';
import { isLess, MOST_COUNTED } from './figuresOfLine';
import { isAmountOf, isOfLine, recordIn, roleOf } from './partsOfLine';

type Figure = Extract<Fact, { is: 'figure' }>;
type Side = 'paid' | 'owed';

/** "Iliyobaki", "the rest", "nyingine": what is said behind it isn't said of the part before it. */
const REST =
  /(?<!\p{L})(?:(?:the\s+)?(?:rest|remain\p{L}*|balance)|salio|\p{L}*baki\p{L}*|(?:ny|z|m[ew]|l|k)?ingine)(?!\p{L})/giu;
const BREAKS = /[,;:](?!\d{3}(?!\d))|[.!?]\s|\s(?:na|and|ila|lakini|but|while)\s/giu;
const ONLY_PART =
  /(?<!\p{L})(?:tu+|only|kati ya|out of th(?:e|at|is)|sehemu|part(?:ly|ial)?|advance|kianzio|ya awali|so far|mpaka sasa|nusu|half)(?!\p{L})/iu;
const HALF = /(?<!\p{L})(?:nusu|half)(?!\p{L})/iu;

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

/** What a sentence says of how much was paid, and the figures that say it. */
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
      !countsThings(fact, facts, words),
  );
  // "Walinipunguzia 20,000" leaves nothing owed.
  if (figures.some((figure) => isLess(figure, words))) return undefined;
  const values = figures.map(({ value }) => (value < THOUSAND ? value * THOUSAND : value));
  const [one = 0, other = 0, another] = values;
  const { sides, isOfRest, hasRest } = sidesOf(figures, facts, words, marks);
  const isOwed = hasRest || marks.some(({ side }) => side === 'owed');
  const isPaid = marks.some(({ side }) => side === 'paid') || hasPaid(row.paidBy, row.supplierId);
  if (marks.length === 0 && !hasRest && !ONLY_PART.test(words)) return undefined;
  if (one === 0) return HALF.test(words) && marks.length > 0 ? { paid: total / 2, figures } : undefined;
  if (another !== undefined) return undefined;
  if (other > 0) {
    if (one + other !== total) return undefined;
    const side = sides[0] ?? otherSide(sides[1]) ?? nearestSide(figures, marks);
    return side && side === (otherSide(sides[1]) ?? side) ? { paid: side === 'paid' ? one : other, figures } : null;
  }
  if (one >= total) return undefined;
  const side = sides[0] ?? (isOwed ? 'paid' : undefined);
  if (side === 'owed') return isPaid || isOfRest ? { paid: total - one, figures } : null;
  return side === 'paid' && (isOwed || ONLY_PART.test(words)) ? { paid: one, figures } : undefined;
}

const IN_CASH = /(?<!\p{L})(?:cash|keshi|taslimu)(?!\p{L})/iu;

/** What lies with somebody: "salio", "funds"; of money, it has to be said that it is the company's own. */
const HELD = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      salio|salo|balance|funds?|deposit|amana|akiba|advance|prepaid|
      (?:hela|pesa|fedha|float)\s+(?:[yz]etu|tuli[yz]o\p{L}+)|our\s+(?:money|float)|(?:money|float)\s+(?:that\s+)?we
    )(?!\p{L})
  `,
  'iu',
);
const THEIRS =
  /(?<!\p{L})(?:[ylz]ao|kwao|wao|with them|their|(?:m|wa)sambazaji|(?:m|wa)uzaji|supplier|[ylz]etu|our)(?!\p{L})/iu;
const AT_BANK = /(?<!\p{L})(?:benki?|bank|account|akaunti)(?!\p{L})/iu;
const HAS_NONE = /(?<!\p{L})(?:ha(?:ku|tu|wa)na|no|without|bila|si|sio|siyo|not)(?!\p{L})/iu;

/** "Salio letu kwa Fundi", of Fundi's own bill */
export function paysFromFunds(facts: readonly Fact[], words: string, row: ExpenseImportRow): boolean {
  if (facts.some(({ is }) => is === 'funds')) return true;
  if (facts.some(({ is }) => is === 'owed')) return false;
  const isSeller = (fact: Fact) =>
    fact.is === 'party' && fact.named.supplier?.records.some(({ row: { id } }) => id === row.supplierId) === true;
  const clause = words.split(/[,;.]\s/).find((each) => HELD.test(each)) ?? '';
  const isHeld = THEIRS.test(clause) || facts.some((fact) => isSeller(fact) && !fact.isDenied);
  return clause !== '' && isHeld && !AT_BANK.test(clause) && !HAS_NONE.test(clause);
}

const OWN_FUNDS = 'kutoka salio letu';
/** "Mafuta ya Tunduma, prepaid": how much a town alone names its till. */
const OF_TOWN = 1;

/** Who or what has paid a line, as commands say it; null where it can't be so. */
export function paymentTold(
  told: readonly Fact[],
  words: string,
  row: ExpenseImportRow,
  part: number | undefined,
): { readonly order?: string } | null {
  const facts = told.filter(({ isDenied }) => !isDenied);
  const says = (is: Side | 'funds') => facts.some((fact) => fact.is === is);
  const isOnlyPlace = (fact: Fact) => says('funds') && fact.is === 'party' && fact.named.account?.doubt === OF_TOWN;
  const account = recordIn(
    facts.filter((fact) => !isOnlyPlace(fact)),
    row,
    'account',
  );
  if (account === null) return null;
  const isOwed = says('owed') && !namesOldDebt(words);
  const isOfFunds = !account && paysFromFunds(facts, words, row);
  const isOfOther = isOfFunds && row.supplierId && recordIn(facts, row, 'supplier') !== undefined;
  if (isOfOther) return { order: `malipo ${OTHER_FUNDS}` };
  const said = account ? `kutoka ${account.label}` : isOfFunds ? OWN_FUNDS : undefined;
  const known = hasPaid(row.paidBy, row.supplierId) ? row.paidBy : undefined;
  if (part) {
    const from = said ?? (known && (known.isFunds ? OWN_FUNDS : `kutoka ${known.label}`));
    return from
      ? { order: `${PAID_BY}${part} ${from}, iliyobaki ni deni` }
      : { order: `${PAID_SOMEHOW}imelipwa ${part}` };
  }
  // "Ilipwe kesho na petty cash Dar"
  const isLater = facts.some((fact) => fact.is === 'day' && fact.day > businessDay());
  if (account && isLater) return { order: 'malipo ni deni' };
  if (account) return account.row.id === known?.id && !known?.part ? {} : { order: `malipo ${account.label}` };
  if (isOfFunds) return known?.isFunds ? {} : { order: `malipo ${OWN_FUNDS}` };
  if (isOwed) return { order: 'malipo ni deni' };
  if (!says('paid') || known || row.file.isPaid) return {};
  return { order: `${PAID_SOMEHOW}imelipwa${saysAllOfIt(words) ? ' yote' : ''}${IN_CASH.test(words) ? ' cash' : ''}` };
}
