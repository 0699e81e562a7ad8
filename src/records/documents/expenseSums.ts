import { readCellPlate } from '../trucks/plates';
import type { StatedTotal } from './expenseFileRow';
import { removePlates } from './expenseRow';
import { cellText, isAmountDueLabel, isTotalLabel } from './sheetCells';
import type { SheetCell } from './workbookRows';

/** A row with an amount. It may be a cost, or the sum of other rows. */
export interface AmountRow {
  readonly total: number;
  readonly qty: number;
  /** `merged`: date and truck are the same as in the row above, maybe because the cells were merged. */
  readonly dateSource: 'own' | 'merged' | 'none';
  /** The row has a price or a document number. It is a sum only if its words say so. */
  readonly hasPriceOrNumber: boolean;
  /** Only the cells of this table, not those of a table beside it. */
  readonly cells: readonly SheetCell[];
}

/** `aside`: sums up the lines below it, or states an advance. `open`: may be a cost or a sum. */
export type AmountRowKind = 'cost' | 'sum' | 'aside' | 'open';

interface Sum {
  readonly total: number;
  readonly qty: number;
  readonly count: number;
}

/** One possible interpretation of the rows so far: which of the uncertain rows are sums. */
interface Reading {
  /** An earlier row equalled the rows above it. The next such row confirms the interpretation. */
  readonly isDecided: boolean;
  readonly all: Sum;
  readonly sinceSum: Sum;
  readonly unexplained: number;
  readonly sums: ReadonlySet<number>;
}

const NOTHING: Sum = { total: 0, qty: 0, count: 0 };
const START: Reading = { all: NOTHING, sinceSum: NOTHING, isDecided: false, unexplained: 0, sums: new Set() };
const MOST_READINGS = 60;

const added = (sum: Sum, { total, qty }: Pick<Sum, 'total' | 'qty'>): Sum => ({
  total: sum.total + total,
  qty: sum.qty + qty,
  count: sum.count + 1,
});
const isSame = (one: number, other: number) => Math.abs(one - other) < 1;

/** What the words of a row say. "TOTAL" beside a truck may be the name of a filling station. */
interface Label {
  readonly meaning: 'sum' | 'maybe sum' | 'owed' | 'whole' | 'nothing' | 'something';
  readonly plate: string;
  /** The row says what was paid for. Then equal amounts alone don't make it a sum. */
  readonly isNamed: boolean;
}

/** Words for the total of a whole table, as in "Total paid" or "Amount due". */
export const TABLE_TOTAL_WORDS = /\b(?:totals?|jumla|sum|due|payable)\b/i;

function labelOf({ cells }: AmountRow): Label {
  const texts = cells.map(cellText).filter((text) => /[a-z]/i.test(text));
  const plate = texts.map((text) => readCellPlate(text)).find(Boolean) ?? '';
  const isPlateSummed = texts.some((text) => readCellPlate(text) && isTotalLabel(removePlates(text)));
  const isSum = texts.some((text) => isTotalLabel(text) || /\btotal\W*$/i.test(text));
  const label = { plate, isNamed: false };
  if (isPlateSummed || (isSum && !plate)) return { ...label, meaning: 'sum' };
  if (isSum) return { ...label, meaning: 'maybe sum' };
  if (texts.some(isAmountDueLabel)) return { ...label, meaning: 'owed' };
  if (texts.some((text) => TABLE_TOTAL_WORDS.test(text))) return { ...label, meaning: 'whole' };
  if (texts.length === 0) return { ...label, meaning: 'nothing' };
  return { ...label, meaning: 'something', isNamed: texts.some((text) => /[a-z]{3}/i.test(removePlates(text))) };
}

const sumOf = (rows: readonly AmountRow[], of: 'total' | 'qty') => rows.reduce((sum, row) => sum + row[of], 0);

/** The words of each cell, without plates and figures. */
const cellWords = ({ cells }: AmountRow): readonly string[] =>
  cells.map((cell) =>
    removePlates(cellText(cell).toLowerCase())
      .replace(/[^a-z]+/g, ' ')
      .trim(),
  );

const wordsOf = (row: AmountRow): string => cellWords(row).filter(Boolean).join(' ');

const hasPlate = ({ cells }: AmountRow) => cells.some((cell) => readCellPlate(cellText(cell)));

/** Finds sums by name, such as a row "Tunduma" that equals all lines for Tunduma. */
export function findNamedSums(rows: readonly AmountRow[]): readonly number[] {
  const said = rows.map(wordsOf);
  const found = rows.flatMap((row, at) => {
    const words = said[at] ?? '';
    const isBare = row.dateSource === 'none' && !hasPlate(row) && words.length > 2;
    const named = isBare
      ? rows.filter(({ dateSource }, place) => dateSource !== 'none' && said[place]?.includes(words))
      : [];
    return named.length > 0 && isSame(sumOf(named, 'total'), row.total) ? { at, count: named.length } : [];
  });
  return found.some(({ count }) => count > 1) ? found.map(({ at }) => at) : [];
}

