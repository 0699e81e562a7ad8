import { normTruckPlate } from '../trucks/plates';
import type { ExpenseFileRow } from './expenseFileRow';
import { cellAmount } from './sheetCells';

const PLATE = /\bT ?\d{3} ?[A-Z]{3}\b/gi;
const FIGURE = /(?<![\w/.-])(?:\d{1,3}(?:,\d{3})+(?:\.\d+)?|\d{1,3}(?: \d{3})+(?![,.\d])|\d+(?:\.\d+)?k?)(?![\w/-])/gi;
/** An amount of money. A short number such as "1267" may be that of a trip. */
const IS_MONEY = /\d[, ]\d{3}|\dk$|\d{5}/i;
const THOUSANDS = 1000;

interface Read {
  readonly amounts: ReadonlySet<number>;
  readonly sum: number;
}

function readOf(rows: readonly ExpenseFileRow[]): ReadonlyMap<string, Read> {
  const trucks = new Map<string, ExpenseFileRow[]>();
  for (const row of rows) {
    for (const plate of new Set([row.truckHint, row.trailerHint, ...(row.truckChoices ?? [])].map(normTruckPlate))) {
      if (plate) trucks.set(plate, [...(trucks.get(plate) ?? []), row]);
    }
  }
  return new Map(
    [...trucks].map(([plate, own]) => [
      plate,
      {
        amounts: new Set(own.flatMap(({ total, unitPrice }) => [total, unitPrice, total / THOUSANDS].map(Math.round))),
        sum: own.reduce((sum, { total }) => sum + total, 0),
      },
    ]),
  );
}

/** Lines with a truck that belong to no cost. The user sees them, so that no truck is forgotten. */
export function findUnreadTruckLines(texts: readonly string[], rows: readonly ExpenseFileRow[]): readonly string[] {
  const read = readOf(rows);
  const credits = new Set(rows.flatMap(({ credits = [] }) => credits.map(({ total }) => Math.round(total))));
  return texts.filter((text) => {
    const plates = (text.match(PLATE) ?? []).map(normTruckPlate);
    if (plates.length === 0) return false;
    const known = plates.flatMap((plate) => read.get(plate) ?? []);
    if (known.length === 0) return true;
    const figures = text.replace(PLATE, ' ').match(FIGURE) ?? [];
    const sizes = figures.map((figure) => Math.round(cellAmount(figure)));
    const isRead = (size: number) =>
      credits.has(size) || known.some(({ amounts, sum }) => amounts.has(size) || Math.abs(sum - size) < 1);
    // The amount may be printed in two parts: the price without VAT, and the VAT.
    const isCost = sizes.some((one, at) => isRead(one) || sizes.slice(at + 1).some((other) => isRead(one + other)));
    return !isCost && figures.some((figure) => IS_MONEY.test(figure));
  });
}
