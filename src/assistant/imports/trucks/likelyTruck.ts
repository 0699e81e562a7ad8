import { isTown } from '@/assistant/answers/logistics/places';
import { type ExpenseImportRow, type ExpenseImportSession, lineAt } from '@/assistant/imports/importTypes';
import { payerNamed } from '@/assistant/imports/payers/linePayer';
import { lacksPayer, possiblePayers } from '@/assistant/imports/payers/paymentKnown';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { dateInRouteRange } from '@/records/invoices/route-invoices/invoiceRouteMatch';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { levenshtein } from '@/records/matching/editDistance';
import { formatSystemTruckPlate, normTruckPlate, truckPlatesMatch } from '@/records/trucks/plates';
import { truckPulling } from '@/records/trucks/pulledTrailers';
import { plateOfLine, readTripText, routePlate } from './routeResolution';

const inOrder = (plate: string) => [...plate].sort().join('');

/** One character differs, or two have changed places. */
function isSlip(written: string, known: string): boolean {
  const edits = levenshtein(written, known, 2);
  return edits === 1 || (edits === 2 && inOrder(written) === inOrder(known));
}

const PART = /^(?:T\s?)?(\d{3})?\s?([A-Z]{3})?\s?(\d{3})?$/i;

/** "T 810 DV", at the edge of a photo */
const CUT = /^T\d{3}[A-Z]{1,2}$/;

