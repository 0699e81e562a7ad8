import { isTown } from '@/assistant/answers/logistics/places';
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isSettled,
  lineAt,
  rowOf,
  writtenFigures,
} from '@/assistant/imports/importTypes';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { readReplyAmount } from '@/assistant/reading/amounts-days/readReplyAmount';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { choosesLines, DOES_NOT_KNOW } from '@/assistant/uploads/line-orders/sortedLines';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { currenciesIn } from '@/core/money/namedCurrency';
import { costKindIn } from '@/records/expenses/costKind';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { newNameIn, orderIn } from './orderInWords';

/** "Ni ya 402, sio 381": the only truck of the file with these digits or letters. */
function otherTruck(part: string, rows: ExpenseImportSession['rows']): string | null {
  const trucks = rows.flatMap(({ file }) => (platesIn(file.truckHint).length > 0 ? file.truckHint : []));
  const [only, another] = new Set(trucks.filter((truck) => truck.split(' ').includes(part.toUpperCase())));
  return only && !another ? `lori ${only}` : null;
}

/** "876 ni DPT": the rest of a plate of which the file has only a part. */
function wholePlate(rest: string, row: ExpenseImportRow | undefined, rows: ExpenseImportSession['rows']) {
  const said = rest.replace(/\b(?:si|sio|siyo|not)\s+(?:ya\s+)?\w+\s*$/i, '').trim();
  const [, part] = /^(?:ni|iwe|is)\s+(?:(?:ya|ile|the)\s+)*(?:t\s?)?(\d{3}|[a-z]{3})\W*$/i.exec(said) ?? [];
  const written = /^(?:T\s?)?(\d{3}|[A-Z]{3})$/i.exec(row?.file.truckHint ?? '')?.[1];
  if (!part || !written || /\d/.test(part) === /\d/.test(written)) return part && otherTruck(part, rows);
  return `lori T ${/\d/.test(written) ? `${written} ${part}` : `${part} ${written}`.toUpperCase()}`;
}

/** "Ile ya Iringa ni Morogoro": what the line was named by is another supplier, or another place. Whatever else is told of it is no text of its. */
function renamed(rest: string, name: string, row: ExpenseImportRow | undefined): string | null {
  const newName = newNameIn(rest);
  const old = name.split(' ').at(-1)?.toLowerCase();
  if (!row || !newName || !old) return null;
  if (row.supplierLabel?.toLowerCase().includes(old)) return `supplier ${newName}`;
  const { description } = row.file;
  if (!isTown(newName)) return null;
  const at = description.toLowerCase().indexOf(old);
  if (row.file.beside?.toLowerCase().includes(old)) return `maelezo ${description} ${newName}`;
  return at < 0 ? null : `maelezo ${description.slice(0, at)}${newName}${description.slice(at + old.length)}`;
}

/** It would leave the line as it is. */
export function changesNothing(order: string, { file, isSkipped }: ExpenseImportRow): boolean {
  return (
    order === `lori ${file.truckHint}` ||
    order === `tarehe ${file.expenseDate}` ||
    (order === 'ruka' && isSkipped === true)
  );
}

const STAYS =
  /\b(?:(?:i|li|u|zi)(?:na|ta)?(?:baki|kae)e?|i?ach[ae]|bakiza|leave(?: it)?|keep)\s+(?:(?:na|kwa|ni|ile|ya|yetu|at|our|the)\s+)*(?=\d)/i;

/** "Inabaki 600,000", "acha 600,000", of a line that the books have at that, and the paper at more */
function staysAsBooked(rest: string, { maybeBooked = '' }: ExpenseImportRow): boolean {
  const [amount, another] = readNamedAmounts(rest).flatMap(({ value }) => value ?? []);
  return STAYS.test(rest) && amount !== undefined && !another && maybeBooked.endsWith(formatMoneyWhole(amount));
}

const TELLS =
  /(?<!\p{L})(?:ni|ndi\p{L}*|ndo|is|was|(?:i|zi|li|ya|a|wa|u|tu)(?:li|me)(?:ye|yo|cho|lo)?\p{L}{3,})(?!\p{L})/iu;
