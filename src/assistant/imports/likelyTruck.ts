import type { JsonRecord } from '@/core/json/jsonRecord';
import { dateInRouteRange } from '@/records/invoices/route-invoices/invoiceRouteMatch';
import { levenshtein } from '@/records/matching/editDistance';
import { formatSystemTruckPlate, normTruckPlate, truckPlatesMatch } from '@/records/trucks/plates';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { findDateRanges } from '../reading/readReplyDate';
import { platesIn } from '../reading/readReplyPlate';
import type { ExpenseImportRow, ExpenseImportSession } from './importTypes';
import { createTripFinder, findTripsOfTruck, readLinePlate, routePlate } from './routeResolution';

const inOrder = (plate: string) => [...plate].sort().join('');

/** True if one character differs, or two have changed places. */
function isSlip(written: string, known: string): boolean {
  const edits = levenshtein(written, known, 2);
  return edits === 1 || (edits === 2 && inOrder(written) === inOrder(known));
}

const findTripsOfSimilarTrucks = createTripFinder(isSlip);

const PART = /^(?:T\s?)?(\d{3})?\s?([A-Z]{3})?\s?(\d{3})?$/i;

/** Completes a part of a plate, such as "945". If several trucks have it, proposes those on a trip that day. */
export function withCompletePlate(row: ExpenseImportRow, routes: readonly JsonRecord[]): ExpenseImportRow {
  const { truckHint, expenseDate } = row.file;
  const parts = readLinePlate(row.file) ? [] : (PART.exec(truckHint.trim())?.slice(1).filter(Boolean) ?? []);
  if (parts.length === 0) return row;
  const own = routes.filter((route) => parts.every((part) => routePlate(route).includes(part.toUpperCase())));
  const platesOf = (each: readonly JsonRecord[]) => [
    ...new Set(each.map((route) => formatSystemTruckPlate(routePlate(route)))),
  ];
  const [only, another] = platesOf(own);
  if (only && !another) return { ...row, truckLabel: only, file: { ...row.file, truckHint: only } };
  const onTheirWay = platesOf(own.filter((route) => dateInRouteRange(expenseDate, route)));
  const [likely, other] = onTheirWay;
  if (other) return { ...row, possibleTrucks: onTheirWay };
  return likely ? { ...row, likelyTruck: likely } : row;
}

/** For the unknown plate "T 816 DVQ", proposes "T 816 DQV" if that truck was on a trip that day. */
export function withLikelyTruck(row: ExpenseImportRow, routes: readonly JsonRecord[]): ExpenseImportRow {
  const written = normTruckPlate(readLinePlate(row.file));
  if (!written) return row;
  const { likelyTruck: _, ...known } = row;
  if (findTripsOfTruck(routes, written).length > 0) return known;
  const near = findTripsOfSimilarTrucks(routes, written).filter((route) =>
    dateInRouteRange(row.file.expenseDate, route),
  );
  const [only, another] = new Set(near.map((route) => formatSystemTruckPlate(routePlate(route))));
  return only && !another ? { ...known, likelyTruck: only } : known;
}

/** "Ni DGX kama ilivyo kwenye risiti" (it's DGX, as on the receipt) chooses one of the proposed trucks. */
function lineOfPossibleTruck(words: string, { rows }: ExpenseImportSession): string | null {
  const said: readonly string[] = words.toUpperCase().match(/[A-Z]+|\d+/g) ?? [];
  const [only, another] = rows.flatMap(({ possibleTrucks = [], file }, at) => {
    const isCommon = (part: string) => possibleTrucks.every((truck) => truck.includes(part));
    const isSaid = (truck: string) => truck.split(' ').some((part) => said.includes(part) && !isCommon(part));
    return readLinePlate(file) ? [] : possibleTrucks.filter(isSaid).map((truck) => `mstari ${at + 1} lori ${truck}`);
  });
  return only && !another ? only : null;
}

const ONLY_TELLS =
  /^(?:\W*(?:hapana|ni|ilikuwa|sawa|sawasawa|na|ya|za|kwa|tarehe|siku|lori|gari|tsh|tzs|sh|shilingi|kwetu|zetu|yetu|hela|pesa|it|is|was|on|the|date|truck|about|same|as|tu|only)\b)*\W*$/i;

/** "Ni T 977 DCF" (it's T 977 DCF) or "ya tarehe 19" (of the 19th) completes the only line of a file. */
function lineOfLack(words: string, { rows: [row, another] }: ExpenseImportSession): string | null {
  if (!row || another) return null;
  const { file, status, unknownPlate } = row;
  const [plate, other] = platesIn(words);
  const lacksTruck = status === 'missing_route' && (!readLinePlate(file) || readLinePlate(file) === unknownPlate);
  if (plate && !other) return lacksTruck && ONLY_TELLS.test(words.replace(plate, '')) ? `mstari 1 lori ${plate}` : null;
  const [day, second] = findDateRanges(words);
  const isDay = day && !second && ONLY_TELLS.test(words.slice(0, day.from) + words.slice(day.to));
  if (isDay) return file.doubt === 'no day' ? `mstari 1 tarehe ${day.day}` : null;
  const [money, more] = readMentionedAmounts(words);
  // A smaller amount than the foreign one is an exchange rate, and not the total.
  const isTotal = money?.value && !more && file.currency && money.value > file.total;
  const isOnlyMoney = isTotal && ONLY_TELLS.test(words.slice(0, money.from) + words.slice(money.to));
  return isOnlyMoney ? `mstari 1 jumla ${money.value}` : null;
}

/** "Ndiyo, ni T 816 DQV" (yes, it's T 816 DQV) becomes a command for the line with that truck. */
export function truckReplyToCommand(words: string, open: ExpenseImportSession): string | null {
  const ofPossible = lineOfPossibleTruck(words, open) ?? lineOfLack(words, open);
  if (ofPossible) return ofPossible;
  const { rows } = open;
  const [plate, other] = platesIn(words);
  const asked = rows.flatMap(({ likelyTruck }, at) =>
    plate && likelyTruck && truckPlatesMatch(plate, likelyTruck) ? [at + 1] : [],
  );
  const isOnlyPlate = plate !== undefined && /^(?:(?:ni|lori|gari|is|it's)\s+)*\W*$/i.test(words.replace(plate, ''));
  return isOnlyPlate && !other && asked.length === 1 ? `mstari ${asked[0]} lori ${plate}` : null;
}