/**
 * Finds repeated sums, such as "sub" or "per truck". Each equals the lines since the previous one, and the table's
 * total or the litres confirm it.
 */
function sumsOfSameWords(rows: readonly AmountRow[]): ReadonlySet<number> {
  const places = new Map<string, number[]>();
  for (const [at, row] of rows.entries()) {
    const key = row.dateSource === 'none' ? wordsOf(row) : '';
    if (key) places.set(key, [...(places.get(key) ?? []), at]);
  }
  const isTotal = ({ dateSource, cells }: AmountRow) =>
    dateSource === 'none' && cells.some((cell) => TABLE_TOTAL_WORDS.test(cellText(cell)));
  const areSums = (same: readonly number[]) => {
    const parts = same.map((at, index) => rows.slice((same[index - 1] ?? -1) + 1, at));
    const areAll = (of: 'total' | 'qty') =>
      parts.every((part, index) => part.length > 0 && isSame(sumOf(part, of), rows[same[index] ?? -1]?.[of] ?? 0));
    if (same.length < 2 || !areAll('total')) return false;
    const lines = rows.filter((row, at) => !same.includes(at) && !isTotal(row));
    const isCounted = parts.some((part) => part.length > 1) && same.every((at) => (rows[at]?.qty ?? 0) > 0);
    return rows.some((row) => isTotal(row) && isSame(row.total, sumOf(lines, 'total'))) || (isCounted && areAll('qty'));
  };
  return new Set([...places.values()].filter(areSums).flat());
}

/** As in "TOTAL PUMA" or "Jumla ya Puma" (total of Puma). */
const TOTAL_OF = /^(?:(?:grand|sub) ?)?(?:totals?|jumla)(?: (?:ya|of|for))? (?=[a-z]{3})/;

interface TotalOfName {
  readonly meaning: 'sum' | 'maybe sum';
  /** The lines above with this name. */
  readonly lines: Sum;
}

/**
 * Finds totals of a name, such as "TOTAL PUMA" below the lines for "PUMA TUNDUMA", if the sum and the litres are those of
 * these lines. "TOTAL" is also a chain of filling stations, so "TOTAL TUNDUMA" may be a purchase. Only the full name
 * from the same column makes it a sum for certain.
 */
export function findTotalsOfNames(rows: readonly AmountRow[]): ReadonlyMap<number, TotalOfName> {
  const said = rows.map(cellWords);
  const found = new Map<number, TotalOfName>();
  for (const [at, row] of rows.entries()) {
    const column = said[at]?.findIndex((words) => TOTAL_OF.test(words)) ?? -1;
    const label = said[at]?.[column];
    if (!label || hasPlate(row)) continue;
    const name = label.replace(TOTAL_OF, '');
    const last = said.findLastIndex((cells, place) => found.has(place) && cells.includes(label));
    const isPart = (place: number) =>
      place > last && !found.has(place) && said[place]?.some((words) => words !== label && words.includes(name));
    const parts = rows.slice(0, at).flatMap((part, place) => (isPart(place) ? [{ part, place }] : []));
    const lines = parts.reduce((sum, { part }) => added(sum, part), NOTHING);
    if (lines.count === 0 || !isSame(lines.total, row.total) || ![0, lines.qty].includes(row.qty)) continue;
    const isNamed = label.startsWith('jumla') || parts.some(({ place }) => said[place]?.[column] === name);
    const isBare = row.dateSource !== 'own' && !row.hasPriceOrNumber;
    if (isNamed || isBare) found.set(at, { meaning: isNamed && isBare ? 'sum' : 'maybe sum', lines });
  }
  return found;
}