/** "Sio ya T 402 DAB, ni ya ofisi", "sijui kama ni T 402 DAB" */
const DENIES = new RegExp(String.raw`\b(?:si|sio|siyo|ha(?:i|li|zi)kuwa|not)\b|${DOES_NOT_KNOW}`, 'i');
const IS_ITS_TRUCK = /^\W*(?:(?:ya|la|wa|gari|lori|of|for|truck)\W+)+$/i;

/** "Haina gari, ni T 402 DAB ndo alijaza": whatever else is told of a line without a truck, the only one that is named. */
function truckGiven(rest: string, { file }: ExpenseImportRow, isNumbered: boolean): string | null {
  const [plate, another] = platesIn(rest);
  if (!plate || another || platesIn(file.truckHint).length > 0) return null;
  const beside = rest.replace(plate, ' ');
  const isTold = (isNumbered && IS_ITS_TRUCK.test(beside)) || (TELLS.test(beside) && !/\d/.test(beside));
  return isTold && !DENIES.test(beside) && !choosesLines(beside) ? `lori ${plate}` : null;
}

const isFuel = ({ expenseTypeLabel, file }: ExpenseImportRow) =>
  (costKindIn(expenseTypeLabel) ?? costKindIn(file.description)) === 'fuel';

/** "T 160 DXJ alipewa lita 250", which has bought coolant, too: what is only named by its truck has the litres of its fuel. */
function hasOtherLitres(order: string, name: string, row: ExpenseImportRow, rows: ExpenseImportSession['rows']) {
  const isOfTruck = ({ file }: ExpenseImportRow) => truckPlatesMatch(name, file.truckHint);
  return (
    order.startsWith('lita ') && isOfTruck(row) && !isFuel(row) && rows.some((each) => isOfTruck(each) && isFuel(each))
  );
}

const DENIED = /(?<!\p{L})(?:si|sio|siyo|not|badala ya|instead of)\s+(\d[\d,]*)/iu;

/** "Zainabu alipewa 240,000 sio 260,000": of his lines, the one that has the amount which is denied. */
function deniesOther(rest: string, { file }: ExpenseImportRow, rows: ExpenseImportSession['rows']): boolean {
  const denied = Number(DENIED.exec(rest)?.[1]?.replaceAll(',', ''));
  return file.total !== denied && rows.some((row) => row.file.total === denied);
}

/** What is said of a line beside the words that name it, as a command for it. */
export const orderOfLine = (open: ExpenseImportSession) => (rest: string, line: number, name: string) => {
  const row = rowOf(open.rows, line);
  if (row && staysAsBooked(rest, row)) return 'ruka';
  const order =
    wholePlate(rest, row, open.rows) ??
    orderIn(rest, row && writtenFigures(row)) ??
    (row ? truckGiven(rest, row, name === '') : null) ??
    renamed(rest, name, row);
  const isOfOther =
    row && (hasOtherLitres(order ?? '', name, row, open.rows) || (name !== '' && deniesOther(rest, row, open.rows)));
  return order && row && !isOfOther && !changesNothing(order, row) ? order : null;
};

/** What a receipt is asked about: "10,000" where its amount can't be read. */
function answerOf(words: string, { rows: [row], awaitingBulkConfirm }: ExpenseImportSession): string | null {
  if (!row || awaitingBulkConfirm) return null;
  const { file } = row;
  const amount = file.doubt === 'amount' ? readReplyAmount(words) : null;
  const [currency = ''] = currenciesIn(words);
  return amount ? `jumla ${amount} ${currency}`.trim() : null;
}

/** A receipt is the only line of its import: whatever is said of a line is said of it. `rest` is what follows a yes or no. */
export function orderOfOnlyLine(words: string, rest: string, open: ExpenseImportSession): string | null {
  const [row, another] = open.rows;
  if (!row || another || isSettled(row) || beginsWithCommand(words)) return null;
  const order = answerOf(words, open) ?? (rest ? orderIn(rest, row.file) : null);
  return order && `mstari ${lineAt(open.rows, 0)} ${order}`;
}
