import { wrapped } from '@/core/text/wrapped';
import type { StatedTotal } from '@/records/documents/expenseFileRow';
import { cellText, saysSum } from '@/records/documents/sheets/sheetCells';
import { INVOICE_EXPORT_VAT_RATE as VAT_RATE } from '@/records/invoices/invoiceMoney';
import { countOf } from '@/records/statements/balance-proof/sums';
import { plateNamedIn } from '@/records/trucks/plates';
import { isBare, plateOf, provenBelow } from './belowLines';
import {
  type AmountRow,
  isSame,
  itemsAbove,
  kindsOfRows,
  mayBeSum,
  type RowKind,
  sumOf,
  totalsBelow,
} from './expenseSums';
import { sumsAbove } from './sumsAbove';

/** "Kodi ya pango" is a rent. */
const VAT = /\bvat\b|\bkodi\b(?! (?:ya|za) (?!ongezeko))/i;
/** "Payment for towing" is a cost. */
const PAYMENT = new RegExp(
  wrapped`
    ^\W*(?:less\W+)?(?:
      (?:amount |payments? )?received|payments?(?: made)?|advance|(?:cash )?balance(?: (?:due|left|in hand|to .*))?|
      salio.*|baki.*|iliyobaki|chenji|(?:amount )?(?:to )?(?:returned?|refund)|(?:ali|nili|wali)pewa.*|
      \w*rudish\w*.*|(?:ame|nime|ime)(?:baki|rudisha).*
    )\W*$
  `,
  'i',
);
/** With so many texts, a row says more than what its amount is. */
const LEAST_OF_LINE = 3;
const DISCOUNT = /\b(?:discount|rebate|punguzo)\b/i;

function footOf({ day, cells, isNoTax }: AmountRow): 'vat' | 'discount' | null {
  const texts = cells.map(cellText).filter((text) => /\p{L}{3}/u.test(text));
  const words = texts.join(' ');
  if (day !== 'none' || plateNamedIn(words)) return null;
  // "Saidi Mbwana | Tracking | Kodi" says for what he wants it.
  const isVat = !isNoTax && texts.some((text) => VAT.test(text)) && texts.length < LEAST_OF_LINE;
  return isVat ? 'vat' : DISCOUNT.test(words) ? 'discount' : null;
}

/** A discount below the lines is taken off them, with or without a minus, and "Total before VAT" is more than any tax on them. */
function withFootTold(rows: readonly AmountRow[]): readonly AmountRow[] {
  const all = sumOf(rows);
  return rows.map((row) => {
    if (footOf(row) === 'discount') return { ...row, total: -Math.abs(row.total) };
    return row.total > (all - row.total) * VAT_RATE + 1 ? { ...row, isNoTax: true } : row;
  });
}

/** The smallest cost is worth many times as much as a count. */
const MOST_COUNTED = 100;

const isNear = (one: number, other: number, count: number) => Math.abs(one - other) <= count + 1;

interface Shared {
  /** What lines really cost, by their places. */
  readonly totals: ReadonlyMap<number, number>;
  /** Rows that are no costs of their own. */
  readonly gone: ReadonlySet<number>;
  /** Of these, VAT that the lines hold already. */
  readonly included: ReadonlySet<number>;
}

/**
 * Of the lines above a row of VAT or a discount, those that it may be for alone: the ones that the total below it counts
 * ("Job total"), or the last one with its own day, where more lines follow.
 */
function nearestLines(rows: readonly AmountRow[], kinds: readonly RowKind[], foot: number, above: readonly number[]) {
  const total = kinds.indexOf('sum', foot);
  const below = rows.slice(foot + 1, total < 0 ? undefined : total);
  const isAmongLines = below.some((row, at) => kinds[foot + 1 + at] === 'cost' && footOf(row) === null);
  const items = total < 0 ? null : itemsAbove(rows, total);
  const ofTotal = items ? total - countOf(items) : 0;
  const first = isAmongLines ? (above.findLast((at) => rows[at]?.day === 'own') ?? 0) : ofTotal;
  return above.filter((at) => at >= first);
}

