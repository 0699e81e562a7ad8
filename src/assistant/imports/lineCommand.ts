import { truckPlatesMatch } from '@/records/trucks/plates';

import { hasQuestionWord } from '../language/questionTests';
import { readOpening } from '../reading/readAnswer';
import { platePlacesIn, platesIn } from '../reading/readReplyPlate';
import { withLineNumbers } from '../uploads/lineOrdinals';
import type { ExpenseImportSession } from './importTypes';
import { readLineNumber, readUnwantedLines, withoutHalfYes } from './importWords';

const FIGURE =
  /^(?:ni|iwe|is|=|kuwa|to|weka)\s+([\d][\d,. ]*(?:\s*(?:milioni|million|m|laki))?)(?:\s*(?:tzs|tshs?|shilingi|\/[=-]?))?(?:\W+(?:si|sio|siyo|not|halafu|kisha|alafu|then)\b.*)?\W*$/i;
const BESIDE_PLATE = /^(?:(?:ya|wa|la|lile|hiyo|kwa|lori|gari|truck)\s+)*$/i;

/** "Ya T 977 DCF ni 30,000": the only line of that truck. */
function byPlate(words: string, { rows }: ExpenseImportSession): string {
  const [place, another] = platePlacesIn(words);
  if (!place || another || !BESIDE_PLATE.test(words.slice(0, place.from))) return words;
  const lines = rows.flatMap(({ file }, at) => (truckPlatesMatch(file.truckHint, place.plate) ? at + 1 : []));
  return lines.length === 1 ? `mstari ${lines[0]} ${words.slice(place.to).trim()}` : words;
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
  const numbered = withLineNumbers(readOpening(plain).rest);
  const [, supplier, ofLine] = WHOSE.exec(numbered) ?? [];
  if (supplier) return `mstari ${ofLine} supplier ${supplier}`;
  const named = byPlate(numbered, open);
  const line = readLineNumber(named);
  if (!line?.rest) return plain === words ? withLineNumbers(plain) : plain;
  const figure = FIGURE.exec(line.rest)?.[1];
  // While its type is asked for, "ni ya parking" answers that.
  const owner = open.rows[line.line - 1]?.expenseTypeId ? OWNER.exec(line.rest)?.[1] : undefined;
  return `mstari ${line.line} ${figure ? `jumla ${figure}` : owner ? `supplier ${owner}` : line.rest}`;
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
