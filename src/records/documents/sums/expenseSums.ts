import { withoutPlate } from '@/records/documents/columns/rowWords';
import type { StatedTotal } from '@/records/documents/expenseFileRow';
import { cellText, saysSum } from '@/records/documents/sheets/sheetCells';
import type { SheetCell } from '@/records/documents/sheets/workbookRows';
import { costKindIn } from '@/records/expenses/costKind';
import { added, countOf, isSumOf, NO_SUM, type Sum } from '@/records/statements/balance-proof/sums';
import { plateNamedIn } from '@/records/trucks/plates';

/** A row with an amount, before it is known whether it costs something or sums up others. */
export interface AmountRow {
  readonly total: number;
  readonly qty: number;
  /** Its own, or the one that stands above it. */
  readonly truck: string;
  /** "Merged": its day and truck may only reach down from the row above. */
  readonly day: 'own' | 'merged' | 'none';
  /** A price or the number of a document: only a row that says so is a sum with them. */
  readonly hasOwnFacts: boolean;
  /** It has the number of a document, or is counted among the lines. */
  readonly isNumbered: boolean;
  /** Its amount stands in another column than the others', such as that of credits. */
  readonly isOfOther?: boolean;
  /** It is more than the tax on all others. */
  readonly isNoTax?: boolean;
  /** Of its table alone. */
  readonly cells: readonly SheetCell[];
}

/** What stands "aside" sums up the lines below it, or tells what was paid ahead. A "bare" one waits, in its own words. */
export type RowKind = 'cost' | 'sum' | 'aside' | 'open' | 'bare';

/** One way to read the rows so far: which of the doubtful ones were sums. */
interface Reading {
  /** A row was as much as those above it: the next such row confirms how it was read. */
  readonly isDecided: boolean;
  readonly all: Sum;
  readonly sinceSum: Sum;
  /** Rows that this reading leaves unexplained. */
  readonly unexplained: number;
  readonly sums: ReadonlySet<number>;
}

const START: Reading = { all: NO_SUM, sinceSum: NO_SUM, isDecided: false, unexplained: 0, sums: new Set() };
const MOST_READINGS = 60;

export const isSame = (one: number, other: number) => Math.abs(one - other) < 1;

/** What the words of a row say: "Sub-total T123ABC" sums up, "TOTAL" beside a truck may be the filling station. */
interface Label {
  readonly says: 'sum' | 'maybe sum' | 'whole' | 'nothing' | 'something';
  readonly plate: string;
  /** It says what was paid for: equal amounts alone make it no sum. */
  readonly isNamed: boolean;
}

const SUMS: ReadonlySet<Label['says']> = new Set(['sum', 'maybe sum', 'whole']);

/** "Total paid", "Amount due": below all lines, or without a day below dated ones, and as much as they are. */
const WHOLE = /\b(?:totals?|jumla|sum|due|payable|owed|owing|(?:tuna|mna)(?:wa|tu)?dai(?:wa)?)\b/i;

export const isTotal = ({ day, cells }: AmountRow) =>
  day === 'none' && cells.some((cell) => WHOLE.test(cellText(cell)));

function labelOf({ cells }: AmountRow): Label {
  const texts = cells.map(cellText).filter((text) => /[a-z]/i.test(text));
  const plate = texts.map((text) => plateNamedIn(text)).find(Boolean) ?? '';
  const isPlateSummed = texts.some((text) => plateNamedIn(text) && saysSum(withoutPlate(text)));
  const isSum = texts.some((text) => saysSum(text) || /\btotal\W*$/i.test(text));
  const label = { plate, isNamed: false };
  if (isPlateSummed || (isSum && !plate)) return { ...label, says: 'sum' };
  if (isSum) return { ...label, says: 'maybe sum' };
  if (texts.some((text) => WHOLE.test(text))) return { ...label, says: 'whole' };
  if (texts.length === 0) return { ...label, says: 'nothing' };
  return { ...label, says: 'something', isNamed: texts.some((text) => /[a-z]{3}/i.test(withoutPlate(text))) };
}

const truckOf = (row: AmountRow) => plateNamedIn(row.truck) || labelOf(row).plate;
export const sumOf = (rows: readonly Pick<AmountRow, 'total' | 'qty'>[], of: 'total' | 'qty' = 'total') =>
  rows.reduce((sum, row) => sum + row[of], 0);

/** No invoice has more items. */
const MOST_ITEMS = 40;

/** The rows right above that come to as much: "Sub-total 2315", below the items of that invoice. */
export function itemsAbove(rows: readonly AmountRow[], at: number): Sum | null {
  const total = rows[at]?.total ?? 0;
  let sum = NO_SUM;
  for (const row of rows.slice(Math.max(0, at - MOST_ITEMS), at).reverse()) {
    if (isTotal(row) || sum.into - sum.out > total) return null;
    sum = added(sum, row.total, row.qty);
    if (isSumOf(sum, total, 1)) return sum;
  }
  return null;
}

