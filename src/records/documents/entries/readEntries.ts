import { currenciesIn } from '@/core/money/namedCurrency';
import { currencyOfHead } from '@/records/documents/amounts/headCurrency';
import { sectionIn } from '@/records/documents/columns/rowWords';
import { BARE_DAY } from '@/records/documents/sheets/sheetDays';
import { costKindIn } from '../../expenses/costKind';
import { normTruckPlate, plateNamedIn } from '../../trucks/plates';
import { type ExpenseFileRow, wholeFigures, withCredits } from '../expenseFileRow';
import { isLitrePrice } from '../fuelWords';
import { cellsDown } from './cellsDown';
import { daysOfLines } from './daysOfLines';
import { MOST_LINES, type Piece, type PieceKind, piecesIn, wordsBetween } from './linePieces';

/** A line, or that part of it which is about one truck. */
interface Part {
  readonly line: number;
  readonly pieces: readonly Piece[];
  readonly words: string;
}

/** What leads up to an amount: all that stands between it and the one before. */
interface Entry {
  readonly line: number;
  readonly parts: readonly Part[];
  readonly section: string;
  readonly total: number;
  readonly money: Piece;
  readonly qty: number;
  readonly unitPrice: number;
}

const isSame = (one: number, other: number) => Math.abs(one - other) < 1;
const sumOf = (entries: readonly Entry[]) => entries.reduce((sum, { total }) => sum + total, 0);
const ofKind = (parts: readonly Part[], kind: PieceKind) =>
  parts.flatMap(({ pieces }) => pieces.filter((piece) => piece.kind === kind));

/** "150 L, 180", below "litres at 1.20 usd": the price that stands elsewhere proves that a small figure is money. */
function withPriced(pieces: readonly Piece[], prices: readonly Piece[]): readonly Piece[] {
  const counts = pieces.filter(({ kind }) => kind === 'count');
  return pieces.map((piece) => {
    const price = prices.find((each) => counts.some(({ value }) => isSame(value * each.value, piece.value)));
    return piece.kind === 'figure' && price ? { ...piece, kind: 'money', currency: price.currency } : piece;
  });
}

/** "T 105 DYL 120L = 374,400 / T 928 DVC 100L = 312,000": behind an amount, the next truck begins another one. */
function partsOf(text: string, line: number, prices: readonly Piece[]): readonly Part[] {
  const starts = [0];
  let hasMoney = false;
  for (const { kind, at } of piecesIn(text)) {
    if (kind === 'truck' && hasMoney) starts.push(at);
    hasMoney = kind === 'money' || (hasMoney && kind !== 'truck');
  }
  return starts.map((from, at) => {
    const own = text.slice(from, starts[at + 1]);
    const pieces = withPriced(piecesIn(own), prices);
    return { line, pieces, words: wordsBetween(own, pieces) };
  });
}

type Amount = Pick<Entry, 'total' | 'money' | 'qty' | 'unitPrice'>;

/** The one that counts: a product proves it, or it is the only one. */
function amountOf(parts: readonly Part[]): Amount | null {
  const [counts, prices] = [ofKind(parts, 'count'), ofKind(parts, 'price')];
  const money = ofKind(parts.slice(-1), 'money');
  for (const { value: qty } of counts) {
    for (const price of [...prices, ...money]) {
      const unitPrice = price.value;
      const total = money.find((each) => each !== price && isSame(each.value, qty * unitPrice));
      if (total) return { total: total.value, money: total, qty, unitPrice };
    }
  }
  const [only, another] = money;
  if (!only || another) return null;
  // "120L = 374,400"
  const litres = counts.find(({ value }) => isLitrePrice(only.value / value, only.currency));
  const qty = litres?.value ?? 1;
  return { total: only.value, money: only, qty, unitPrice: only.value / qty };
}

/** Tax, discounts and what was given or paid change what others cost: tables know how. */
const NO_COST =
  /\b(?:vat|kodi|discount|punguzo|balance|salio|baki|advance|(?:ali|nili)pewa|received|paid|(?:ame|tume|ime|zime)lipwa?|\w*rudish\w*)\b/i;

