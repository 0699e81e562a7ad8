import { isCalendarDay } from '@/core/time/calendarDays';
import { type Piece, type PieceKind, piecesIn } from '@/records/documents/entries/linePieces';
import { heldApart } from '@/records/documents/entries/standsApart';
import { dayReader, SHORT_DAY } from '@/records/documents/sheets/sheetDays';
import type { IsOwnNumber } from '@/records/invoices/numbers/ownNumber';
import { formatSystemTruckPlate, plateNamedIn } from '@/records/trucks/plates';
import { parseMoney } from './customerStatementAmounts';
import { CREDIT_NOTE, type CustomerStatementLine, NO_INVOICE, PAYMENTS } from './customerStatementLines';

type Lines = readonly CustomerStatementLine[];

const NUMBER = /\b[a-z]{2,6}[\s-]{0,3}\d{3,8}\b(?!\.\d)/gi;
const FIGURE = String.raw`(?<![\d.,/-])(?:\d{1,3}(?:,\d{3})+|\d+)(?:\.\d\d)?(?![\d,/]|\.\d)`;
const CURRENCY = String.raw`\b(?:usd|dola|dollars?|tzs|tshs?|shilingi)\b|\$`;
const CURRENCY_FIRST = new RegExp(String.raw`(?<currency>${CURRENCY})\s*(?<figure>${FIGURE})`, 'gi');
const FIGURE_FIRST = new RegExp(String.raw`(?<figure>${FIGURE})\s*(?<currency>${CURRENCY})`, 'gi');
/** "dont 1,350,000.00 TZS payés", but not "USD 6,800 - paid 3,000" */
const IS_PAID = /^\W*(?:pay[eé]e?s?|paid|(?:i|zi)melipwa)\b(?!\W*\d)/i;
const SUM = /\b(?:(?:sub\W?)?totals?|jumla|balance|salio)\b/i;
/** "6 800,00", "6.800,00", "6 800 USD" */
const FRENCH_AMOUNT = new RegExp(
  String.raw`(?<![\d.,/-])(\d{1,3}(?:[ .\u00a0]\d{3})*)(?:,(\d\d)(?![\d,])|(?<=[ .\u00a0]\d{3})(?=\s*(?:${CURRENCY})))`,
  'gi',
);

/** What a trip costs in either currency */
const [LEAST_DOLLARS, MOST_DOLLARS, LEAST_SHILLINGS] = [100, 20_000, 300_000];
const LEAST_ENTRIES = 2;
const NO_ENTRY = [NO_INVOICE, PAYMENTS, CREDIT_NOTE];

const plain = (number: string) => number.toLowerCase().replace(/[^a-z\d]/g, '');

const inEnglish = (text: string) =>
  text.replace(FRENCH_AMOUNT, (_, whole: string, cents = '00') => `${whole.replace(/\D/g, ',')}.${cents}`);

const MONEY: ReadonlySet<PieceKind> = new Set<PieceKind>(['money', 'figure', 'count', 'price']);

const textsIn = (pieces: readonly Piece[], wanted: PieceKind) =>
  pieces.flatMap(({ kind, text }) => (kind === wanted ? text : []));
/** On a list of invoices, "30.9" in front is no amount. */
const dayIn = (text: string) => textsIn(piecesIn(text), 'day')[0] ?? SHORT_DAY.exec(text)?.[0];

interface Amount {
  /** Not known where no currency stands beside it. */
  readonly isDollar?: boolean;
  readonly size: number;
}

