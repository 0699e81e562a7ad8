import { readList } from '@/assistant/imports/books/books';
import { truckWithPlate } from '@/assistant/imports/from-files/readLine';
import {
  changeRow,
  type ExpenseImportRow,
  type ExpenseImportSession,
  isSettled,
  lineAt,
  positionOf,
} from '@/assistant/imports/importTypes';
import { readLineNumber } from '@/assistant/imports/importWords';
import { editRow } from '@/assistant/imports/line-orders/editRow';
import { spokenLines } from '@/assistant/imports/line-orders/lineCommand';
import { withPayerSaid } from '@/assistant/imports/payers/linePayer';
import { CALLED } from '@/assistant/imports/told/partsOfLine';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { type PartsTold, partsTold } from '@/assistant/uploads/which-line/partsTold';
import { linesNamedIn } from '@/assistant/uploads/which-line/spokenLine';
import { type ExpenseFileRow, wholeFigures } from '@/records/documents/expenseFileRow';
import { costKindIn } from '@/records/expenses/costKind';
import { withLine } from './addLines';
import { type Split, sharersNamed, trucksOf, withoutSharing } from './sharedCost';

type Open = ExpenseImportSession;

/** As much as a share pays for: litres as they come, and of anything else whole pieces. */
function figuresOfShare({ description, currency }: ExpenseFileRow, total: number, unitPrice: number) {
  const qty = unitPrice > 0 ? total / unitPrice : 1;
  const isCounted = qty > 1 && (costKindIn(description) === 'fuel' || Math.abs(qty - Math.round(qty)) < 0.01);
  return isCounted ? wholeFigures({ qty, unitPrice, total }, currency) : { qty: 1, unitPrice: total, total };
}

interface Part {
  readonly row: ExpenseImportRow;
  /** What puts it right: "lori T 123 ABC" */
  readonly orders: readonly string[];
}

/** The line keeps its number and its first part; the others follow behind the last one. */
async function withParts(open: Open, position: number, parts: readonly Part[], token: string): Promise<Open> {
  let now = open;
  for (const [at, { row, orders }] of parts.entries()) {
    now = at === 0 ? changeRow(now, position, () => row) : withLine(now, row);
    const place = at === 0 ? position : now.rows.length - 1;
    for (const order of orders) now = (await editRow(now, place, order, token))?.session ?? now;
  }
  return now;
}

/** The line stays with its first truck. */
async function splitLine(open: Open, { position, shares, unitPrice }: Split, token: string): Promise<Open> {
  const row = open.rows[position];
  if (!row) return open;
  const parts = trucksOf(row).map((truck, at): Part => {
    const figures = figuresOfShare(row.file, shares[at] ?? 0, unitPrice ?? row.file.unitPrice);
    const file = { ...row.file, ...figures, doubt: undefined, sharedBy: undefined };
    return { row: { ...row, file, unheard: undefined }, orders: at === 0 ? [] : [`lori ${truck}`] };
  });
  return withParts(open, position, parts, token);
}

/** What is said beside it has paid each part. */
export async function splitLines(open: Open, splits: readonly Split[], said: string, token: string): Promise<Open> {
  let now = open;
  for (const split of splits) {
    const paid = changeRow(now, split.position, (row) => withPayerSaid(row, withoutSharing(said), now.payers));
    now = await splitLine(paid, split, token);
  }
  return now;
}

/** The import with the trucks among which a message shares a cost, if it does: their trailers are none of them. */
export async function withSharersNamed(open: Open, words: string, token: string): Promise<Open> {
  const named = sharersNamed(words, open);
  if (!named) return open;
  const all = await readList(token, '/trucks').catch(() => []);
  const sharedBy = named.trucks.filter((plate) => truckWithPlate(all, plate));
  const [first, another] = sharedBy;
  const ofFirst = another ? await editRow(open, named.position, `lori ${first}`, token) : null;
  if (!ofFirst) return open;
  return changeRow(ofFirst.session, named.position, (row) => ({
    ...row,
    file: { ...row.file, doubt: 'several trucks', sharedBy },
  }));
}

const isInShillings = ({ file, dollars }: ExpenseImportRow) => !dollars && (file.currency ?? 'TZS') === 'TZS';

const PARTS_BEGIN = /[,:;]\s|\s(?:ni|ilikuwa|is|was)\s/iu;

/** "80,000 ya Frank, 20,000 ni parking": another line of 80,000 isn't his. What its parts were for names none. */
function mayBeMeant(words: string, costs: Open): (line: number) => boolean {
  const [subject = '', parts] = words.split(PARTS_BEGIN);
  const named = parts ? linesNamedIn(subject, spokenLines(costs)).filter(({ name }) => costKindIn(name) === null) : [];
  return (line) => named.every(({ lines }) => lines.includes(line));
}

/** "Mstari 4 ni posho 70,000 na parking 30,000": a line of a list that was several costs. Without parts, these don't come to it. */
export function kindsOfLine(words: string, costs: Open): PartsTold | null {
  const { rows } = costs;
  if (rows.length < 2) return null;
  const numbered = readLineNumber(words);
  const named = linesNamedIn(words, spokenLines(costs)).flatMap(({ lines }) => lines);
  const isMeant = mayBeMeant(words, costs);
  const open = rows.flatMap((row, at) => {
    const line = lineAt(rows, at);
    const isNamed = numbered ? numbered.line === line : named.includes(line);
    const isOther = !numbered && !isMeant(line);
    return isOther || isSettled(row) || row.isSkipped || !isInShillings(row)
      ? []
      : { line, size: row.file.total, isNamed };
  });
  const sizes = rows.map(({ file }) => file.total);
  const told = partsTold(numbered?.rest ?? words, { open, sizes, isInDollars: false });
  const parts = told?.parts ?? [];
  const kinds = new Set(parts.map(({ said }) => costKindIn(said)));
  // "15,000 of it was for T 742 DZG": the rest stays what it was.
  const isPart = parts.some(({ said }) => said === '');
  const areKnown = (isPart || (!kinds.has(null) && kinds.size === parts.length)) && told?.rest === '';
  return told && (areKnown || (told.parts.length === 0 && numbered)) ? told : null;
}

/** Each part is of its own kind, or truck. */
export async function splitIntoKinds(open: Open, { line, parts }: PartsTold, token: string): Promise<Open> {
  const position = positionOf(open.rows, line);
  const row = open.rows[position];
  if (!row) return open;
  const own = parts.map(({ amount, said }): Part => {
    const kind = costKindIn(said);
    const [plate] = platesIn(said);
    const figures = { qty: 1, unitPrice: amount, total: amount };
    const description = kind === null ? row.file.description : said;
    return {
      row: { ...row, file: { ...row.file, ...figures, description, doubt: undefined }, unheard: undefined },
      orders: [...(kind ? [`aina ${CALLED[kind]}`] : []), ...(plate ? [`lori ${plate}`] : [])],
    };
  });
  return withParts(open, position, own, token);
}
