import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isRowAlreadyPosted,
  lineAt,
  rowOf,
  writtenFigures,
} from '@/assistant/imports/importTypes';
import { readLineNumber } from '@/assistant/imports/importWords';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import { withLineNumbers } from '@/assistant/uploads/which-line/lineOrdinals';
import { LEAST_AMOUNT } from '@/assistant/uploads/which-line/spokenLine';
import { truckPlatesMatch } from '@/records/trucks/plates';

/** "Namba 3 T 816 DQV parking ni 15,000": the truck names the line, unless it is what the line shall have. */
const NAMES_BEFORE =
  /^(?!(?:ni|iwe|weka|lori|gari|truck|maelezo)\b)(?:\p{L}+\s+)?(?:(?:ya|wa|la|ile|of|for|the)\s+)*$/iu;
const GOES_ON = /^\s+[\p{L}\d]/u;

function truckNaming(rest: string): string | undefined {
  const [plate, another] = platePlacesIn(rest);
  const isName =
    plate && !another && NAMES_BEFORE.test(rest.slice(0, plate.from)) && GOES_ON.test(rest.slice(plate.to));
  return isName ? plate.plate : undefined;
}

const DENIED = /\b(?:si|sio|siyo|not|badala ya|instead of)\s+(.+)/i;

/** "… sio 25,000": what the line has so far. */
function amountDenied(rest: string): number | undefined {
  const [denied] = readNamedAmounts(DENIED.exec(rest)?.[1] ?? '');
  return denied?.value && denied.value >= LEAST_AMOUNT ? denied.value : undefined;
}

/**
 * "Namba 3 T 816 DQV …", where line 3 is of another truck: the message with the number of the line that it means. Where that
 * may be several, as by an amount alone, `unclear` has them.
 */
export function withMeantLine(words: string, open: ExpenseImportSession) {
  const { line = 0, rest = '' } = readLineNumber(withLineNumbers(words)) ?? {};
  const { rows } = open;
  const numbered = rowOf(rows, line);
  const [truck, amount] = [truckNaming(rest), amountDenied(rest)];
  const fits = (row: ExpenseImportRow) =>
    (!truck || truckPlatesMatch(row.file.truckHint, truck)) &&
    (!amount || Object.values(writtenFigures(row)).includes(amount));
  if (!numbered || fits(numbered)) return null;
  const others = rows.filter((row) => fits(row) && !row.isSkipped && !isRowAlreadyPosted(row));
  // Of a file's row with several costs, each has a line of its own here.
  const ofFile = others.filter(({ file }) => file.ownNumber === line);
  const linesOf = (found: readonly ExpenseImportRow[]) => found.map((row) => lineAt(rows, rows.indexOf(row)));
  const [only, another] = linesOf(ofFile.length > 0 ? ofFile : others);
  if (only === undefined) return null;
  if (truck && another) return { words: rest, unclear: [] };
  const isSure = (truck !== undefined || ofFile.length > 0) && !another;
  return isSure ? { words: `mstari ${only} ${rest}`, unclear: [] } : { words, unclear: linesOf([numbered, ...others]) };
}