/** Most amounts of a list have their currency on the same side: "2026 USD 4,900" names one of them. */
function amountReader(lines: readonly string[]): (text: string) => readonly Amount[] {
  const countOf = (form: RegExp) => lines.reduce((sum, text) => sum + (text.match(form)?.length ?? 0), 0);
  const forms = [CURRENCY_FIRST, FIGURE_FIRST].toSorted((a, b) => countOf(b) - countOf(a));
  return (text) => {
    let left = text;
    return forms.flatMap((form) => {
      const found = [...left.matchAll(form)].flatMap(({ index, 0: all, groups }) => {
        const size = parseMoney(groups?.figure);
        const isPaid = IS_PAID.test(left.slice(index + all.length));
        return size && !isPaid ? { isDollar: /^(?:usd|do|\$)/i.test(groups?.currency ?? ''), size } : [];
      });
      left = left.replace(form, ' · ');
      return found;
    });
  };
}

const TRUCK = /\bT ?\d{3} ?[A-Z]{3}\b/gi;

/** All figures but those of numbers, trucks and days: "DYL 500", of "T 105 DYL 500", is no number. */
function figuresIn(text: string): readonly number[] {
  return piecesIn(text.replace(TRUCK, ' · ').replace(NUMBER, ' ')).flatMap(({ kind, value }) =>
    MONEY.has(kind) ? value : [],
  );
}

/** "6800", beside "2700000" in other lines: no trip costs so few shillings, and none so many dollars. */
function bareAmountsIn(text: string): readonly Amount[] {
  return figuresIn(text).flatMap((size) => (size < LEAST_DOLLARS ? [] : { isDollar: size <= MOST_DOLLARS, size }));
}

/** Dollars and shillings lie far apart, and the list has both. */
function areTwoCurrencies(amounts: readonly Amount[]): boolean {
  const shillings = amounts.filter(({ isDollar }) => !isDollar);
  return (
    shillings.length > 0 && shillings.length < amounts.length && shillings.every(({ size }) => size >= LEAST_SHILLINGS)
  );
}

interface Entry {
  readonly number: string;
  readonly line: number;
}

/** What stands in the lines of an entry. */
interface Facts {
  readonly amounts: readonly Amount[];
  readonly trucks: readonly string[];
  readonly day?: string;
}

/** From the line of its number up to the next one, or so many lines above and below it. */
type Shape = 'up to the next' | readonly [above: number, below: number];
const SHAPES: readonly Shape[] = [[0, 0], 'up to the next', [1, 0], [0, 1], [2, 0], [1, 1]];

function textOf(entries: readonly Entry[], at: number, lines: readonly string[], shape: Shape): string {
  const { line = 0 } = entries[at] ?? {};
  const next = entries[at + 1]?.line ?? lines.length;
  const [from, to] = shape === 'up to the next' ? [line, next] : [line - shape[0], line + shape[1] + 1];
  // What stands in another entry's own line is none of this one.
  const before = entries[at - 1]?.line ?? -1;
  return lines.slice(Math.max(before + 1, from), Math.min(to, next)).join(' ');
}

const trucksIn = (text: string) => [...new Set(textsIn(piecesIn(text), 'truck'))];

function factsIn(text: string, readAmounts: (text: string) => readonly Amount[]): Facts {
  return { amounts: readAmounts(text), trucks: trucksIn(text), day: dayIn(text) };
}

const told = ({ amounts, trucks, day }: Facts) =>
  (amounts.length === 1 ? 3 : 0) + (trucks.length === 1 ? 1 : 0) + (day ? 1 : 0);

/** All entries have the same shape: the one in which each has one amount, and most of them a truck and a day. */
function readEntries(entries: readonly Entry[], lines: readonly string[]): readonly Facts[] | null {
  const amountsIn = amountReader(lines);
  const near = entries.flatMap(({ line }) => lines.slice(Math.max(0, line - 1), line + 2));
  const isBare = near.every((text) => amountsIn(text).length === 0);
  const ways = SHAPES.map((shape) => {
    const facts = entries.map((_, at) =>
      factsIn(textOf(entries, at, lines, shape), isBare ? bareAmountsIn : amountsIn),
    );
    const amounts = facts.flatMap((each) => each.amounts);
    return { facts, amounts, told: facts.reduce((sum, each) => sum + told(each), 0) };
  });
  const [best, other] = ways.toSorted((a, b) => b.told - a.told);
  if (!best || best.facts.some(({ amounts }) => amounts.length !== 1)) return null;
  // What stands above a number may as well belong to the one before it.
  const isOpen = best !== ways[0] && other?.told === best.told && !isSame(other.amounts, best.amounts);
  if (isOpen) return null;
  return isBare && !areTwoCurrencies(best.amounts)
    ? best.facts.map((each) => ({ ...each, amounts: each.amounts.map(({ size }) => ({ size })) }))
    : best.facts;
}

