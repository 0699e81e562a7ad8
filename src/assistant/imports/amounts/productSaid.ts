/*
 * Turns a clause saying that quantity times price is right into an order setting the total of the
 * one line doubted for its product. Other clauses pass through unchanged.
 */
import { type ExpenseImportSession, lineAt } from '@/assistant/imports/importTypes';
import { isSameTruck, plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';

const MULTIPLIES =
  /(?<!\p{L})(?:lita|idadi|lit(?:re|er)s?|qty|quantity)\s*(?:[x×*]|mara|times|kwa)\s*(?:(?:ya|the|kwa)\s+)?(?:bei|price|rate)(?!\p{L})/iu;
const DENIES = /(?<!\p{L})(?:si|sio|siyo|not)(?!\p{L})/iu;
/**
 * Splits after the space, so each clause keeps its own ending and joining with nothing restores
 * the text; "53,000" stays whole.
 */
const CLAUSES = /(?<=[.,;!?]\s)/;

/** "Sahihi ni lita x bei", of a line whose total is something else: the amount to which these come. */
export function withProductSaid(words: string, { rows }: ExpenseImportSession): string {
  const off = rows.flatMap((row, at) =>
    row.file.doubt === 'product' && !row.isSkipped ? { file: row.file, line: lineAt(rows, at) } : [],
  );
  const told = words.split(CLAUSES).map((clause) => {
    if (!MULTIPLIES.test(clause) || DENIES.test(clause)) return clause;
    const [plate] = platesIn(clause);
    // Without a plate the doubted line must be the only one; two candidates leave the clause as
    // said.
    const [only, another] = plate ? off.filter(({ file }) => isSameTruck(plateOfLine(file), plate)) : off;
    const end = /[.,;!?]\s$/.exec(clause)?.[0] ?? '';
    return only && !another ? `mstari ${only.line} jumla ${only.file.qty * only.file.unitPrice}${end}` : clause;
  });
  return told.join('');
}