const SAYS_SUM = /^(?:jumla|totals?|sub ?total|jml|zote|all|due)\b/i;

/** Does an amount without a truck sum up those above it? */
function isSum({ total, parts }: Entry, since: readonly Entry[], all: readonly Entry[], credits: number): boolean {
  const own = parts.slice(-1);
  if (ofKind(own, 'truck').length > 0 || ofKind(own, 'day').length > 0) return false;
  const words = own.map((part) => part.words).join(' ');
  // "Jumla Fundi" sums up what a supplier has sold.
  if (costKindIn(words) !== null && !SAYS_SUM.test(words)) return false;
  const isAll = [sumOf(all), sumOf(all) + credits].some((sum) => isSame(sum, total));
  return (
    (isSame(sumOf(since), total) && (since.length > 1 || !words || SAYS_SUM.test(words))) || (all.length > 1 && isAll)
  );
}

const trucksOf = (parts: readonly Part[]) => [...new Set(ofKind(parts, 'truck').map(({ text }) => text))];

/** Of several trucks above an amount, nobody knows whose it is. */
const namesSeveral = ({ parts }: Entry) => trucksOf(parts.slice(-1)).length === 0 && trucksOf(parts).length > 1;

/** Where trucks stand in lines of their own, the first one does so above its amount, or all of them below. */
function lacksFirstTruck(entries: readonly Entry[]): boolean {
  const areApart = entries.some(({ parts }) => trucksOf(parts).length > 0 && trucksOf(parts.slice(-1)).length === 0);
  return areApart && entries[0] !== undefined && trucksOf(entries[0].parts).length === 0;
}

const isTitleOf = (entry: Entry | undefined, line: string) =>
  Boolean(entry?.section) && sectionIn([wordsBetween(line, piecesIn(line))]) === entry?.section;

interface ReadEntries {
  readonly entries: readonly Entry[];
  readonly credits: readonly Entry[];
  /** What comes before them. */
  readonly head: readonly string[];
  /** The last sum is that of all, or each is proven by itself. */
  readonly isProven: boolean;
  /** That sum */
  readonly stated: number;
}

/** Null where an amount can't be told from others beside it. */
function entriesIn(lines: readonly string[]): ReadEntries | null {
  const entries: Entry[] = [];
  const credits: Entry[] = [];
  let since: Entry[] = [];
  let begun: Part[] = [];
  let section = '';
  const said: number[] = [];
  let stated = 0;
  let foot: readonly Part[] = [];
  const prices = lines.flatMap(piecesIn).filter(({ kind }) => kind === 'price');
  const parts = lines.flatMap((line, at) => partsOf(line, at, prices));
  const first = parts.find(({ pieces }) => pieces.some(({ kind }) => kind === 'truck' || kind === 'day'))?.line ?? 0;
  for (const part of parts) {
    begun.push(part);
    if (part.pieces.length === 0 && /^\W*\p{Lu}/u.test(part.words)) section = sectionIn([part.words]) || section;
    if (part.line < first || !part.pieces.some(({ kind }) => kind === 'money')) continue;
    const amount = amountOf(begun);
    if (!amount) return null;
    const isOfNobody = trucksOf(begun).length === 0;
    const [denied] = ofKind([part], 'denied');
    const wrong = entries.findLastIndex(({ total }) => total === denied?.value);
    const before = entries[wrong];
    if (denied && !before) return null;
    if (before) {
      const corrected = { ...before, ...amount };
      entries[wrong] = corrected;
      since = since.map((each) => (each === before ? corrected : each));
      said.push(amount.total);
    }
    // "Nimebadilisha 45,000" only says so once more.
    if (before || (isOfNobody && said.includes(amount.total) && costKindIn(part.words) === null)) {
      begun = [];
      continue;
    }
    const entry = { ...amount, line: part.line, parts: begun, section };
    begun = [];
    if (amount.total < 0) credits.push(entry);
    else if (isSum(entry, since, entries, sumOf(credits))) {
      since = [];
      foot = entry.parts;
      stated = [sumOf(entries), sumOf(entries) + sumOf(credits)].some((sum) => isSame(sum, amount.total))
        ? sumOf(entries)
        : 0;
    } else {
      since.push(entry);
      entries.push(entry);
      stated = 0;
    }
  }
  // What belongs to an amount may also stand below it: then the last one's is left over.
  const isLeftOver = ofKind(begun, 'truck').length > 0 || ofKind(begun, 'day').length > 0;
  const isOther = ({ parts: own }: Entry) => trucksOf(own).length === 0 && own.some(({ words }) => NO_COST.test(words));
  if (isLeftOver || entries.slice(1).some(isOther) || entries.some(namesSeveral) || lacksFirstTruck(entries))
    return null;
  const areCounted = entries.every(({ qty }) => qty > 1);
  // "Zote nimewarudishia toka petty cash" stands beside the sum.
  const top = lines.slice(0, entries[0]?.line);
  // The first of several titles is only that of its own lines.
  const areSeveral = new Set(entries.map((entry) => entry.section)).size > 1;
  const own = top.filter((line) => !areSeveral || !isTitleOf(entries[0], line));
  const head = [...own, ...foot.map(({ words }) => words)];
  return { entries, credits, head, isProven: stated > 0 || areCounted, stated };
}

