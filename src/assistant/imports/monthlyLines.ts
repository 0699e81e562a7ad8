import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { costKindIn } from '@/records/expenses/costKind';
import { monthlySubmission } from '@/records/expenses/monthly/postMonthlyExpense';
import { truckPlatesMatch } from '@/records/trucks/plates';

import { tidy } from '../language/phrases';
import type { Booked, SendOnce } from '../money/postOnce';
import { MONTHS, readReplyDate } from '../reading/readReplyDate';
import { isCostNamed } from '../reading/standingCosts';
import type { BookedExpense, ExpenseImportRow } from './importTypes';
import { plateOfLine } from './routeResolution';
import { typeKey } from './typeNames';

const LONGEST_NAME = 40;
const TRUCK_ID = fieldList('id', 'truck_id');
const MONTH_NAMED = new RegExp(`\\b(?:${MONTHS})\\b`, 'i');

/** "… ya OKTOBA 2026" above the lines, else the month of their day. */
function monthOf({ expenseDate, isUndated }: ExpenseImportRow['file'], heads: readonly string[]): number {
  const named = isUndated ? MONTH_NAMED.exec(heads.join(' '))?.[0] : undefined;
  const day = (named && readReplyDate(`1 ${named}`)) || expenseDate;
  return Number(day.slice(5, 7));
}

/** What has no trip, whoever pays it. */
export const STANDING =
  /\b(?:bima|insurance|latra|gps|track(?:ing|er)|subscriptions?|service contract|road licen[cs]e|leseni)\b/i;
/** "Ada ya kila mwezi"; "ya mwezi huu" may be any cost of it. */
const SAYS_MONTHLY = new RegExp(
  String.raw`\b(?:monthly|per month|kila mwezi|(?:ya|za) mwezi(?! (?:huu|uliopita|jana|wa|\d|${MONTHS})))\b`,
  'i',
);

/** "Bima ya gari" is the "Truck insurance" of the books, and "Weighbridge agents: subscriptions" has all words of its name. */
function knownName(text: string, names: readonly string[]): string | undefined {
  const said = typeKey(text);
  const words = said.split(/[^\p{L}\d]+/u);
  const isWhole = (name: string) =>
    typeKey(name)
      .split(' ')
      .every((word) => words.includes(word));
  const alike = names.filter((name) => STANDING.test(text) && isCostNamed(name, text));
  return (
    names.find((name) => said.includes(typeKey(name)) || isWhole(name)) ?? (alike.length === 1 ? alike[0] : undefined)
  );
}

/** "Latra ya T 355 DNJ tumelipa leo": behind these words follows something else. */
const ENDS_NAME =
  /\s(?:tu(?:me|li)\w+|(?:i|zi)me\w+|paid|toka|kutoka|na|and|leo|jana|today|for|kwa|from|hii|hizi)\b.*$/i;

/** "GPS TRACKING — Oktoba kwa QIM" */
function newName(text: string): string | undefined {
  const [part = ''] = text.split(/\s+[–—-]\s+|[·,:(]/).filter((each) => STANDING.test(each) || SAYS_MONTHLY.test(each));
  const name = tidy(part.replace(new RegExp(`${SAYS_MONTHLY.source}|\\b(?:${MONTHS})\\b|\\d+`, 'gi'), ' '))
    .replace(ENDS_NAME, '')
    .replace(/\s(?:ya|za|of)$/i, '');
  return /\p{L}{3}/u.test(name) ? name.slice(0, LONGEST_NAME) : undefined;
}

interface Known {
  /** Of such costs in the books. */
  readonly names: readonly string[];
  readonly trucks: readonly JsonRecord[];
  /** What stands above the lines, the name of the file, and what was said beside it. */
  readonly heads: readonly string[];
}

/** "Ni gharama za magari, sio za safari" */
const TRIP = String.raw`(?:safari(?:ni)?|njiani|barabarani|trips?|routes?|road)\b`;
const NOT_OF_TRIP = new RegExp(
  [
    String.raw`\b(?:si|sio|siyo|not|no|isn'?t|aren'?t|weren'?t|wasn'?t|bila|nje ya|outside|without)\s+(?:(?:za|ya|ni|kwa|kwenye|for|of|on|in|a|an|any|the)\s+)*${TRIP}`,
    String.raw`\bha(?:ya|zi|i|li)(?:ko|po|husu|husiani|kuwa|kuwepo)\s+(?:(?:na|kwenye|katika)\s+)?${TRIP}`,
    String.raw`\b(?:ma)?(?:gari|lori)\s+(?:ye|le)nyewe\b|\btrucks? (?:itself|themselves)\b`,
  ].join('|'),
  'i',
);

/** Each line says what it is, or the title says it of all: then lines only have whom it is paid to. */
function nameIn({ file, expenseTypeId, expenseTypeLabel }: ExpenseImportRow, { names, heads }: Known) {
  const { description, expenseTypeName, beside = '', section = '', supplierName } = file;
  const own = `${description} ${expenseTypeName}`;
  // The company may have a type of that name, for trips.
  const isTyped = expenseTypeId !== undefined && typeKey(own).includes(typeKey(expenseTypeLabel));
  const ofLine = knownName(`${own} · ${beside} · ${section}`, names);
  if (ofLine ?? (STANDING.test(own) && !isTyped)) return ofLine ?? newName(description) ?? newName(expenseTypeName);
  const ofHeads = knownName(heads.join(' · '), names);
  if (heads.some((head) => NOT_OF_TRIP.test(head))) {
    // "Comprehensive", below "Truck insurance", only says which.
    const ofAll = costKindIn(own) === null ? ofHeads : undefined;
    return ofAll ?? (description || expenseTypeName).slice(0, LONGEST_NAME);
  }
  const isOnlyPayee = supplierName !== '' && description === supplierName;
  if (!isOnlyPayee && costKindIn(own) !== null) return undefined;
  const isOfMonth = heads.some((head) => STANDING.test(head) || (SAYS_MONTHLY.test(head) && !expenseTypeId));
  return ofHeads ?? (isOfMonth ? heads.map(newName).find(Boolean) : undefined);
}

/** What trucks cost by the month has no trip. */
export function withMonth(row: ExpenseImportRow, known: Known): ExpenseImportRow {
  const name = nameIn(row, known);
  const plate = plateOfLine(row.file);
  const truck = plate && known.trucks.find((each) => truckPlatesMatch(each.registration_number, plate));
  if (!name || !truck) return row;
  const monthly = { name, month: monthOf(row.file, known.heads), truckId: firstPresentText(truck, TRUCK_ID) };
  // What it comes to in a month is just what it costs.
  const { doubt, ...file } = row.file;
  return { ...row, file: doubt === 'summary' ? file : row.file, expenseTypeLabel: name, monthly };
}

/** One for each truck and month, whatever it cost. */
export function isSameMonthly({ monthly, file }: ExpenseImportRow, expense: BookedExpense): boolean {
  return (
    monthly !== undefined &&
    expense.month === monthly.month &&
    typeKey(expense.typeName) === typeKey(monthly.name) &&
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
    ...payment,
  };
  return sendOnce.submit({ ...monthlySubmission(token, { path: '/monthly-expenses', body }, false), title }, item);
}
