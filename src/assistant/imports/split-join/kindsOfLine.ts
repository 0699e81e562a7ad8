/*
 * Splits one line of a list into several costs when its user tells what its parts were for. First
 * the words are matched with the lines that can still change, which gives a line and its parts or
 * null; then these parts are written into the session, the first over the line itself and the
 * others at the end. The second step trusts the line number that the first has found, so both need
 * the same session.
 */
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
import { CALLED } from '@/assistant/imports/told/partsOfLine';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { type PartsTold, partsTold } from '@/assistant/uploads/which-line/partsTold';
import { linesNamedIn } from '@/assistant/uploads/which-line/spokenLine';
import { costKindIn } from '@/records/expenses/costKind';
import { withLine } from './addLines';

type Open = ExpenseImportSession;

const isInShillings = ({ file, dollars }: ExpenseImportRow) => !dollars && (file.currency ?? 'TZS') === 'TZS';

/**
 * A comma counts only with a space behind it, so "80,000" stays whole.
 */
const PARTS_BEGIN = /[,:;]\s|\s(?:ni|ilikuwa|is|was)\s/iu;

/** "80,000 ya Frank, 20,000 ni parking": another line of 80,000 isn't his. What its parts were for names none. */
function mayBeMeant(words: string, costs: Open): (line: number) => boolean {
  // For "80,000 ya Frank, 20,000 ni parking" the subject is "80,000 ya Frank". Without a separator
  // nothing is taken as named, and every line may be meant.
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
    // A line number told outright outweighs names, so these rule out lines only where there is no
    // number.
    const isOther = !numbered && !isMeant(line);
    return isOther || isSettled(row) || row.isSkipped || !isInShillings(row)
      ? []
      : { line, size: row.file.total, isNamed };
  });
  const sizes = rows.map(({ file }) => file.total);
  const told = partsTold(numbered?.rest ?? words, { open, sizes, isInDollars: false });
  const parts = told?.parts ?? [];
  // Unknown kinds become null and equal ones fall together, so two parts of the same kind make the
  // set smaller than the parts and don't pass as known.
  const kinds = new Set(parts.map(({ said }) => costKindIn(said)));
  // "15,000 of it was for T 742 DZG": the rest stays what it was.
  const isPart = parts.some(({ said }) => said === '');
  const areKnown = (isPart || (!kinds.has(null) && kinds.size === parts.length)) && told?.rest === '';
  // A numbered line passes without any parts, too; splitting it then changes nothing.
  return told && (areKnown || (told.parts.length === 0 && numbered)) ? told : null;
}

/** The line keeps its number and its first part; the others follow behind the last one. */
export async function splitIntoKinds(open: Open, { line, parts }: PartsTold, token: string): Promise<Open> {
  const position = positionOf(open.rows, line);
  const row = open.rows[position];
  let now = open;
  if (!row) return now;
  for (const [at, { amount, said }] of parts.entries()) {
    const figures = { qty: 1, unitPrice: amount, total: amount };
    const [plate] = platesIn(said);
    const description = costKindIn(said) === null ? row.file.description : said;
    // Each part is copied from the line as it was before the split, so the second doesn't inherit
    // what the first was changed to.
    const part = { ...row, file: { ...row.file, ...figures, description, doubt: undefined }, unheard: undefined };
    now = at === 0 ? changeRow(now, position, () => part) : withLine(now, part);
    const kind = costKindIn(said);
    // An added part is the last row by now. Its kind and truck are set by commands in turn, each
    // on the session that the one before left; where a command gives none, the session stays as it
    // is.
    const place = at === 0 ? position : now.rows.length - 1;
    now = (kind && (await editRow(now, place, `aina ${CALLED[kind]}`, token))?.session) || now;
    now = (plate && (await editRow(now, place, `lori ${plate}`, token))?.session) || now;
  }
  return now;
}