const isSame = (some: readonly Amount[], others: readonly Amount[]) =>
  some.length === others.length && some.every(({ size }, at) => size === others[at]?.size);

const hasOneAmount = ({ amount, amountUsd }: CustomerStatementLine) =>
  (amount === undefined) !== (amountUsd === undefined);

/** Each line has its amount, truck and day, or is more than an invoice: no other reading tells more. */
function isTold(lines: Lines): boolean {
  const hasAll = (line: CustomerStatementLine) =>
    hasOneAmount(line) && !line.lacksCurrency && line.date !== undefined && plateNamedIn(line.truckHint ?? '') !== '';
  const isMore = ({ parts, payments, sharesAmount, otherCurrency, isTheirs }: CustomerStatementLine) =>
    [parts, payments, sharesAmount, otherCurrency, isTheirs].some(Boolean);
  return (lines.length > 0 && lines.every(hasAll)) || lines.some(isMore);
}

/** What the table says of all its amounts, where it says the same of each. */
function areInDollars(lines: Lines): boolean | undefined {
  const told = lines.filter((line) => hasOneAmount(line) && !line.lacksCurrency);
  const inDollars = told.filter(({ amountUsd }) => amountUsd !== undefined);
  return told.length > 0 && [0, told.length].includes(inDollars.length) ? inDollars.length > 0 : undefined;
}

/** Our numbers, where each stands once, on a line of its own. */
function entriesIn(texts: readonly string[], isOwnNumber: IsOwnNumber): readonly Entry[] {
  const entries = texts.flatMap((text, line) =>
    (text.match(NUMBER) ?? []).filter((number) => isOwnNumber(number)).map((number) => ({ number, line })),
  );
  const areApart = [entries.map(({ line }) => line), entries.map(({ number }) => plain(number))].every(
    (each: readonly unknown[]) => new Set(each).size === entries.length,
  );
  return areApart && entries.length >= LEAST_ENTRIES ? entries : [];
}

/** "19 Okt" or "T 160 DXJ", between the entries: what holds for each of them, and the texts without such lines. */
function heldBeside(
  texts: readonly string[],
  entries: readonly Entry[],
  valueIn: (text: string) => string | undefined,
) {
  const lines = entries.map(({ line }) => line);
  const apart = texts.map((text, at) =>
    lines.includes(at) || figuresIn(text).some((size) => size > 31) ? undefined : valueIn(text),
  );
  const heldBy = heldApart(lines, apart);
  const held = new Map(lines.map((line) => [line, heldBy(line)]));
  const isTold = [...held.values()].some(Boolean);
  return { held, texts: texts.map((text, at) => (isTold && apart[at] ? '' : text)) };
}

const lineOf = (lines: Lines, { number }: Entry) =>
  lines.find(({ invoiceNumber }) => plain(invoiceNumber) === plain(number));

/** "0.00" is all that its own line says: what stands below it is another's. */
const SAYS_NOTHING = /(?<![\d.,])0\.00(?!\d)/;

