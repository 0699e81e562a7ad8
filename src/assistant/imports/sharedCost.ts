import { hasQuestionWord } from '../language/questionTests';
import { readNamedAmounts } from '../reading/namedAmounts';
import { platesIn } from '../reading/readReplyPlate';
import { numberFirst } from '../uploads/lineOrdinals';
import { LEAST_AMOUNT } from '../uploads/spokenLine';
import { type ExpenseImportRow, type ExpenseImportSession, isRowAlreadyPosted, lineAt } from './importTypes';
import { readLineNumber } from './importWords';
import { linesMeant } from './lineCommand';

/** "Gawa nusu kwa nusu", "split it equally", "kila gari 120,000" */
const SPLITS =
  /(?<!\p{L})(?:(?:i|zi|tu|u)?gaw(?:a|e|any[ae]|iwe|anywe)|split|divide|nusu kwa nusu|half (?:and |each)?half|(?:kila|each) (?:gari|lori|moja|truck|one))(?!\p{L})/iu;

export const trucksOf = ({ file, dollars }: ExpenseImportRow) => (dollars ? [] : (file.sharedBy ?? []));

/** The line of several trucks that a message wants to be split among them, each with as much; -1 where it says more. */
export function lineToSplit(words: string, open: ExpenseImportSession): number {
  if (!SPLITS.test(words) || hasQuestionWord(words)) return -1;
  const shared = open.rows.flatMap((row, at) =>
    trucksOf(row).length > 1 && !row.isSkipped && !isRowAlreadyPosted(row) ? at : [],
  );
  const numbered = readLineNumber(numberFirst(words))?.line;
  const lines = numbered ? [numbered] : linesMeant(words, open);
  const [only = -1, another] = lines.length > 0 ? shared.filter((at) => lines.includes(lineAt(open.rows, at))) : shared;
  const row = open.rows[only];
  if (!row || another !== undefined) return -1;
  const { total } = row.file;
  const amounts = readNamedAmounts(words).flatMap(({ value }) => (value && value >= LEAST_AMOUNT ? value : []));
  const isEqual = amounts.every((amount) => amount === total || amount === total / trucksOf(row).length);
  return isEqual && platesIn(words).every((plate) => trucksOf(row).includes(plate)) ? only : -1;
}