/** VAT or a discount in a row of its own belongs to the lines above it, each with its share. */
function sharedAmongLines(rows: readonly AmountRow[], kinds: readonly RowKind[]): Shared {
  const totals = new Map<number, number>();
  const gone = new Set<number>();
  const included = new Set<number>();
  const totalAt = (at: number) => totals.get(at) ?? rows[at]?.total ?? 0;
  const sumAt = (lines: readonly number[]) => lines.reduce((all, line) => all + totalAt(line), 0);
  const isInside = (vat: number, lines: readonly number[]) => {
    const sum = sumAt(lines);
    return isNear(vat, sum - sum / (1 + VAT_RATE), lines.length);
  };
  const isFor = ({ total }: AmountRow, foot: 'vat' | 'discount', lines: readonly number[]) =>
    foot === 'discount'
      ? -total < sumAt(lines)
      : isNear(total, sumAt(lines) * VAT_RATE, lines.length) || isInside(total, lines);
  /** "VAT on agency fee only": that of one line, or of some that nobody can tell, where the total below counts it. */
  const taxedInPart = (at: number, vat: AmountRow, lines: readonly number[]) => {
    const [only, another] = lines.filter((line) => isFor(vat, 'vat', [line]));
    if (only !== undefined && another === undefined) return [only];
    const total = rows[kinds.indexOf('sum', at)]?.total ?? 0;
    return lines.length > 0 && isSame(total, sumAt(lines) + vat.total) ? lines : undefined;
  };
  let above: number[] = [];
  let isEnded = false;
  for (const [at, row] of rows.entries()) {
    if (kinds[at] !== 'cost') continue;
    const foot = footOf(row);
    if (!foot) {
      if (isEnded) above = [];
      isEnded = false;
      above.push(at);
      continue;
    }
    const lines =
      [nearestLines(rows, kinds, at, above), above].find((each) => each.length > 0 && isFor(row, foot, each)) ??
      (foot === 'vat' ? taxedInPart(at, row, above) : undefined);
    if (!lines) continue;
    gone.add(at);
    isEnded ||= foot === 'vat';
    if (foot === 'vat' && isInside(row.total, lines)) included.add(at);
    else share(row.total, sumAt(lines), lines);
  }
  return { totals, gone, included };

  /** What is left of a shilling goes to the last line. */
  function share(amount: number, sum: number, among: readonly number[]): void {
    let left = amount;
    for (const [place, at] of among.entries()) {
      const part = place === among.length - 1 ? left : Math.round((amount * totalAt(at)) / sum);
      left -= part;
      totals.set(at, totalAt(at) + part);
    }
  }
}

/**
 * Below the last total stands how it was settled: "Advance 500,000" and "To return 75,000", or payments and what is still
 * owed. Together they come to the total, which proves it, or to what stands above the lines: "Cash in hand before 800,000".
 * Else words do, and what has neither day nor truck waits.
 */
function withoutSettlement(
  rows: readonly AmountRow[],
  kinds: readonly RowKind[],
  above: readonly number[],
  left: readonly number[],
): readonly RowKind[] {
  const last = kinds.lastIndexOf('sum');
  const total = rows[last]?.total ?? 0;
  const below = rows.slice(last + 1);
  const hasTruck = ({ cells }: AmountRow) => cells.some((cell) => plateNamedIn(cellText(cell)));
  // Tax on the total is paid with it.
  const isTaxed = below.some((row) => footOf(row) === 'vat' && isNear(row.total, total * VAT_RATE, 1));
  if (last < 0 || below.length === 0 || isTaxed || below.some(hasTruck)) return kinds;
  const rest = below.at(-1)?.total ?? 0;
  const paid = below.slice(0, -1).reduce((sum, row) => sum + row.total, 0);
  const isLeft =
    above.some((before) => Math.abs(before - total - paid - rest) < 1) ||
    left.some((balance) => balance !== 0 && Math.abs(total - paid - rest - balance) < 1);
  const isSettled = isLeft || [paid + rest, paid - rest].some((sum) => Math.abs(Math.abs(sum) - Math.abs(total)) < 1);
  const isBare = below.every(({ day, hasOwnFacts }) => day === 'none' && !hasOwnFacts);
  const areDated = rows.slice(0, last).some(({ day }) => day === 'own');
  if (!isSettled && !(isBare && areDated)) return kinds;
  const isPayment = (row: AmountRow | undefined) => row?.cells.some((cell) => PAYMENT.test(cellText(cell)));
  const lines = rows.slice(0, last).map((row) => row.total);
  /** "Receipts attached: 5", where no line costs so little */
  const isCount = (row: AmountRow | undefined) =>
    row !== undefined && row.total <= lines.length && lines.every((line) => line > MOST_COUNTED * row.total);
  return kinds.map((kind, at) => {
    // What was taken off the total lowers each cost.
    if (at <= last || kind === 'sum' || (rows[at] && footOf(rows[at]) === 'discount')) return kind;
    return isSettled || isPayment(rows[at]) || isCount(rows[at]) ? 'aside' : 'open';
  });
}

/**
 * Where the lines have their own day, truck or number, a row below them that has none costs nothing by itself, whatever it is
 * called: sums prove what it is, or it waits.
 */
function withoutBareRows(
  rows: readonly AmountRow[],
  kinds: readonly RowKind[],
  left: readonly number[],
): readonly RowKind[] {
  const isCost = (row: AmountRow, at: number) => kinds[at] === 'cost' && footOf(row) === null;
  const areWhole = rows.filter((row) => row.day !== 'none' && plateOf(row) !== '').length > 1;
  const last = rows.findLastIndex((row, at) =>
    areWhole ? row.day !== 'none' && plateOf(row) !== '' : isCost(row, at) && !isBare(row),
  );
  const lines = rows.slice(0, last + 1).filter(isCost);
  if (lines.length < 2 || lines.some(isBare)) return kinds;
  const below = rows.filter((row, at) => at > last && kinds[at] !== 'aside' && footOf(row) === null);
  const besides = rows.flatMap((row) => (footOf(row) ? row.total : []));
  const sums = new Set(rows.filter((_, at) => kinds[at] === 'sum'));
  const proven = provenBelow(lines, { rows: below, sums, besides, balances: left });
  return rows.map((row, at) => {
    const kind = kinds[at] ?? 'cost';
    return proven.get(row) ?? (at > last && row.total > 0 && isCost(row, at) && isBare(row) ? 'bare' : kind);
  });
}