/** Separates costs from sums of the rows above them. If a row may be either, later totals decide, or else the words. */
export function classifyAmountRows(rows: readonly AmountRow[]): readonly AmountRowKind[] {
  const sums = sumsOfSameWords(rows);
  const ofNames = findTotalsOfNames(rows);
  const labels = rows.map((row, at): Label | null => {
    const meaning = sums.has(at) ? 'sum' : ofNames.get(at)?.meaning;
    return meaning ? { ...labelOf(row), meaning, isNamed: false } : labelOfDoubtful(row);
  });
  const matches = new Map<number, Sum>();
  let readings: readonly Reading[] = [START];
  const ofTrucks = new Map<string, Sum>();
  for (const [at, row] of rows.entries()) {
    const label = labels[at];
    const ofTruck = label && ofTrucks.get(label.plate);
    readings = readings.flatMap((reading): Reading | readonly Reading[] => {
      const asCost = (next: Reading, unexplained = 0): Reading => ({
        ...next,
        all: added(next.all, row),
        sinceSum: added(next.sinceSum, row),
        unexplained: next.unexplained + unexplained,
      });
      const asSum = (next: Reading): Reading => ({ ...next, sinceSum: NOTHING, sums: new Set([...next.sums, at]) });
      if (!label) return asCost(reading);
      const ofName = ofNames.get(at)?.lines;
      const sums = [reading.sinceSum, reading.all, ...(ofTruck ? [ofTruck] : []), ...(ofName ? [ofName] : [])];
      const summed = sums.find(({ total, count }) => count > 0 && isSame(total, row.total));
      if (summed) {
        matches.set(at, summed);
        const isConfirmed = reading.isDecided && summed !== ofTruck && !label.isNamed;
        const next = { ...reading, unexplained: reading.unexplained - (isConfirmed ? 1 : 0), isDecided: true };
        const isBareSum = label.meaning === 'nothing' && summed.count > 1;
        return [asSum(next), asCost(next, isBareSum ? 1 : 0)];
      }
      if (label.meaning === 'sum' && row.dateSource === 'none') {
        return { ...asSum(reading), unexplained: reading.unexplained + 1 };
      }
      return asCost(reading, label.meaning === 'nothing' ? 1 : 0);
    });
    if (!label) {
      const plate = labelOf(row).plate;
      if (plate) ofTrucks.set(plate, added(ofTrucks.get(plate) ?? NOTHING, row));
    }
    if (readings.length > MOST_READINGS) {
      readings = readings.toSorted((a, b) => a.unexplained - b.unexplained).slice(0, MOST_READINGS);
    }
  }
  const least = Math.min(...readings.map(({ unexplained }) => unexplained));
  const best = readings.filter(({ unexplained }) => unexplained === least);
  const areDated = rows.some(({ dateSource }) => dateSource === 'own');
  const isLast = (at: number) => labels.slice(at + 1).every((label) => label !== null);
  return rows.map((row, at) => {
    const label = labels[at];
    const asCosts = best.filter(({ sums }) => !sums.has(at)).length;
    if (!label || asCosts === best.length) return 'cost';
    const summed = matches.get(at);
    // A sum that doesn't match and names a truck may be that truck's cost.
    if (asCosts === 0) return summed || !label.plate ? 'sum' : 'open';
    if (!summed) return 'open';
    if (label.meaning === 'whole' && summed.count > 1) return isLast(at) || areDated ? 'sum' : 'open';
    return kindByWords(row, label, summed, platesAbove(rows, at, summed.count));
  });
}

/** Null if the row can only be a cost. */
function labelOfDoubtful(row: AmountRow): Label | null {
  if (row.dateSource === 'own' || (row.dateSource === 'merged' && row.hasPriceOrNumber)) return null;
  const label = labelOf(row);
  const saysSo = label.meaning === 'sum' || (row.dateSource === 'merged' && label.meaning === 'maybe sum');
  return (row.dateSource === 'merged' || row.hasPriceOrNumber) && !saysSo ? null : label;
}

function platesAbove(rows: readonly AmountRow[], at: number, count: number): ReadonlySet<string> {
  const above = rows.slice(Math.max(0, at - count), at);
  return new Set(above.flatMap(({ cells }) => cells.map((cell) => readCellPlate(cellText(cell))).filter(Boolean)));
}

function kindByWords(
  { qty, dateSource }: AmountRow,
  { meaning, plate }: Label,
  summed: Sum,
  plates: ReadonlySet<string>,
): AmountRowKind {
  if (meaning === 'sum' || meaning === 'owed') return 'sum';
  if (plate && plates.size > 0 && !plates.has(plate)) return 'cost';
  const isOfMany = summed.count > 1;
  if (meaning === 'maybe sum' && (isOfMany || dateSource === 'merged')) return isOfMany ? 'sum' : 'cost';
  if (isOfMany) return qty > 0 && isSame(qty, summed.qty) ? 'sum' : 'open';
  return meaning === 'something' || meaning === 'whole' ? 'cost' : 'open';
}

/** The stated sum and the one that we have read, by the index of the last cost above them. */
export function findStatedTotals(
  rows: readonly Pick<AmountRow, 'total'>[],
  kinds: readonly AmountRowKind[],
): ReadonlyMap<number, StatedTotal> {
  const totals = new Map<number, StatedTotal>();
  let [all, sinceSum, costs, last] = [0, 0, 0, -1];
  for (const [at, { total }] of rows.entries()) {
    if (kinds[at] === 'sum') {
      // The sum may leave out credits, if these have a column of their own.
      const read = [sinceSum, costs].find((sum) => isSame(sum, total)) ?? all;
      if (last >= 0) totals.set(last, { stated: total, read });
      sinceSum = 0;
    } else if (kinds[at] !== 'aside') {
      [all, sinceSum, costs] = [all + total, sinceSum + total, costs + Math.max(0, total)];
      // The sum is shown with a cost, never with a credit.
      if (total > 0) last = at;
    }
  }
  return totals;
}