/**
 * "sub", "per truck", "Invoice 2315": rows of the same words, or of none, that are each as much as the rows above them are
 * sums whatever they are called, if the total of the table doesn't count them. Where they are as much as all since the last
 * of them, their litres may prove it, too, or that several of them sum up more than one row and name no kind of cost. Where
 * only one does, all are open.
 */
function sumsOfSameWords(rows: readonly AmountRow[]): ReadonlyMap<number, 'sum' | 'open'> {
  const places = new Map<string, number[]>();
  for (const [at, { day, cells }] of rows.entries()) {
    const words = cells.map((cell) =>
      withoutPlate(cellText(cell).toLowerCase())
        .replace(/[^a-z]+/g, ' ')
        .trim(),
    );
    const key = words.filter(Boolean).join(' ');
    const isBare = !cells.some((cell) => /[a-z]/i.test(cellText(cell)));
    if (day === 'none' && (key || isBare)) places.set(key, [...(places.get(key) ?? []), at]);
  }
  const kindOf = (words: string, same: readonly number[]) => {
    const parts = same.map((at, index) => rows.slice((same[index - 1] ?? -1) + 1, at));
    const areAll = (of: 'total' | 'qty') =>
      parts.every((part, index) => part.length > 0 && isSame(sumOf(part, of), rows[same[index] ?? -1]?.[of] ?? 0));
    const sumUpAll = areAll('total');
    if (same.length < 2 || !(sumUpAll || same.every((at) => itemsAbove(rows, at)))) return null;
    const lines = rows.filter((row, at) => !same.includes(at) && !isTotal(row));
    const ofSeveral = parts.filter((part) => part.length > 1).length;
    const isCounted = ofSeveral > 0 && same.every((at) => (rows[at]?.qty ?? 0) > 0) && areAll('qty');
    const isInTotal = rows.some((row) => isTotal(row) && isSame(row.total, sumOf(lines, 'total')));
    if (isInTotal || (sumUpAll && (isCounted || (ofSeveral > 1 && costKindIn(words) === null)))) return 'sum';
    if (!sumUpAll || ofSeveral === 0) return null;
    // What has no words beside its amount was bought by nobody.
    return words ? 'open' : 'sum';
  };
  return new Map(
    [...places].flatMap(([words, same]) => {
      const kind = kindOf(words, same);
      return kind ? same.map((at) => [at, kind] as const) : [];
    }),
  );
}

/**
 * Tells the rows that sum up the ones above them from those that cost something. Where a row may be either, both are
 * tried, and later totals choose; then words do. What neither tells is open.
 */
export function kindsOfRows(rows: readonly AmountRow[]): readonly RowKind[] {
  const sums = sumsOfSameWords(rows);
  const labels = rows.map((row, at): Label | null =>
    sums.get(at) === 'sum' ? { ...labelOf(row), says: 'sum', isNamed: false } : labelOfDoubtful(row),
  );
  const matches = new Map<number, Sum>();
  let readings: readonly Reading[] = [START];
  const ofTrucks = new Map<string, Sum>();
  for (const [at, row] of rows.entries()) {
    const label = labels[at];
    const ofTruck = label && ofTrucks.get(label.plate);
    const items = label && SUMS.has(label.says) ? itemsAbove(rows, at) : null;
    readings = readings.flatMap((reading): Reading | readonly Reading[] => {
      const asCost = (next: Reading, unexplained = 0): Reading => ({
        ...next,
        all: added(next.all, row.total, row.qty),
        sinceSum: added(next.sinceSum, row.total, row.qty),
        unexplained: next.unexplained + unexplained,
      });
      const asSum = (next: Reading): Reading => ({ ...next, sinceSum: NO_SUM, sums: new Set([...next.sums, at]) });
      if (!label) return asCost(reading);
      const sums = [reading.sinceSum, reading.all, ofTruck, items].flatMap((sum) => sum ?? []);
      const summed = sums.find((sum) => countOf(sum) > 0 && isSumOf(sum, row.total, 1));
      if (summed && !(label.isNamed && countOf(summed) === 1)) {
        matches.set(at, summed);
        const isConfirmed = reading.isDecided && [reading.sinceSum, reading.all].includes(summed) && !label.isNamed;
        const next = { ...reading, unexplained: reading.unexplained - (isConfirmed ? 1 : 0), isDecided: true };
        const isBareSum = label.says === 'nothing' && countOf(summed) > 1;
        return [asSum(next), asCost(next, isBareSum ? 1 : 0)];
      }
      if (label.says === 'sum' && row.day === 'none') {
        return { ...asSum(reading), unexplained: reading.unexplained + 1 };
      }
      return asCost(reading, label.says === 'nothing' ? 1 : 0);
    });
    if (!label) {
      const plate = truckOf(row);
      if (plate) ofTrucks.set(plate, added(ofTrucks.get(plate) ?? NO_SUM, row.total, row.qty));
    }
    if (readings.length > MOST_READINGS) {
      readings = readings.toSorted((a, b) => a.unexplained - b.unexplained).slice(0, MOST_READINGS);
    }
  }
  const least = Math.min(...readings.map(({ unexplained }) => unexplained));
  const best = readings.filter(({ unexplained }) => unexplained === least);
  const areDated = rows.some(({ day }) => day === 'own');
  const isLast = (at: number) => labels.slice(at + 1).every((label) => label !== null);
  return rows.map((row, at) => {
    if (sums.get(at) === 'open') return 'open';
    const label = labels[at];
    const asCosts = best.filter(({ sums }) => !sums.has(at)).length;
    if (!label || asCosts === best.length) return 'cost';
    const summed = matches.get(at);
    // A sum that is off, with a truck beside its word, may be what was paid for that truck.
    if (asCosts === 0) return summed || !label.plate ? 'sum' : 'open';
    if (!summed) return 'open';
    if (label.says === 'whole' && countOf(summed) > 1) return isLast(at) || areDated ? 'sum' : 'open';
    return kindByWords(row, label, summed, platesAbove(rows, at, countOf(summed)));
  });
}

