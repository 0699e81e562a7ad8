import type { BookedExpense, ExpenseImportRow } from '@/assistant/imports/importTypes';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';

/** What costs come to in the books, in shillings. */
export interface UsualCosts {
  /** The dearest of all. */
  readonly most: number;
  /** By the name of their type, what is in the middle, and the cheapest. */
  readonly ofTypes: Readonly<Record<string, { readonly middle: number; readonly least: number }>>;
}

type Costs = readonly Pick<BookedExpense, 'typeName' | 'total'>[];

/** Fewer tell nothing of what is usual. */
const [LEAST_COSTS, LEAST_OF_TYPE] = [30, 8];

export function usualCosts(costs: Costs): UsualCosts | undefined {
  if (costs.length < LEAST_COSTS) return undefined;
  const totals = new Map<string, number[]>();
  for (const { typeName, total } of costs) {
    const ofType = totals.get(typeName);
    if (ofType) ofType.push(total);
    else totals.set(typeName, [total]);
  }
  const known = [...totals].filter(([typeName, all]) => typeName !== '' && all.length >= LEAST_OF_TYPE);
  const usualOf = (all: readonly number[]) => {
    const sorted = all.toSorted((a, b) => a - b);
    return { middle: sorted[Math.floor(all.length / 2)] ?? 0, least: sorted[0] ?? 0 };
  };
  return {
    most: costs.reduce((most, { total }) => Math.max(most, total), 0),
    ofTypes: Object.fromEntries(known.map(([typeName, all]) => [typeName, usualOf(all)])),
  };
}

/** A parking fee of a million has another currency, or too many zeros. */
const TIMES_USUAL = 100;
/** An engine may well cost more than anything before it. */
const TIMES_MOST = 3;
/** "Diesel 3,060" is what a litre costs. A patched tube is a fiftieth of a tyre, and yet no mistake. */
const TIMES_BELOW = 60;

function isBeyond({ file, expenseTypeLabel }: ExpenseImportRow, { most, ofTypes }: UsualCosts): boolean {
  const { middle = 0, least = 0 } = ofTypes[expenseTypeLabel] ?? {};
  const isAbove = file.total > most * TIMES_MOST || (middle > 0 && file.total >= middle * TIMES_USUAL);
  // Trucks fill up for more than the office's motorcycle.
  const isOfTruck = plateOfLine(file) !== '';
  return isAbove || (isOfTruck && file.total > 0 && file.total * TIMES_BELOW <= least);
}

/** Whatever has made it so dear or cheap, a cost far from those of the books waits until its user says that it is right. */
export function withBeyondUsualAsked(row: ExpenseImportRow, usual: UsualCosts | undefined): ExpenseImportRow {
  const { doubt, ...file } = row.file;
  const isOpen = doubt === undefined || doubt === 'beyond usual';
  if (!isOpen || row.isBooked || row.order) return row;
  const isAsked = usual && !file.currency && row.sureOf !== file.total && isBeyond(row, usual);
  if (isAsked) return { ...row, file: { ...file, doubt: 'beyond usual' } };
  return doubt ? { ...row, file } : row;
}
