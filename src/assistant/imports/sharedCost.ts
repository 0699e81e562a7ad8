/*
 * Finds in a message how the cost of a line with several trucks is to be divided among them. The
 * whole message is tried first, then its sentences one by one. Shares that are told outright go
 * before an equal split, which needs words that ask for it. The result only describes the split;
 * no row is changed here.
 */
import { wholeFigures } from '@/records/documents/expenseFileRow';

import { hasQuestionWord } from '../language/questionTests';
import { readNamedAmounts } from '../reading/namedAmounts';
import { platesIn } from '../reading/readReplyPlate';
import { numberFirst } from '../uploads/lineOrdinals';
import { LEAST_AMOUNT } from '../uploads/spokenLine';
import { type ExpenseImportRow, type ExpenseImportSession, isRowAlreadyPosted, lineAt } from './importTypes';
import { readLineNumber } from './importWords';
import { linesMeant, linesToldAmong } from './lineCommand';
import { sharesSaid } from './sharesSaid';

/** "Gawa nusu kwa nusu", "split it equally", "kila gari 120,000" */
const EQUALLY =
  /(?<!\p{L})(?:(?:i|zi|tu|u)?gaw(?:a|e|any[ae]|iwe|anywe)|split|divide|nusu kwa nusu|half (?:and |each)?half|(?:kila|each) (?:gari|lori|moja|truck|one))(?!\p{L})/iu;
/**
 * A dot inside a figure has no space after it, so it ends no sentence.
 */
const SENTENCES = /[.;]\s+/;

type Open = ExpenseImportSession;

/** A line of several trucks, and how much of it is each one's. */
export interface Split {
  /**
   * Index in open.rows, from 0; lineAt gives the number to compare with what a message says.
   */
  readonly position: number;
  readonly shares: readonly number[];
}

/**
 * A line with dollars counts as having no trucks, so it is never split.
 */
export const trucksOf = ({ file, dollars }: ExpenseImportRow) => (dollars ? [] : (file.sharedBy ?? []));

/** The first truck has what can't be shared. */
function equalShares(row: ExpenseImportRow): readonly number[] {
  const { total, currency } = row.file;
  const [, ...others] = trucksOf(row);
  const share = wholeFigures({ qty: 1, unitPrice: 0, total: total / (others.length + 1) }, currency).total;
  // Subtracting keeps the sum equal to the total: of 100,000 for three trucks, with a share of
  // 33,333, the first has 33,334.
  return [total - share * others.length, ...others.map(() => share)];
}

/** Of several lines that may be split, those that a message names. */
function splitLinesMeant(words: string, open: Open, shared: readonly number[]): readonly number[] {
  const told = linesToldAmong(words, open, shared);
  const lines = told.length > 0 ? told : linesMeant(words, open);
  // Where no line is named, all that may be split stay possible.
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
    return shares ? { position, shares } : [];
  });
  // Shares told for just one line point to it, so it needn't be named as well.
  const meant = told.length === 1 ? shared : splitLinesMeant(words, open, shared);
  const [only, another] = told.filter(({ position }) => meant.includes(position));
  if (only) return another ? null : only;
  // Position -1 finds no row, so without a wish for equal parts, or without a line, the answer is
  // null.
  const [position = -1, other] = EQUALLY.test(words) ? meant : [];
  const row = open.rows[position];
  if (!row || other !== undefined) return null;
  const { total } = row.file;
  const amounts = readNamedAmounts(words).flatMap(({ value }) => (value && value >= LEAST_AMOUNT ? value : []));
  // For two trucks and 240,000, only 240,000 or 120,000 may be said; 100,000 contradicts an equal
  // split.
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
  // One sentence without a split drops them all, so that nothing else it says is lost.
  return each.every((split) => split !== null) ? each : [];
}
