import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { cellAmount } from '@/records/documents/sheets/sheetCells';
import { normTruckPlate } from '@/records/trucks/plates';

const MOST_SHARED = 0.2;
const PLATE = /\bT ?\d{3} ?[A-Z]{3}\b/gi;
const FIGURE =
  /(?<![\w/.]|[\w/.]-)(?:\d{1,3}(?:,\d{3})+(?:\.\d+)?|\d{1,3}(?: \d{3})+(?![,.\d])|\d+(?:\.\d+)?k?)(?![\w/-])/gi;
/** "1267" may be the number of a trip. */
const IS_MONEY = /\d[, ]\d{3}|\dk$|\d{5}/i;
const THOUSANDS = 1000;

export const plainWords = (text: string) => text.replace(/[^\p{L}\d]+/gu, ' ').trim();

/** What was read of a line: a cost, or an invoice. */
type ReadRow = Pick<ExpenseFileRow, 'total' | 'description'> & Partial<ExpenseFileRow>;

interface Read {
  readonly amounts: ReadonlySet<number>;
  readonly sum: number;
}

function readOf(rows: readonly ReadRow[]): ReadonlyMap<string, Read> {
  const trucks = new Map<string, ReadRow[]>();
  for (const row of rows) {
    for (const plate of new Set([row.truckHint, row.trailerHint, ...(row.truckChoices ?? [])].map(normTruckPlate))) {
      if (plate) trucks.set(plate, [...(trucks.get(plate) ?? []), row]);
    }
  }
  return new Map(
    [...trucks].map(([plate, own]) => [
      plate,
      {
        amounts: new Set(
          own.flatMap(({ total, unitPrice, qty, takenBack }) =>
            [total, unitPrice ?? total, qty ?? 1, total / THOUSANDS, takenBack?.total ?? total].map(Math.round),
          ),
        ),
        sum: own.reduce((sum, { total, doubt }) => (doubt === 'sum' ? sum : sum + total), 0),
      },
    ]),
  );
}

/**
 * The lines of a file that name a truck and are none of the costs that were read from it, nor what they come to: however a
 * file is laid out, none of its trucks is lost without a word.
 */
export function linesUnread(texts: readonly string[], rows: readonly ReadRow[]): readonly string[] {
  const read = readOf(rows);
  const credits = new Set(rows.flatMap(({ credits = [] }) => credits.map(({ total }) => Math.round(total))));
  // "Driver: Frank Makame, truck: T 810 DVD", above costs without a truck of their own, is said of them.
  const heads = rows.flatMap(({ truckHint, letterhead }) => (truckHint || !letterhead ? [] : plainWords(letterhead)));
  return texts.filter((text) => {
    const plates = (text.match(PLATE) ?? []).map(normTruckPlate);
    if (plates.length === 0 || heads.some((head) => head.includes(plainWords(text)))) return false;
    const known = plates.flatMap((plate) => read.get(plate) ?? []);
    const figures = text.replace(PLATE, ' ').match(FIGURE) ?? [];
    // "CANCELLED 0" has cost nothing.
    const isNothing = Number(figures.at(-1)) === 0 && !figures.some((figure) => IS_MONEY.test(figure));
    if (known.length === 0) return !isNothing;
    const sizes = figures.map((figure) => Math.round(cellAmount(figure)));
    const isRead = (size: number) =>
      credits.has(size) || known.some(({ amounts, sum }) => amounts.has(size) || Math.abs(sum - size) < 1);
    // What it is without VAT may stand beside the VAT.
    const isCost = sizes.some((one, at) => isRead(one) || sizes.slice(at + 1).some((other) => isRead(one + other)));
    // A share of the VAT or of a discount below is in its total.
    const isShared = rows.some(
      ({ description, total }) =>
        text.includes(description) && sizes.some((size) => Math.abs(size - total) <= total * MOST_SHARED),
    );
    return !isCost && !isShared && figures.some((figure) => IS_MONEY.test(figure));
  });
}