/** "Tarehe", "ltrs at" and "x" only say what the figure beside them is. */
const OF_FIGURES = /(?<!\S)(?:tarehe|tar|x|at|usd|tzs|siku(?= x)|@)(?!\S)/gi;

const beginsEntry = ({ pieces }: Part) => pieces.some(({ kind }) => kind === 'truck' || kind === 'day');

/** "Posho 29/12/2026", above names that have no day or truck of their own, is said of all of them. */
function withoutTitle([first, ...others]: readonly Entry[]): readonly Entry[] {
  if (!first) return [];
  const own = first.parts.slice(first.parts.findLastIndex(beginsEntry) + 1);
  const isTitled = others.length > 0 && !others.some(({ parts }) => parts.some(beginsEntry));
  return [isTitled && own.some(({ words }) => words) ? { ...first, parts: own } : first, ...others];
}

/** All that is said from the line of its truck on. Litres at their price are diesel, whatever it is. */
function descriptionOf({ parts, qty, unitPrice, money }: Entry): string {
  const begin = parts.findLastIndex(beginsEntry);
  const said = parts.slice(Math.max(0, begin)).map(({ words }) => words);
  const words = said.join(' ').replace(OF_FIGURES, ' ').replace(/\s+/g, ' ').trim();
  const isFuel = qty > 1 && isLitrePrice(unitPrice, money.currency);
  return isFuel && [null, 'fuel'].includes(costKindIn(words)) ? 'Diesel' : words;
}

const isBareDay = ({ kind, text }: Piece) => kind === 'figure' && BARE_DAY.test(text);

/**
 * "15 | 938 DBQ | 330x3087", below "16.10.26", or between "14/10" and "16/10": what each line begins with is its day, but
 * "1", "2", "3" count the lines.
 */
function daysInFront(entries: readonly Entry[]): readonly Piece[] | null {
  const first = entries.flatMap(({ parts }) => parts.at(-1)?.pieces[0] ?? []);
  const bare = first.filter(isBareDay);
  const areCounts =
    bare.every(({ value }, at) => value === at + 1) || Math.max(...bare.map(({ value }) => value)) <= bare.length;
  const areDays = first.length === entries.length && first.every((piece) => piece.kind === 'day' || isBareDay(piece));
  return areDays && (bare.length < first.length || !areCounts) ? first : null;
}

/** "T 2?? (haisomeki)" is a truck of its own. */
const UNREADABLE = /\bT ?[\dA-Z]*\?/i;

