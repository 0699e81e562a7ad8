import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { readCostKind } from '@/records/expenses/costKind';
import { buildMonthlyExpenseSubmission } from '@/records/expenses/monthly/postMonthlyExpense';
import { truckPlatesMatch } from '@/records/trucks/plates';

import { daysBetween } from '../answers/reading/days';
import { collapseWhitespace } from '../language/phrases';
import type { BookedRecord, SendOnce } from '../money/confirmAndPost';
import { isCostMentioned } from '../reading/fixedCosts';
import { ANY_MONTH_PATTERN, MONTH_PATTERN, readReplyDate, removeDates } from '../reading/readReplyDate';
import type { BookedExpense, ExpenseImportRow } from './importTypes';
import { readLinePlate } from './routeResolution';
import { typeKey } from './typeNames';

const LONGEST_NAME = 40;
const TRUCK_ID = fieldList('id', 'truck_id');
const EACH_MONTH = new RegExp(`\\b${MONTH_PATTERN}`, 'gi');
const THIS_MONTH = /\b(?:huu|this)\b/i;

/**
 * A line without a date takes the month from a heading such as "ya OKTOBA 2026" (of October 2026), or from the message:
 * "bima za mwezi uliopita" (last month's insurance).
 */
function monthOf({ expenseDate, isUndated }: ExpenseImportRow['file'], { heads, isFileUndated }: Known): number {
  const said = isUndated || isFileUndated ? heads.join(' ') : '';
  // "Nimelipa tarehe 20 desemba bima za Novemba" (on 20 December, I paid November's insurance) is about November.
  const months = removeDates(said).match(EACH_MONTH) ?? said.match(EACH_MONTH) ?? [];
  // "Mwezi huu lipa bima za Novemba" (this month, pay November's insurance) is about November.
  const named = months.find((month) => !THIS_MONTH.test(month)) ?? months[0];
  const day = (named && readReplyDate(`tarehe 1 ${named}`)) || expenseDate;
  return Number(day.slice(5, 7));
}

/** Costs that never belong to a trip. */
export const FIXED_COST_WORDS =
  /\b(?:bima|insurance|latra|gps|track(?:ing|er)|subscriptions?|service contract|road licen[cs]e|leseni)\b/i;
/** Finds "ada ya kila mwezi" (monthly fee), but not "ya mwezi huu" (of this month), which may be any cost. */
const SAYS_MONTHLY = new RegExp(
  String.raw`\b(?:monthly|per month|kila mwezi|(?:ya|za) mwezi(?! (?:huu|uliopita|jana|wa|\d|${ANY_MONTH_PATTERN})))\b`,
  'i',
);

/** "Bima ya gari" (truck insurance) is "Truck insurance" in the books. */
function knownName(text: string, names: readonly string[]): string | undefined {
  const said = typeKey(text);
  const words = said.split(/[^\p{L}\d]+/u);
  const isWhole = (name: string) =>
    typeKey(name)
      .split(' ')
      .every((word) => words.includes(word));
  const alike = names.filter((name) => FIXED_COST_WORDS.test(text) && isCostMentioned(name, text));
  return (
    names.find((name) => said.includes(typeKey(name)) || isWhole(name)) ?? (alike.length === 1 ? alike[0] : undefined)
  );
}

/** "Tumelipa leo" (we paid today) isn't part of the name in "Latra ya T 355 DNJ tumelipa leo". */
const ENDS_NAME =
  /\s(?:tu(?:me|li)\w+|(?:i|zi)me\w+|paid|toka|kutoka|na|and|leo|jana|today|for|kwa|from|hii|hizi)\b.*$/i;

