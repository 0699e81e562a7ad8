import type { BookedExpense, ExpenseImportRow } from '@/assistant/imports/importTypes';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { tidy } from '@/assistant/language/phrases';
import type { Booked, SendOnce } from '@/assistant/money/booking/postOnce';
import { MONTHS, readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { isCostNamed, namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { wrapped } from '@/core/text/wrapped';
import { withoutPlate } from '@/records/documents/columns/rowWords';
import { nameOfCost, noteOfCost } from '@/records/documents/receiptCosts';
import { costKindIn } from '@/records/expenses/costKind';
import { monthlySubmission } from '@/records/expenses/monthly/postMonthlyExpense';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { typeKey } from './expenseTypes';

const LONGEST_NAME = 40;
const TRUCK_ID = fieldList('id', 'truck_id');
const MONTH_NAMED = new RegExp(`\\b(?:${MONTHS})\\b`, 'i');

/** "… ya OKTOBA 2026" above the lines, else the month of their day. */
function monthOf({ expenseDate, isUndated }: ExpenseImportRow['file'], heads: readonly string[]): number {
  const named = isUndated ? MONTH_NAMED.exec(heads.join(' '))?.[0] : undefined;
  const day = (named && readReplyDate(`1 ${named}`)) || expenseDate;
  return Number(day.slice(5, 7));
}

const PAPER = /\b(?:bima|insurance|latra|(?:road|vehicle) licen[cs]e|leseni)\b/i;
/** What has no trip, whoever pays it. */
export const STANDING = new RegExp(
  String.raw`${PAPER.source}|\b(?:gps|track(?:ing|er)|subscriptions?|service contract)\b`,
  'i',
);
/** "Ada ya kila mwezi"; "ya mwezi huu" may be any cost of it. */
const SAYS_MONTHLY = new RegExp(
  String.raw`\b(?:monthly|per month|kila mwezi|(?:ya|za) mwezi(?! (?:huu|uliopita|jana|wa|\d|${MONTHS})))\b`,
  'i',
);

/** A card for the roads abroad is bought beside the insurance of a truck. */
const COMESA = /\b(?:comesa|yellow card)\b/i;

/** "Bima ya gari" is the "Truck insurance" of the books, and "Weighbridge agents: subscriptions" has all words of its name. */
function knownName(text: string, all: readonly string[]): string | undefined {
  const names = COMESA.test(text) ? all.filter((name) => COMESA.test(name)) : all;
  const said = typeKey(text);
  const words = said.split(/[^\p{L}\d]+/u);
  const isWhole = (name: string) =>
    typeKey(name)
      .split(' ')
      .every((word) => words.includes(word));
  const alike = names.filter((name) => (STANDING.test(text) || COMESA.test(text)) && isCostNamed(name, text));
  return (
    names.find((name) => said.includes(typeKey(name)) || isWhole(name)) ?? (alike.length === 1 ? alike[0] : undefined)
  );
}

/** "Latra ya T 355 DNJ tumelipa leo": behind these words follows something else. */
const ENDS_NAME =
  /\s(?:tu(?:me|li)\w+|(?:i|zi)me\w+|paid|toka|kutoka|na|and|leo|jana|today|for|kwa|from|hii|hizi)\b.*$/i;

/** "Monthly expense" says only that it is one. */
const IS_COST = /^(?:expenses?|costs?|gharama|matumizi)$/i;

const PARTS = /\s+[–—-]\s+|[·,:(]/;

/** "Yellow card ya gari ya Juma" */
const COMESA_CARD = 'COMESA card';

/** "GPS TRACKING — Oktoba kwa QIM" */
function newName(text: string): string | undefined {
  if (COMESA.test(text)) return COMESA_CARD;
  return nameInPart(text.split(PARTS).find((each) => STANDING.test(each) || SAYS_MONTHLY.test(each)));
}

/** "Leseni ya mwaka ujao" */
const OF_YEAR = /\s(?:ya |za |for )?(?:mwaka (?:ujao|huu)|(?:next|this) year)\b/gi;

/** "Tumelipa latra", "ni leseni": the verb is no part of the name. */
const THAT_IT_WAS_PAID =
  /^(?:(?:(?:tu|ni|wa|a)(?:me|li)(?:sha)?)?lip(?:a|ia)|(?:(?:i|we|they)(?:'ve)? )?paid|(?:h(?:ii|iyo) )?ni|it'?s|(?:this |it )?is)\s+(?:(?:for|an?|the)\s+)?/i;

function nameInPart(part = ''): string | undefined {
  const name = tidy(
    part.replace(OF_YEAR, '').replace(new RegExp(`${SAYS_MONTHLY.source}|\\b(?:${MONTHS})\\b|\\d+`, 'gi'), ' '),
  )
    .replace(THAT_IT_WAS_PAID, '')
    .replace(ENDS_NAME, '')
    .replace(/\s(?:ya|za|of)$/i, '');
  return /\p{L}{3}/u.test(name) && !IS_COST.test(name) ? name.slice(0, LONGEST_NAME) : undefined;
}

const ONLY_MONTHLY =
  /\b(?:(?:monthly|indirect) (?:expenses?|costs?)|gharama (?:ya|za) (?:kila )?mwezi)(?: (?:hii|hizi))?\b|\b(?:(?:ya|za|for|of) )?(?:mwezi huu|this month)\b/gi;

/** "Toka salio la Bima Salama" */
const WHOSE_MONEY = /(?:^|\s)(?:(?:ku)?toka|from|kwa|salio|balance|deposit|funds)\b.*$/i;

/** "Monthly expense, latra": whoever hands in a paper knows what it is. */
export function nameSaid(words: string, names: readonly string[]): string | undefined {
  const part = words
    .split(PARTS)
    .map((each) => withoutPlate(each.replace(ONLY_MONTHLY, ' ').replace(WHOSE_MONEY, '')))
    .find(namesStandingCost);
  return part && (knownName(part, names) ?? (COMESA.test(part) ? COMESA_CARD : nameInPart(part)));
}

interface Known {
  /** Of the only line. */
  readonly said: string;
  /** Of such costs in the books. */
  readonly names: readonly string[];
  readonly trucks: readonly JsonRecord[];
  /** What stands above the lines, the name of the file, and what was said beside it. */
  readonly heads: readonly string[];
}

/** "Ni gharama za magari, sio za safari" */
const TRIP = String.raw`(?:safari(?:ni)?|njiani|barabarani|trips?|routes?|road)\b`;
export const NOT_OF_TRIP = new RegExp(
  [
    String.raw`\b(?:si|sio|siyo|not|no|isn'?t|aren'?t|weren'?t|wasn'?t|bila|nje ya|outside|without)\s+(?:(?:za|ya|ni|kwa|kwenye|for|of|on|in|a|an|any|the)\s+)*${TRIP}`,
    String.raw`\bha(?:ya|zi|i|li)(?:ko|po|husu|husiani|kuwa|kuwepo)\s+(?:(?:na|kwenye|katika)\s+)?${TRIP}`,
    wrapped`
      \bha(?:li|i|zi|ya)na\s+${TRIP}|
      (?:
        \b(?:monthly|indirect) expense (?:hii|hizi|hiyo|tu)\b|
        (?:^|[,;]\s*)(?:monthly|indirect) expenses?\s*(?:[,;]|$)
      )|\b(?:iwe|ziwe|kama|ni|as an?) (?:monthly|indirect)\b
    `,
    String.raw`\b(?:ma)?(?:gari|lori)\s+(?:ye|le)nyewe\b|\btrucks? (?:itself|themselves)\b`,
  ].join('|'),
  'i',
);

export const HAS_NO_TRIP = 'haina safari';

const HAVE_NO_TRIP = 'hazina safari';

/** A truck of the company that was on no trip that day: its user may say that the cost is of none. */
export const lacksOnlyTrip = ({ status, isSkipped, truckId, file }: ExpenseImportRow) =>
  status === 'missing_route' && !isSkipped && truckId !== undefined && !file.isUndated && !file.doubt;

/** The same of a lone paper, whatever else it lacks. */
export function mayHaveNoTrip([row, another]: readonly ExpenseImportRow[]): boolean {
  return row?.status === 'missing_route' && !another && !row.isSkipped && row.truckId !== undefined;
}

/** What says so of all costs that lack nothing else. */
export const offTripOrder = (rows: readonly ExpenseImportRow[]): readonly string[] =>
  mayHaveNoTrip(rows) ? [HAS_NO_TRIP] : rows.some(lacksOnlyTrip) ? [HAVE_NO_TRIP] : [];

/** Where a border agent has sold it, a tracking seal is hired for the trip. */
function isHiredForTrip({ file, supplierId, expenseTypeLabel }: ExpenseImportRow): boolean {
  const isOfBorder = supplierId !== undefined && costKindIn(expenseTypeLabel) === 'border';
  // A card may be the least of what a bill lists.
  const bought = file.items ? file.expenseTypeName : file.description;
  return isOfBorder && !PAPER.test(bought) && !COMESA.test(bought);
}

/** Each line says what it is, or the title says it of all: then lines only have whom it is paid to. */
function nameIn(row: ExpenseImportRow, { names, heads }: Known) {
  const { file, expenseTypeId, expenseTypeLabel } = row;
  const { description, expenseTypeName, beside = '', section = '', supplierName } = file;
  const own = `${description} ${expenseTypeName}`;
  // The company may have a type of that name, for trips.
  const isTyped = expenseTypeId !== undefined && typeKey(own).includes(typeKey(expenseTypeLabel));
  const isOfTrip = isHiredForTrip(row);
  const ofLine = isOfTrip ? undefined : knownName(`${own} · ${beside} · ${section}`, names);
  if (!isOfTrip && (ofLine ?? (STANDING.test(own) && !isTyped)))
    return ofLine ?? newName(description) ?? newName(expenseTypeName);
  const ofHeads = knownName(heads.join(' · '), names);
  const bought = nameOfCost(description);
  if (heads.some((head) => NOT_OF_TRIP.test(head))) {
    // "Comprehensive", below "Truck insurance", only says which.
    const ofAll = costKindIn(own) === null ? ofHeads : undefined;
    return ofAll ?? (bought || nameOfCost(expenseTypeName));
  }
  const isOnlyPayee = supplierName !== '' && description === supplierName;
  // Nobody buys fuel by the month: "Saidi (Tracking)" has ordered it.
  const isFuel = costKindIn(expenseTypeLabel) === 'fuel';
  if (isFuel || (!isOnlyPayee && costKindIn(own) !== null)) return undefined;
  const isOfMonth = heads.some((head) => STANDING.test(head) || (SAYS_MONTHLY.test(head) && !expenseTypeId));
  return ofHeads ?? (isOfMonth ? (heads.map(newName).find(Boolean) ?? bought) : undefined);
}

/** What trucks cost by the month has no trip. */
export function withMonth(row: ExpenseImportRow, known: Known): ExpenseImportRow {
  const printed = nameIn(row, known);
  // "Bima ya mwezi" tells it of any paper.
  const isSaid = printed !== undefined || SAYS_MONTHLY.test(known.said);
  const name = (isSaid ? nameSaid(known.said, known.names) : undefined) ?? printed;
  const plate = plateOfLine(row.file);
  const truck = plate && known.trucks.find((each) => truckPlatesMatch(each.registration_number, plate));
  if (!name || !truck) return row;
  const monthly = { name, month: monthOf(row.file, known.heads), truckId: firstPresentText(truck, TRUCK_ID) };
  // What it comes to in a month is just what it costs.
  const { doubt, ...file } = row.file;
  return { ...row, file: doubt === 'summary' ? file : row.file, expenseTypeLabel: name, monthly };
}

/** What was paid in full before a receipt's day is none of its payment, where the amount is another one. */
const isPaidBefore = ({ file }: ExpenseImportRow, { day, unpaid, total }: BookedExpense) =>
  file.isPaid === true &&
  file.documentNumber !== undefined &&
  unpaid === 0 &&
  total !== file.total &&
  day < file.expenseDate;

/** One for each truck and month, whatever it cost; of the same amount, the books may call it a little otherwise. */
export function isSameMonthly(row: ExpenseImportRow, expense: BookedExpense): boolean {
  const { monthly, file } = row;
  return (
    monthly !== undefined &&
    !isPaidBefore(row, expense) &&
    expense.month === monthly.month &&
    (typeKey(expense.typeName) === typeKey(monthly.name) ||
      (expense.total === file.total && isCostNamed(expense.typeName, monthly.name))) &&
    truckPlatesMatch(expense.truck, plateOfLine(file))
  );
}

export function postMonthlyRow(
  sendOnce: SendOnce,
  { monthly, file, supplierId }: ExpenseImportRow,
  {
    token,
    title,
    item,
    payment,
  }: { readonly token: string; readonly title: string; readonly item: string; readonly payment: JsonRecord },
): Promise<Booked> {
  const body = {
    month: monthly?.month,
    amount: file.total,
    expense_name: monthly?.name,
    expense_date: file.expenseDate,
    truck_id: monthly?.truckId,
    ...(supplierId && { supplier_id: fieldText(supplierId) }),
    ...(file.documentNumber && { description: noteOfCost('', file.documentNumber) }),
    ...payment,
  };
  return sendOnce.submit({ ...monthlySubmission(token, { path: '/monthly-expenses', body }, false), title }, item);
}