/** Whatever it is called, it is as much as several rows right above it. */
export function mayBeSum(rows: readonly AmountRow[], at: number): boolean {
  const items = rows[at] && labelOfDoubtful(rows[at]) ? itemsAbove(rows, at) : null;
  return items !== null && countOf(items) > 1;
}

/** Null for a row that can only be a cost. */
function labelOfDoubtful(row: AmountRow): Label | null {
  if (row.day === 'own' || (row.day === 'merged' && row.hasOwnFacts)) return null;
  const label = labelOf(row);
  const saysSo =
    label.says === 'sum' ||
    (row.day === 'none' && label.says === 'whole') ||
    (row.day === 'merged' && label.says === 'maybe sum');
  return (row.day === 'merged' || row.hasOwnFacts) && !saysSo ? null : label;
}

/** Those of the rows that it would sum up. */
function platesAbove(rows: readonly AmountRow[], at: number, count: number): ReadonlySet<string> {
  const above = rows.slice(Math.max(0, at - count), at);
  return new Set(above.flatMap(({ cells }) => cells.map((cell) => plateNamedIn(cellText(cell))).filter(Boolean)));
}

function kindByWords(
  { qty, day }: AmountRow,
  { says, plate }: Label,
  summed: Sum,
  plates: ReadonlySet<string>,
): RowKind {
  if (says === 'sum') return 'sum';
  if (plate && plates.size > 0 && !plates.has(plate)) return 'cost';
  const isOfMany = countOf(summed) > 1;
  if (says === 'maybe sum' && (isOfMany || day === 'merged')) return isOfMany ? 'sum' : 'cost';
  if (isOfMany) return qty > 0 && isSame(qty, summed.qty) ? 'sum' : 'open';
  return says === 'something' || says === 'whole' ? 'cost' : 'open';
}

/** For each cost above a sum, by its place: what the sum states, and what the costs come to. */
export function totalsBelow(rows: readonly AmountRow[], kinds: readonly RowKind[]): ReadonlyMap<number, StatedTotal> {
  const totals = new Map<number, StatedTotal>();
  const ofTrucks = new Map<string, Sum>();
  let [all, sinceSum, ofColumn, last] = [NO_SUM, NO_SUM, NO_SUM, -1];
  for (const [at, row] of rows.entries()) {
    const { total, qty } = row;
    if (kinds[at] === 'sum') {
      // What was paid may have a column and a total of its own.
      const isProven =
        itemsAbove(rows, at) !== null ||
        [sinceSum, all, ofColumn, ofTrucks.get(labelOf(row).plate) ?? NO_SUM].some((sum) => isSumOf(sum, total, 1));
      // One in dollars, below costs in shillings, counts nothing.
      if (last >= 0 && total !== 0) totals.set(last, { stated: total, read: isProven ? total : all.into - all.out });
      sinceSum = NO_SUM;
    } else if (kinds[at] !== 'aside') {
      [all, sinceSum] = [added(all, total, qty), added(sinceSum, total, qty)];
      if (!row.isOfOther) ofColumn = added(ofColumn, total, qty);
      const plate = truckOf(row);
      ofTrucks.set(plate, added(ofTrucks.get(plate) ?? NO_SUM, total, qty));
      // A credit is no cost that could tell of it.
      if (total > 0) last = at;
    }
  }
  return totals;
}
