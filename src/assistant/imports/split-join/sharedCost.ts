import {
  changeRow,
  type ExpenseImportRow,
  type ExpenseImportSession,
  isRowAlreadyPosted,
  lineAt,
} from '@/assistant/imports/importTypes';
import { readLineNumber } from '@/assistant/imports/importWords';
import { linesMeant, linesToldAmong } from '@/assistant/imports/line-orders/lineCommand';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { numberFirst } from '@/assistant/uploads/which-line/lineOrdinals';
import { LEAST_AMOUNT } from '@/assistant/uploads/which-line/spokenLine';
import { wholeFigures } from '@/records/documents/expenseFileRow';
import { isLitrePrice } from '@/records/documents/fuelWords';
import { costKindIn } from '@/records/expenses/costKind';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { piecesSaid, sharesSaid } from './sharesSaid';

const SHARES = '(?:i|zi|tu|u|wa)?gaw(?!i\\p{L}*o)\\p{L}+|split|divide|share|equally|sawa ?(?:kwa )?sawa|nusu|half';
const IS_SHARED = new RegExp(String.raw`(?<!\p{L})(?:${SHARES})(?!\p{L})`, 'iu');
/** "Gawa nusu kwa nusu", "split it equally", "kila gari 120,000", "one each" */
const EQUALLY = new RegExp(String.raw`(?<!\p{L})(?:${SHARES}|kila|each)(?!\p{L})`, 'iu');
/** "Nusu kwa nusu" tells how trucks share a cost, and no part that was paid. */
export const withoutSharing = (words: string) => words.replace(new RegExp(EQUALLY, 'giu'), ' ');
const SENTENCES = /[.;]\s+/;

type Open = ExpenseImportSession;

/** A line of several trucks, and how much of it is each one's. */
export interface Split {
  readonly position: number;
  readonly shares: readonly number[];
  /** Of one litre or piece, where the line itself doesn't have it. */
  readonly unitPrice?: number;
}

export const trucksOf = ({ file, dollars }: ExpenseImportRow) => (dollars ? [] : (file.sharedBy ?? []));

/** The first truck has what can't be shared. */
function equalShares(row: ExpenseImportRow): readonly number[] {
  const { total, currency } = row.file;
  const [, ...others] = trucksOf(row);
  const share = wholeFigures({ qty: 1, unitPrice: 0, total: total / (others.length + 1) }, currency).total;
  return [total - share * others.length, ...others.map(() => share)];
}

/** What one piece costs, where those that were said are all of them, or as many litres as the amount buys. */
function priceOfOne(pieces: readonly number[], { file, expenseTypeLabel }: ExpenseImportRow): number | undefined {
  const { qty, total, currency } = file;
  const count = pieces.reduce((sum, each) => sum + each, 0);
  const isFuel = costKindIn(`${expenseTypeLabel} ${file.description}`) === 'fuel';
  const areLitres = qty === 1 && isFuel && isLitrePrice(total / count, currency);
  return count === qty || areLitres ? total / count : undefined;
}

/** "Tairi tatu T 948 DHV, moja T 976 DKF", "T 229 DFC lita 400 na T 632 DFU lita 300": each truck has its part of the pieces. */
function splitByPieces(words: string, row: ExpenseImportRow): Omit<Split, 'position'> | null {
  const pieces = piecesSaid(words, trucksOf(row));
  if (!pieces) return null;
  const unitPrice = priceOfOne(pieces, row);
  if (new Set(pieces).size === 1) return { shares: equalShares(row), unitPrice };
  return unitPrice === undefined ? null : { shares: pieces.map((count) => unitPrice * count), unitPrice };
}

/** Of several lines that may be split, those that a message names. */
function splitLinesMeant(words: string, open: Open, shared: readonly number[]): readonly number[] {
  const told = linesToldAmong(words, open, shared);
  const lines = told.length > 0 ? told : linesMeant(words, open);
  return lines.length > 0 ? shared.filter((at) => lines.includes(lineAt(open.rows, at))) : shared;
}

