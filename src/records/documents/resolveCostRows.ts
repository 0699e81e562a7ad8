import { INVOICE_EXPORT_VAT_RATE as VAT_RATE } from '../invoices/invoiceMoney';
import { readCellPlate } from '../trucks/plates';
import type { StatedTotal } from './expenseFileRow';
import { type AmountRow, type AmountRowKind, classifyAmountRows, findNamedSums, findStatedTotals } from './expenseSums';
import { findSumsAboveLines } from './findSumsAboveLines';
import { cellText } from './sheetCells';

const VAT = /\b(?:vat|kodi)\b/i;
/** Words for payments below a total. "Payment for towing" is a cost, so nothing may follow them. */
const PAYMENT =
  /^\W*(?:less\W+)?(?:(?:amount |payments? )?received|payments?(?: made)?|advance|(?:cash )?balance(?: (?:due|left|in hand|to .*))?|salio.*|baki.*|iliyobaki|chenji|(?:amount )?(?:to )?(?:returned?|refund)|(?:ali|nili|wali)pewa.*|(?:ame|nime|ime)(?:baki|rudisha).*)\W*$/i;
const DISCOUNT = /\b(?:discount|rebate|punguzo)\b/i;

function footOf({ dateSource, cells }: AmountRow): 'vat' | 'discount' | null {
  const words = cells.map(cellText).join(' ');
  if (dateSource !== 'none' || readCellPlate(words)) return null;
  return VAT.test(words) ? 'vat' : DISCOUNT.test(words) ? 'discount' : null;
}

/** Makes discounts below the lines negative, even if they are printed without a minus. */
function withDiscountsOff(rows: readonly AmountRow[]): readonly AmountRow[] {
  return rows.map((row) => (footOf(row) === 'discount' ? { ...row, total: -Math.abs(row.total) } : row));
}

const isNear = (one: number, other: number, count: number) => Math.abs(one - other) <= count + 1;

interface Shared {
  /** The amounts of lines including VAT and discount, by index. */
  readonly totals: ReadonlyMap<number, number>;
  readonly gone: ReadonlySet<number>;
  /** The rows among `gone` with VAT that the lines already include. */
  readonly included: ReadonlySet<number>;
}

/** Distributes VAT or a discount from a separate row among the lines above it. */
function sharedAmongLines(rows: readonly AmountRow[], kinds: readonly AmountRowKind[]): Shared {
  const totals = new Map<number, number>();
  const gone = new Set<number>();
  const included = new Set<number>();
  const totalAt = (at: number) => totals.get(at) ?? rows[at]?.total ?? 0;
  let lines: number[] = [];
  let isEnded = false;
  for (const [at, row] of rows.entries()) {
    if (kinds[at] !== 'cost') continue;
    const foot = footOf(row);
    if (!foot) {
      if (isEnded) lines = [];
      isEnded = false;
      lines.push(at);
      continue;
    }
    const sum = lines.reduce((all, line) => all + totalAt(line), 0);
    const isOnTop = foot === 'vat' && isNear(row.total, sum * VAT_RATE, lines.length);
    const isInside = foot === 'vat' && isNear(row.total, sum - sum / (1 + VAT_RATE), lines.length);
    const isOff = foot === 'discount' && -row.total < sum;
    if (lines.length === 0 || !(isOnTop || isInside || isOff)) continue;
    gone.add(at);
    isEnded ||= foot === 'vat';
    if (isInside) included.add(at);
    else share(row.total, sum, lines);
  }
  return { totals, gone, included };

  /** The last line gets what remains after rounding. */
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
 * Rows below the last total may say how it was paid, such as "Advance 500,000". They aren't costs if they add up to the
 * total, or if their words say so. Others are `open`.
 */
function withoutSettlement(rows: readonly AmountRow[], kinds: readonly AmountRowKind[]): readonly AmountRowKind[] {
  const last = kinds.lastIndexOf('sum');
  const total = rows[last]?.total ?? 0;
  const below = rows.filter((_, at) => at > last && kinds[at] !== 'aside');
  const hasTruck = ({ cells }: AmountRow) => cells.some((cell) => readCellPlate(cellText(cell)));
  if (last < 0 || below.length === 0 || below.some(hasTruck)) return kinds;
  const rest = below.at(-1)?.total ?? 0;
  const paid = below.slice(0, -1).reduce((sum, row) => sum + row.total, 0);
  const isSettled = [paid + rest, paid - rest].some((sum) => Math.abs(Math.abs(sum) - Math.abs(total)) < 1);
  const isBare = below.every(({ dateSource, hasPriceOrNumber }) => dateSource === 'none' && !hasPriceOrNumber);
  const areDated = rows.slice(0, last).some(({ dateSource }) => dateSource === 'own');
  if (!isSettled && !(isBare && areDated)) return kinds;
  const isPayment = (row: AmountRow | undefined) => row?.cells.some((cell) => PAYMENT.test(cellText(cell)));
  return kinds.map((kind, at) => {
    // A discount on the total isn't a payment: it lowers each cost.
    if (at <= last || kind === 'sum' || kind === 'aside' || (rows[at] && footOf(rows[at]) === 'discount')) return kind;
    return isSettled || isPayment(rows[at]) ? 'aside' : 'open';
  });
}

export interface ResolvedCostRow {
  readonly is: 'cost' | 'open';
  readonly total: number;
  /** `total` includes a share of the VAT or discount below. */
  readonly isShared: boolean;
  readonly totalBelow?: StatedTotal;
}

/** Null for a row that isn't a cost. */
export function resolveCostRows(printed: readonly AmountRow[]): readonly (ResolvedCostRow | null)[] {
  const rows = withDiscountsOff(printed);
  const above = new Map<number, AmountRowKind>([
    ...findSumsAboveLines(rows),
    ...findNamedSums(rows).map((at) => [at, 'aside'] as const),
  ]);
  const others = classifyAmountRows(rows.filter((_, at) => above.get(at) !== 'aside'));
  let next = 0;
  const read = rows.map((_, at): AmountRowKind => (above.get(at) === 'aside' ? 'aside' : (others[next++] ?? 'cost')));
  const kinds = withoutSettlement(
    rows,
    read.map((kind, at) => (kind === 'cost' ? (above.get(at) ?? kind) : kind)),
  );
  const { totals, gone, included } = sharedAmongLines(rows, kinds);
  const stated = findStatedTotals(
    rows.map((row, at) => (included.has(at) ? { ...row, total: 0 } : row)),
    kinds,
  );
  let totalBelow: StatedTotal | undefined;
  const settled = rows.toReversed().map((row, index): ResolvedCostRow | null => {
    const at = rows.length - 1 - index;
    // If VAT follows the total, the total below it counts.
    totalBelow ??= stated.get(at);
    const is = kinds[at];
    if ((is !== 'cost' && is !== 'open') || gone.has(at)) return null;
    const line = {
      is,
      total: totals.get(at) ?? row.total,
      isShared: totals.has(at),
      ...(totalBelow && { totalBelow }),
    };
    totalBelow = undefined;
    return line;
  });
  return settled.reverse();
}