/** Of some dated rows without a truck, those that come to the rows since the last of them, or to all rows above. */
function summingUp(rows: readonly AmountRow[], mayBeSum: (row: AmountRow) => boolean) {
  const found: { readonly at: number; readonly isOfSeveral: boolean }[] = [];
  const all: AmountRow[] = [];
  let since = 0;
  for (const [at, row] of rows.entries()) {
    const comesTo = (above: readonly AmountRow[]) =>
      above.length > 0 &&
      isSame(row.total, sumOf(above)) &&
      (row.qty === 0 || above.length === 1 || isSame(row.qty, sumOf(above, 'qty')));
    const isOfDay = row.day !== 'none' && plateOf(row) === '' && mayBeSum(row);
    const summed = isOfDay ? [all.slice(since), all].find(comesTo) : undefined;
    if (summed) {
      found.push({ at, isOfSeveral: summed.length > 1 });
      since = all.length;
    } else all.push(row);
  }
  return { found, left: all.slice(since) };
}

/**
 * "Subtotal 28/12", or nothing but that day, in the place of a line: its words or its litres prove what it is. Under any other words,
 * only that all lines stand above such rows does.
 */
function datedSums(rows: readonly AmountRow[]): ReadonlySet<number> {
  const saysSo = ({ cells }: AmountRow) => cells.some(saysSum);
  const isBareDay = ({ cells }: AmountRow) => !cells.some((cell) => /\p{L}/u.test(cellText(cell)));
  const told = summingUp(rows, (row) => row.qty > 0 || saysSo(row) || isBareDay(row)).found;
  const isProven = told.some(({ at, isOfSeveral }) => {
    const row = rows[at];
    return row && (saysSo(row) || (isOfSeveral && row.qty > 0));
  });
  if (isProven) return new Set(told.map(({ at }) => at));
  const { found, left } = summingUp(rows, () => true);
  const areWhole = left.every(({ day }) => day === 'none') && found.filter((each) => each.isOfSeveral).length > 1;
  return new Set(areWhole ? found.map(({ at }) => at) : []);
}

export interface SettledRow {
  readonly is: 'cost' | 'open' | 'bare';
  /** The total below it isn't what its lines come to: one of them is missing, or was misread. */
  readonly isUnproven: boolean;
  readonly total: number;
  /** With its share of the VAT or the discount below. */
  readonly isShared: boolean;
  readonly totalBelow?: StatedTotal;
}

/**
 * What each row costs; null for one that is no cost. `above` are the amounts that stand over all of them, `left` those that
 * say themselves to be balances.
 */
export function settleRows(
  printed: readonly AmountRow[],
  above: readonly number[] = [],
  left: readonly number[] = [],
): readonly (SettledRow | null)[] {
  const rows = withFootTold(printed);
  const ofDays = datedSums(rows);
  const sums = sumsAbove(rows);
  const known = (at: number) => (ofDays.has(at) ? 'sum' : sums.get(at) === 'aside' ? 'aside' : undefined);
  const others = kindsOfRows(rows.filter((_, at) => known(at) === undefined));
  let next = 0;
  const read = rows.map((row, at): RowKind => {
    const kind = known(at) ?? others[next++] ?? 'cost';
    // "VAT in total" sums up no lines.
    return kind === 'sum' && footOf(row) === 'vat' ? 'cost' : kind;
  });
  const settled = withoutSettlement(
    rows,
    read.map((kind, at) => (kind === 'cost' ? (sums.get(at) ?? kind) : kind)),
    above,
    left,
  );
  const kinds = withoutBareRows(rows, settled, left);
  const { totals, gone, included } = sharedAmongLines(rows, kinds);
  const stated = totalsBelow(
    rows.map((row, at) => (included.has(at) ? { ...row, total: 0 } : row)),
    kinds,
  );
  let totalBelow: StatedTotal | undefined;
  let isUnproven = false;
  const costs = rows.toReversed().map((row, index): SettledRow | null => {
    const at = rows.length - 1 - index;
    // The last one counts the VAT, too.
    totalBelow ??= stated.get(at);
    // Tax on something else than the lines
    const is = kinds[at] === 'cost' && footOf(row) === 'vat' && isBare(row) ? 'bare' : kinds[at];
    if (!is || is === 'sum' || is === 'aside' || gone.has(at)) return null;
    if (totalBelow) isUnproven = !isSame(totalBelow.stated, totalBelow.read);
    const line = {
      is: isUnproven && mayBeSum(rows, at) ? ('open' as const) : is,
      isUnproven,
      total: totals.get(at) ?? row.total,
      isShared: totals.has(at),
      ...(totalBelow && { totalBelow }),
    };
    totalBelow = undefined;
    return line;
  });
  return costs.reverse();
}