function splitIn(words: string, open: Open): Split | null {
  const numbered = readLineNumber(numberFirst(words))?.line;
  const shared = open.rows.flatMap((row, at) => {
    const isMeant = numbered === undefined || numbered === lineAt(open.rows, at);
    return isMeant && trucksOf(row).length > 1 && !row.isSkipped && !isRowAlreadyPosted(row) ? at : [];
  });
  const told = shared.flatMap((position) => {
    const row = open.rows[position];
    const shares = row && sharesSaid(words, trucksOf(row), row.file.total);
    const split = shares ? { shares } : row && splitByPieces(words, row);
    return split ? { position, ...split } : [];
  });
  const meant = told.length === 1 ? shared : splitLinesMeant(words, open, shared);
  const [only, another] = told.filter(({ position }) => meant.includes(position));
  if (only) return another ? null : only;
  const [position = -1, other] = EQUALLY.test(words) ? meant : [];
  const row = open.rows[position];
  if (!row || other !== undefined) return null;
  const { total } = row.file;
  const amounts = readNamedAmounts(words).flatMap(({ value }) => (value && value >= LEAST_AMOUNT ? value : []));
  const isEqual = amounts.every((amount) => amount === total || amount === total / trucksOf(row).length);
  const isSaidOfAll = platesIn(words).every((plate) => trucksOf(row).includes(plate));
  return isEqual && isSaidOfAll ? { position, shares: equalShares(row) } : null;
}

/** The lines of several trucks that a message wants to be split among them; none where it says more. */
export function splitsIn(words: string, open: Open): readonly Split[] {
  if (hasQuestionWord(words)) return [];
  const whole = splitIn(words, open);
  if (whole) return [whole];
  const each = words.split(SENTENCES).map((sentence) => splitIn(sentence, open));
  return each.every((split) => split !== null) ? each : [];
}

interface Sharers {
  readonly position: number;
  readonly trucks: readonly string[];
}

/** Of the lines that may be meant, the only one that has the amount, a truck or a word that was said. */
function lineToShare(words: string, open: Open, trucks: readonly string[]): number | undefined {
  const line = readLineNumber(numberFirst(words))?.line;
  const places = open.rows.flatMap((row, at) => {
    const isMeant = line === undefined || line === lineAt(open.rows, at);
    return isMeant && !row.isSkipped && !isRowAlreadyPosted(row) ? at : [];
  });
  const amounts = readNamedAmounts(words).flatMap(({ value }) => value ?? []);
  const fileAt = (at: number) => open.rows[at]?.file;
  const [only] =
    [
      places,
      places.filter((at) => amounts.includes(fileAt(at)?.total ?? 0)),
      places.filter((at) => trucks.some((truck) => truckPlatesMatch(truck, fileAt(at)?.truckHint))),
      linesToldAmong(words, open, places).map((each) => open.rows.findIndex((_, at) => lineAt(open.rows, at) === each)),
    ].find(({ length }) => length === 1) ?? [];
  return only;
}

/** "Nusu ipeleke T 202 DMW": the other half stays with the line's own truck. */
const IS_HALF = /(?<!\p{L})(?:nusu|half)(?!\p{L})/iu;

/**
 * "Moja T 948 DHV, moja T 976 DKF", of a cost without a truck: several that it names share it. Of one that has its truck, or
 * stands in a list, a reply has to say how they do, or it only puts another one there.
 */
export function sharersNamed(words: string, open: Open): Sharers | null {
  const named = [...new Set(platesIn(withoutDenied(words)))];
  if (named.length === 0 || hasQuestionWord(words)) return null;
  const position = lineToShare(words, open, named);
  const row = open.rows[position ?? -1];
  if (position === undefined || !row || row.dollars || trucksOf(row).length > 0) return null;
  const { truckHint } = row.file;
  const isOwn = named.some((truck) => truckPlatesMatch(truck, truckHint));
  const trucks = named.length === 1 && !isOwn && truckHint && IS_HALF.test(words) ? [truckHint, ...named] : named;
  // "T 952 DZX na T 748 DUG walipewa lita 250 kila moja", where each of them has a line of its own
  const haveLines = trucks.every((truck) => open.rows.some(({ file }) => truckPlatesMatch(truck, file.truckHint)));
  if (trucks.length < 2 || (haveLines && !IS_SHARED.test(words))) return null;
  const shared = changeRow(open, position, (own) => ({ ...own, file: { ...own.file, sharedBy: trucks } }));
  const isOther = ![null, costKindIn(`${row.expenseTypeLabel} ${row.file.description}`)].includes(costKindIn(words));
  const isSure = open.rows.length === 1 && !(isOwn || isOther);
  return isSure || splitsIn(words, shared).length > 0 ? { position, trucks } : null;
}