/** "DQV", "945": what people write where it names one truck alone. Of several, the one that was on its way is likely. */
export function withWholePlate(row: ExpenseImportRow, routes: readonly JsonRecord[]): ExpenseImportRow {
  const { truckHint, expenseDate } = row.file;
  const cut = CUT.exec(normTruckPlate(truckHint)) ?? [];
  const parts = plateOfLine(row.file) ? cut : (PART.exec(truckHint.trim())?.slice(1).filter(Boolean) ?? []);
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

const WITHOUT_T = /(?<![\p{L}\d])(\d{3}) ?([A-Z]{3})(?![\p{L}\d])/gu;

/** "Kuchomelea tailgate 506 DAK": without its T, too, it is the plate of a truck that the company has. */
export function withPlateInWords(line: ExpenseFileRow, isTruck: (plate: string) => boolean): ExpenseFileRow {
  if (plateOfLine(line)) return line;
  const plates = [...line.description.matchAll(WITHOUT_T)].map(([, digits, letters]) => `T ${digits} ${letters}`);
  const [only, another] = new Set(plates.filter(isTruck));
  return only && !another ? { ...line, truckHint: only } : line;
}

/** "T 403 DGH fan belt, T 221 DVF fan belt", for one amount: the trucks that share it, where there are several. */
export function trucksSharing(line: ExpenseFileRow, isTruck: (plate: string) => boolean): readonly string[] {
  const { truckHint, trailerHint = '', description, doubt } = line;
  if (doubt) return [];
  const inWords = platesIn(description).map((plate) => formatSystemTruckPlate(plate));
  const named = inWords.includes(truckHint) ? inWords : [];
  return [...new Set([truckHint, trailerHint, ...named])].filter(isTruck);
}

/** A tyre shop may write the trailer down: its costs are those of the truck that pulls it. */
export function withTruckOfTrailer(line: ExpenseFileRow, trucks: readonly JsonRecord[]): ExpenseFileRow {
  const trailerHint = plateOfLine(line);
  const truckHint = truckPulling(trailerHint, trucks);
  return truckHint ? { ...line, truckHint, trailerHint } : line;
}

/** "T 816 DVQ" is no truck; that day "T 816 DQV" was on its way, and nothing else that is written nearly so. */
export function withLikelyTruck(row: ExpenseImportRow, routes: readonly JsonRecord[]): ExpenseImportRow {
  const written = normTruckPlate(plateOfLine(row.file));
  if (!written) return row;
  const { likelyTruck: _, ...known } = row;
  if (routes.some((route) => truckPlatesMatch(written, routePlate(route)))) return known;
  const near = routes.filter(
    (route) => isSlip(written, normTruckPlate(routePlate(route))) && dateInRouteRange(row.file.expenseDate, route),
  );
  const [only, another] = new Set(near.map((route) => formatSystemTruckPlate(routePlate(route))));
  return only && !another ? { ...known, likelyTruck: only } : known;
}

/** "Ni T 103 DQC?": those that a line without a truck of the company may be of. */
export function trucksAskedFor(row: ExpenseImportRow): readonly string[] {
  const { likelyTruck, possibleTrucks = [], file, status, isSkipped } = row;
  if (isSkipped) return [];
  if (likelyTruck) return status === 'missing_route' ? [likelyTruck] : [];
  return plateOfLine(file) ? [] : possibleTrucks;
}

/** "Samahani, ni DGX kama ilivyo kwenye risiti": one of the trucks that were asked about. */
function lineOfPossibleTruck(words: string, { rows }: ExpenseImportSession): string | null {
  const said: readonly string[] = words.toUpperCase().match(/[A-Z]+|\d+/g) ?? [];
  const [only, another] = rows.flatMap(({ possibleTrucks = [], file }, at) => {
    const isCommon = (part: string) => possibleTrucks.every((truck) => truck.includes(part));
    const isSaid = (truck: string) => truck.split(' ').some((part) => said.includes(part) && !isCommon(part));
    return plateOfLine(file)
      ? []
      : possibleTrucks.filter(isSaid).map((truck) => `mstari ${lineAt(rows, at)} lori ${truck}`);
  });
  return only && !another ? only : null;
}

const ONLY_TELLS = new RegExp(
  wrapped`
    ^(?:
      \W*(?:
        hapana|ni|ilikuwa|sawa|sawasawa|na|ya|za|kwa|tarehe|siku|lori|gari|tsh|tzs|sh|shilingi|kwetu|zetu|yetu|hela|
        pesa|it|it['’]?s|is|was|on|the|date|truck|about|same|as|tu|only|ile|hiyo|that|one|of
      )\b
    )*\W*$
  `,
  'i',
);

/** "Ilitoka operations", "from our Selcom": whichever account that is, it answers what has paid. */
const FROM_WHERE =
  /^\W*(?:(?:(?:i|zi|ya)(?:me|li))?toka|kutoka|(?:i|zi|ya)(?:me|li)lipwa (?:na|kutoka)|from|paid (?:by|from))\s+(?:(?:kwenye|kwa|akaunti ya|our)\s+)*(\D+)$/iu;

const PLATE_PART = /(?<![\p{L}\d.,])(?:[A-Z]{3}|(?<=(?:ni|ya|lori|gari)\s)[a-z]{3}(?=\W*$))(?![\p{L}\d]|[.,]\d)/gu;

/** "Ni DPT": the truck of a single line that has none, once the books say whose letters these are. */
function lineOfLetters(words: string, { rows }: ExpenseImportSession): string | null {
  const [row, another] = rows;
  const [letters = '', other] = words.match(PLATE_PART) ?? [];
  const isLacking = row && !another && row.status === 'missing_route' && !plateOfLine(row.file);
  const isOnly = letters && !other && ONLY_TELLS.test(words.replace(letters, '')) && !ONLY_TELLS.test(letters);
  return isLacking && isOnly && !isTown(letters) ? `mstari ${lineAt(rows, 0)} lori ${letters.toUpperCase()}` : null;
}

/** "Ni T 977 DCF", "ya tarehe 19", "ya Dar", "sawa na 55,000 ya kwetu": what a single line of a file lacks. */
function lineOfLack(words: string, { rows, payers }: ExpenseImportSession): string | null {
  const [row, another] = rows;
  const line = `mstari ${lineAt(rows, 0)}`;
  if (!row || another) return null;
  const { file, status, unknownPlate } = row;
  const till = payerNamed(possiblePayers(row, payers), words);
  const source = lacksPayer(row) ? FROM_WHERE.exec(words)?.[1] : undefined;
  if (till ?? source) return `${line} malipo ${till?.label ?? source}`;
  const [plate, other] = platesIn(words);
  const lacksTruck = status === 'missing_route' && (!plateOfLine(file) || plateOfLine(file) === unknownPlate);
  if (plate && !other) return lacksTruck && ONLY_TELLS.test(words.replace(plate, '')) ? `${line} lori ${plate}` : null;
  const [day, second] = dayPlacesIn(words);
  const isDay = day && !second && ONLY_TELLS.test(words.slice(0, day.from) + words.slice(day.to));
  if (isDay) return file.doubt === 'no day' ? `${line} tarehe ${day.day}` : null;
  const [money, more] = readNamedAmounts(words);
  // Less than the foreign sum is its rate.
  const isTotal = money?.value && !more && file.currency && money.value > file.total;
  const isOnlyMoney = isTotal && ONLY_TELLS.test(words.slice(0, money.from) + words.slice(money.to));
  return isOnlyMoney ? `${line} jumla ${money.value}` : null;
}

const IS_ON_TRIP = new RegExp(
  wrapped`
    ^\W*(?:
      (?:
        t|\d{3}|ni|ile|hi(?:i|yo)|[ywlz]a|lori|gari|(?:i|li)li[kpy]o|(?:i|li|yu)[kp]o|inayo\p{L}+|inaenda|sasa|hivi|huko|pale|kwa|mteja|
        safari|trip|it|is|it['’]s|the|one|that|which|truck|now|at|in|of|for|going|to
      )\s+
    )+
  `,
  'iu',
);

/** "T 103 ni ile iliyo Morogoro", "ya Umoja Relief": of the trucks that were asked about, the one on whose trip that stands. */
export function lineOfTruckOnTrip(words: string, { rows, routesCatalog }: ExpenseImportSession): string | null {
  const said = normalizeAssistantText(words.replace(IS_ON_TRIP, '')).replace(/(?:\s+(?:sasa|hivi|now))*\W*$/, '');
  const tellsSo = (truck: string) =>
    routesCatalog.some(
      (route) =>
        truckPlatesMatch(truck, routePlate(route)) &&
        dateInRouteRange(businessDay(), route) &&
        ` ${normalizeAssistantText(readTripText(route))} `.includes(` ${said} `),
    );
  const [only, another] = rows.flatMap((row, at) =>
    // What has paid is asked first: "ya Tunduma" may be a till.
    (lacksPayer(row) || said.length < 3 ? [] : trucksAskedFor(row).filter(tellsSo)).map(
      (truck) => `mstari ${lineAt(rows, at)} lori ${truck}`,
    ),
  );
  return only && !another ? only : null;
}

/** "Ndiyo, ni T 816 DQV": of the only line that was asked about it. */
export function lineOfLikelyTruck(words: string, open: ExpenseImportSession): string | null {
  const ofPossible = lineOfPossibleTruck(words, open) ?? lineOfLetters(words, open) ?? lineOfLack(words, open);
  if (ofPossible) return ofPossible;
  const { rows } = open;
  const [plate, other] = platesIn(words);
  const asked = rows.flatMap(({ likelyTruck }, at) =>
    plate && likelyTruck && truckPlatesMatch(plate, likelyTruck) ? [lineAt(rows, at)] : [],
  );
  const isOnlyPlate = plate !== undefined && /^(?:(?:ni|lori|gari|is|it's)\s+)*\W*$/i.test(words.replace(plate, ''));
  return isOnlyPlate && !other && asked.length === 1 ? `mstari ${asked[0]} lori ${plate}` : null;
}