/** Reads costs whose figures tell what they are by themselves, wherever they stand; none where that isn't proven. */
function readEntries(lines: readonly string[], areOfTable: boolean): readonly ExpenseFileRow[] {
  const read = entriesIn(lines);
  if (!read?.isProven || read.entries.length === 0) return [];
  const { entries, credits, head, stated } = read;
  // "USD | TZS" heads a column for each: only the table knows which amount stands where.
  const areMixed = head.some((line) => !/\d/.test(line) && currenciesIn(line).length > 1);
  if (areMixed && entries.some(({ money }) => !money.currency)) return [];
  const pieces = lines.map(piecesIn);
  const readDay = daysOfLines(lines, pieces);
  const inFront = daysInFront(entries);
  const trucks = new Set(pieces.flat().flatMap(({ kind, text }) => (kind === 'truck' ? text : [])));
  const areOwn = entries.some(({ parts }) => ofKind(parts.slice(-1), 'truck').length > 0);
  const areApart = entries.some(({ parts }) => ofKind(parts.slice(0, -1), 'truck').length > 0);
  // "Parking T 636 DEX", among what the office has bought, is the only one of that truck.
  const isOfOne = areOwn && !areApart && (areOfTable || trucksOf(entries[0]?.parts ?? []).length === 0);
  const letterhead = head.join(' ');
  const currencyOfAll = currencyOfHead(head.map((line) => [line]));
  let day: string | null = null;
  let above = '';
  const named = withoutTitle(entries);
  const rows = entries.map((entry, at): ExpenseFileRow => {
    const { parts, line, section, qty, unitPrice, total, money } = entry;
    const ofDay = inFront?.[at] ?? ofKind(parts, 'day').at(-1);
    if (ofDay) day = readDay(ofDay.text, line);
    const [truck, trailer] =
      ofKind(parts.slice(-1), 'truck').length > 0 ? ofKind(parts.slice(-1), 'truck') : ofKind(parts, 'truck').slice(-1);
    above = truck?.text ?? above;
    const ofOthers = trucks.size === 1 && !isOfOne ? ([...trucks][0] ?? '') : areOwn ? '' : above;
    const ofLine = truck?.text ?? (UNREADABLE.test(lines[line] ?? '') ? '' : ofOthers);
    const description = descriptionOf(named[at] ?? entry) || `Expense row ${at + 1}`;
    const currency = money.currency ?? currencyOfAll ?? 'TZS';
    const documentNumber = ofKind(parts, 'number')
      .at(-1)
      ?.text.replace(/^(?:no|number|namba)\b\W*/i, '');
    return {
      ...{ rowIndex: line, expenseDate: day ?? '', description, expenseTypeName: description, routeHint: description },
      ...{ truckHint: ofLine, supplierName: '', section, letterhead },
      ...(trailer &&
        normTruckPlate(trailer.text) !== normTruckPlate(ofLine) && { trailerHint: normTruckPlate(trailer.text) }),
      ...wholeFigures({ qty, unitPrice, total }, currency),
      ...(currency !== 'TZS' && { currency }),
      ...(documentNumber && { documentNumber }),
      ...(stated > 0 && at === entries.length - 1 && { totalBelow: { stated, read: stated } }),
    };
  });
  if (rows.some(({ expenseDate }) => !expenseDate)) return [];
  return withCredits(
    rows,
    credits.map((credit) => ({ text: descriptionOf(credit), total: -credit.total })),
  );
}

const isOpen = ({ doubt, isUndated, truckHint }: ExpenseFileRow) =>
  doubt !== undefined || isUndated === true || plateNamedIn(truckHint) === '';

/** The entries of amounts don't have it at all, and are none the clearer for that. */
const lacksAmount = ({ total, doubt }: ExpenseFileRow) => total === 0 && doubt === 'amount';

/**
 * The costs of a table or text, or the same lines read entry by entry where that leaves no more of them open. Of as many open
 * ones, the columns of a table say more.
 */
export function withEntriesRead(
  rows: readonly ExpenseFileRow[],
  lines: readonly string[],
  areOfTable = false,
): readonly ExpenseFileRow[] {
  const open = rows.filter((row) => isOpen(row) && !lacksAmount(row)).length;
  // Amounts alone don't tell that nothing came of one.
  const areIdle = rows.some(({ doubt }) => doubt === 'refused' || doubt === 'planned');
  if (lines.length > MOST_LINES || areIdle || (rows.length > 0 && open === 0)) return rows;
  const entries = readEntries(cellsDown(lines), areOfTable);
  const left = entries.filter(isOpen).length;
  return entries.length > 0 && (rows.length === 0 || left < open || (left === open && !areOfTable)) ? entries : rows;
}
