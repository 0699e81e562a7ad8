import { hasQuestionWord } from '../language/questionTests';
import { readOpening } from '../reading/readAnswer';
import { platesIn } from '../reading/readReplyPlate';
import { withLineNumbers } from '../uploads/lineOrdinals';
import { type ExpenseImportSession, isRowAlreadyPosted } from './importTypes';
import { readLineNumber, readUnwantedLines, withoutHalfYes } from './importWords';
import { orderIn } from './lineOrder';
import { linesNamedIn } from './spokenLine';

/** "Toa ile ya repair", "ya T 977 DCF ni 30,000": the only line that says so, first of those that are still to be booked. */
function byWords(words: string, { rows }: ExpenseImportSession): string | null {
  const lines = rows.map(({ file, expenseTypeLabel }, at) => ({
    line: at + 1,
    words: `${file.description} ${expenseTypeLabel} ${file.routeHint}`,
    amount: file.total,
    truck: file.truckHint,
    day: file.expenseDate,
  }));
  const open = lines.filter((_, at) => rows[at] && !isRowAlreadyPosted(rows[at]));
  for (const among of [open, lines]) {
    const orders = linesNamedIn(words, among).flatMap(({ line, rest, isPointed }) => {
      const order = orderIn(rest, rows[line - 1]?.file);
      return order ? { command: `mstari ${line} ${order}`, isPointed } : [];
    });
    const pointed = orders.filter(({ isPointed }) => isPointed);
    const [only, another] = new Set((pointed.length > 0 ? pointed : orders).map(({ command }) => command));
    if (only) return another ? null : only;
  }
  return null;
}

/** "Hii ya Ulinzi Escort Services ni mstari 1 tu": the supplier of that line. */
const WHOSE =
  /^(?:(?:hii|hiyo)\s+)?(?:(?:ni\s+)?(?:ya|za)\s+(?:supplier\s+|msambazaji\s+)?|(?:supplier|msambazaji)\s+(?:ni\s+)?)([a-z][^\d,;]+?)\s+(?:(?:ni|iwe)(?:\s+(?:ya|wa|kwa))?|kwa)\s+(?:mstari|line|row)\s+(\d{1,5})(?:\s+(?:tu|pekee|peke yake|only))?\W*$/i;
const OWNER = /^(?:ni|iwe)\s+(?:ya|wa)\s+(?!supplier\b|msambazaji\b)([a-z][^\d,;]+)$/i;

/**
 * What a reply orders of the import: "subiri, ya pili iwe 30,000" is "mstari 2 jumla 30,000". A bare figure is what the line
 * shall cost.
 */
export function commandIn(words: string, open: ExpenseImportSession): string {
  const plain = withoutHalfYes(words);
  if (hasQuestionWord(plain)) return plain;
  const said = readOpening(plain).rest;
  const numbered = withLineNumbers(said);
  const [, supplier, ofLine] = WHOSE.exec(numbered) ?? [];
  if (supplier) return `mstari ${ofLine} supplier ${supplier}`;
  const line = readLineNumber(numbered);
  const asSaid = plain === words ? withLineNumbers(plain) : plain;
  if (!line) return byWords(said, open) ?? asSaid;
  if (!line.rest) return asSaid;
  // While its type is asked for, "ni ya parking" answers that.
  const owner = open.rows[line.line - 1]?.expenseTypeId ? OWNER.exec(line.rest)?.[1] : undefined;
  return `mstari ${line.line} ${owner ? `supplier ${owner}` : (orderIn(line.rest, open.rows[line.line - 1]?.file) ?? line.rest)}`;
}

/** Whoever names a line or a truck means that, and ends nothing: "hapana, T 221 DVF usiweke". */
export function namesLine(words: string): boolean {
  return /\b(?:mstari|mistari|line|row)\s*#?\d/i.test(withLineNumbers(words)) || platesIn(words).length > 0;
}

/** "Mstari 2 ni 25,000 na mstari 3 usiweke" are two orders. */
export function ordersIn(words: string, open: ExpenseImportSession): readonly string[] {
  const parts = words.split(/[,;]?\s+(?:na|halafu|kisha|and|then)\s+(?=(?:mstari|line)\s+\d+\s+[a-z])/i);
  const areOrders = parts.every((part) => readLineNumber(part)?.rest || readUnwantedLines(part).length > 0);
  return parts.length > 1 && areOrders ? parts.map((part) => commandIn(part, open)) : [words];
}