/** Takes "GPS TRACKING" from "GPS TRACKING — Oktoba kwa QIM" (October, for QIM). */
function newName(text: string): string | undefined {
  const [part = ''] = text
    .split(/\s+[–—-]\s+|[·,:(]/)
    .filter((each) => FIXED_COST_WORDS.test(each) || SAYS_MONTHLY.test(each));
  const name = collapseWhitespace(
    part.replace(new RegExp(`${SAYS_MONTHLY.source}|\\b${MONTH_PATTERN}|\\d+`, 'gi'), ' '),
  )
    .replace(ENDS_NAME, '')
    .replace(/\s(?:ya|za|of)$/i, '');
  return /\p{L}{3}/u.test(name) ? name.slice(0, LONGEST_NAME) : undefined;
}

interface Known {
  /** Names of monthly costs in the books. */
  readonly names: readonly string[];
  readonly trucks: readonly JsonRecord[];
  /** Headings above the lines, the file's name, and the message beside it. */
  readonly heads: readonly string[];
  /** True if no line of the file has a date, even if the message gives them one. */
  readonly isFileUndated: boolean;
}

/** Recognises "ni gharama za magari, sio za safari" (costs of the trucks, not of the trips). */
const TRIP = String.raw`(?:safari(?:ni)?|njiani|barabarani|trips?|routes?|road)\b`;
const NOT_OF_TRIP = new RegExp(
  [
    String.raw`\b(?:si|sio|siyo|not|no|isn'?t|aren'?t|weren'?t|wasn'?t|bila|nje ya|outside|without)\s+(?:(?:za|ya|ni|kwa|kwenye|for|of|on|in|a|an|any|the)\s+)*${TRIP}`,
    String.raw`\bha(?:ya|zi|i|li)(?:ko|po|husu|husiani|kuwa|kuwepo)\s+(?:(?:na|kwenye|katika)\s+)?${TRIP}`,
    String.raw`\b(?:ma)?(?:gari|lori)\s+(?:ye|le)nyewe\b|\btrucks? (?:itself|themselves)\b`,
  ].join('|'),
  'i',
);

/** The name of a monthly cost, from the line or from a heading above all lines. */
function nameIn({ file, expenseTypeId, expenseTypeLabel }: ExpenseImportRow, { names, heads }: Known) {
  const { description, expenseTypeName, beside = '', section = '', supplierName } = file;
  const own = `${description} ${expenseTypeName}`;
  // The company may have a type with this name for costs of trips.
  const isTyped = expenseTypeId !== undefined && typeKey(own).includes(typeKey(expenseTypeLabel));
  const ofLine = knownName(`${own} · ${beside} · ${section}`, names);
  if (ofLine ?? (FIXED_COST_WORDS.test(own) && !isTyped))
    return ofLine ?? newName(description) ?? newName(expenseTypeName);
  const ofHeads = knownName(heads.join(' · '), names);
  if (heads.some((head) => NOT_OF_TRIP.test(head))) {
    // "Comprehensive" below "Truck insurance" is only a detail, so the heading is the name.
    const ofAll = readCostKind(own) === null ? ofHeads : undefined;
    return ofAll ?? (description || expenseTypeName).slice(0, LONGEST_NAME);
  }
  const isOnlyPayee = supplierName !== '' && description === supplierName;
  if (!isOnlyPayee && readCostKind(own) !== null) return undefined;
  const isOfMonth = heads.some((head) => FIXED_COST_WORDS.test(head) || (SAYS_MONTHLY.test(head) && !expenseTypeId));
  return ofHeads ?? (isOfMonth ? heads.map(newName).find(Boolean) : undefined);
}

/** Monthly costs of a truck are booked without a trip. */
export function withMonthlyCost(row: ExpenseImportRow, known: Known): ExpenseImportRow {
  const name = nameIn(row, known);
  const plate = readLinePlate(row.file);
  const truck = name && plate && known.trucks.find((each) => truckPlatesMatch(each.registration_number, plate));
  if (!truck) return row;
  const monthly = { name, month: monthOf(row.file, known), truckId: firstPresentText(truck, TRUCK_ID) };
  // The sum of a month is no reason for doubt, because the month is one cost.
  const { doubt, ...file } = row.file;
  return { ...row, file: doubt === 'summary' ? file : row.file, expenseTypeLabel: name, monthly };
}

/** Moves a monthly cost to another truck. If that truck is unknown, the line becomes a trip's cost. */
export function moveToTruck(row: ExpenseImportRow, plate: string, trucks: readonly JsonRecord[]): ExpenseImportRow {
  const truck = trucks.find((each) => truckPlatesMatch(each.registration_number, plate));
  const truckId = truck && firstPresentText(truck, TRUCK_ID);
  return { ...row, truckLabel: plate, monthly: row.monthly && truckId ? { ...row.monthly, truckId } : undefined };
}

/** In days. A monthly cost that lies further back is of another year. */
export const HALF_YEAR = 180;

/** The books have each monthly cost once per truck and month, whatever its amount. */
export function isSameMonthlyCost({ monthly, file }: ExpenseImportRow, expense: BookedExpense): boolean {
  return (
    monthly !== undefined &&
    expense.month === monthly.month &&
    Math.abs(daysBetween(expense.day, file.expenseDate)) <= HALF_YEAR &&
    typeKey(expense.typeName) === typeKey(monthly.name) &&
    truckPlatesMatch(expense.truck, readLinePlate(file))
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
): Promise<BookedRecord> {
  const body = {
    month: monthly?.month,
    amount: file.total,
    expense_name: monthly?.name,
    expense_date: file.expenseDate,
    truck_id: monthly?.truckId,
    ...(supplierId && { supplier_id: fieldText(supplierId) }),
    ...payment,
  };
  return sendOnce.submit(
    { ...buildMonthlyExpenseSubmission(token, { path: '/monthly-expenses', body }, false), title },
    item,
  );
}