/** A table knows which of several amounts is the invoice, and has all its numbers. */
function isContradicted(
  lines: Lines,
  entries: readonly Entry[],
  facts: readonly Facts[],
  texts: readonly string[],
): boolean {
  const found = entries.flatMap((entry, at) => {
    const line = lineOf(lines, entry);
    const [own = 0, size] = [line?.amountUsd ?? line?.amount, facts[at]?.amounts[0]?.size];
    const text = texts[entry.line] ?? '';
    // "QT-0198 Ndola - DSM 2900": behind its own number, letters in front of a figure are a place.
    const figures = figuresIn(text.replace(entry.number, ' ').replace(/(?<=\p{L})\s+(?=\d)/gu, ' · '));
    return line ? { own, size, text, figures } : [];
  });
  // "900", of "4 900", is no figure of the line.
  const isOther = found.some(({ own, size, figures }) => own !== size && figures.includes(own));
  return (
    found.length < lines.length ||
    found.some(({ own, text }) => own === 0 && SAYS_NOTHING.test(text)) ||
    (lines.length > 0 && lines.every(hasOneAmount) && isOther)
  );
}

/** "0384", the end of its number, is no amount. */
function withoutNumber(line: CustomerStatementLine): CustomerStatementLine {
  const end = Number(/\d+$/.exec(line.invoiceNumber)?.[0]);
  return (line.amountUsd ?? line.amount) === end ? { ...line, amount: undefined, amountUsd: undefined } : line;
}

/**
 * The lines of a list with what stands around each of our numbers, where it isn't a table: a truck above it, an amount that
 * goes on below it. Taken only where every entry has one amount.
 */
export function withEntries(table: Lines, printed: readonly string[], isOwnNumber: IsOwnNumber): Lines {
  const lines = table.map(withoutNumber);
  const texts = printed.map(inEnglish);
  const entries = isTold(lines) ? [] : entriesIn(texts, isOwnNumber);
  const numbered = new Set(entries.map(({ line }) => line));
  // A table knows its totals also where no word tells them.
  const totals = lines.flatMap(({ rowIndex, totalAt }) => (totalAt ? { from: rowIndex, to: totalAt } : []));
  const isSum = (text: string, at: number) => SUM.test(text) || totals.some(({ from, to }) => at >= from && at < to);
  const withoutSums = texts.map((text, at) => (isSum(text, at) && !numbered.has(at) ? '' : text));
  const byTruck = heldBeside(withoutSums, entries, (text) => trucksIn(text)[0]);
  const byDay = heldBeside(byTruck.texts, entries, dayIn);
  const facts = readEntries(entries, byDay.texts);
  if (!facts || isContradicted(lines, entries, facts, texts)) return lines;
  const dayOf = dayReader([...facts.map(({ day }) => day), ...byDay.held.values()]);
  const ofTable = areInDollars(lines);
  let above: string | undefined;
  const read = entries.map((entry, at): CustomerStatementLine | null => {
    const { amounts: [amount] = [], trucks = [], day = byDay.held.get(entry.line) ?? '' } = facts[at] ?? {};
    const [truck, another] = trucks.length > 0 ? trucks : [byTruck.held.get(entry.line)];
    const text = texts[entry.line] ?? '';
    const own = lineOf(lines, entry);
    const date = [dayOf(day) ?? ''].find(isCalendarDay);
    // "19.10", in front of the first line of that day, holds for those below it.
    if (date) above = text.trim().startsWith(day) ? date : undefined;
    const isDollar = amount?.isDollar ?? ofTable;
    const isInvoice = own !== undefined || (lines.length === 0 && !NO_ENTRY.some((words) => words.test(text)));
    if (!isInvoice) return null;
    return {
      ...(own ?? { rowIndex: entry.line + 1, invoiceNumber: entry.number, words: printed[entry.line] }),
      ...{ amount: undefined, amountUsd: undefined, lacksCurrency: undefined },
      ...(isDollar ? { amountUsd: amount?.size } : { amount: amount?.size }),
      ...(isDollar === undefined && { lacksCurrency: true as const }),
      date: own?.date ?? date ?? above,
      truckHint: truck && !another ? formatSystemTruckPlate(truck) : own?.truckHint,
    };
  });
  return read.filter((line) => line !== null);
}
