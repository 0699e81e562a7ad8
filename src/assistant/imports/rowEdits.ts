import { findCurrencies } from '@/core/money/currencyMentions';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

import { beginsWithCommand } from '../language/commandWords';
import { createPhraseRegex } from '../language/phrases';
import { readReplyDate, removeDates } from '../reading/readReplyDate';
import { readReplyPlate } from '../reading/readReplyPlate';
import type { ExpenseImportRow, MonthlyCost } from './importTypes';

export interface RowEdit {
  readonly qty?: number;
  readonly unitPrice?: number;
  readonly total?: number;
  readonly expenseDate?: string;
  readonly truck?: string;
  readonly description?: string;
  /** The line is a real cost, and not the sum of others. */
  readonly isCost?: true;
  /** The line is a separate cost, and not a duplicate. */
  readonly isAnother?: true;
  readonly isWanted?: true;
}

/** "Bei ya lita iwe 2600" (the price per litre should be 2600): "lita" isn't the quantity here. */
const GAP = String.raw`(?:\s+(?:ya|kwa|per|kila|ni|iwe|mpya|to|is|unit|lita|liters?|litres?)\b)*\s*[:-]?\s*`;
/** "1,250" is a number, "1.250.000" isn't. A space only joins groups of three digits. */
const RUN = String.raw`(\d{1,3}(?: \d{3}(?!\d))+|\d[\d,.]*)`;
const QTY = new RegExp(String.raw`\b(?:idadi|qty|quantity|liter|lita)\b${GAP}${RUN}`);
const COUNTED = /(?<![\d,.])(\d[\d,.]*)\s*(?:l|lts?|ltrs?|lita|liters?|litres?)\b/;
const PRICE = new RegExp(String.raw`\b(?:bei|price|unit)\b${GAP}${RUN}`);
const TOTAL = new RegExp(String.raw`\b(?:jumla|total|amount|kiasi)\b${GAP}${RUN}\s*(?:(milioni|million|m|laki)\b)?`);
const NAMES_DATE = createPhraseRegex('tarehe, date');
const UNITS: Readonly<Record<string, number>> = { milioni: 1e6, million: 1e6, m: 1e6, laki: 1e5 };
const BEGINS =
  /^(?:(?:badilisha|rekebisha|change|edit|weka)\s+)?(?:idadi|qty|quantity|liter|lita|bei|price|unit|jumla|total|amount|kiasi|tarehe|date)\b/;

function numberIn(digits: string | undefined, unit = 1): number | undefined {
  const figure = digits?.replace(/[, ]/g, '').replace(/\.$/, '');
  const number = figure ? Math.round(Number(figure) * unit) : Number.NaN;
  return Number.isFinite(number) ? number : undefined;
}

const IS_ANOTHER =
  /^(?:(?:huu|hii|hiyo)\s+)?(?:(?:ni|is)\s+)?(?:[a-z]+\s+)?(?:nyingine|zingine|mengine|ingine|mwingine|tofauti|another(?: one| cost| expense| fill)?|a different (?:one|cost|expense|fill)|different)(?:\s*,?\s*(?:si|sio|siyo|not)\s.*)?$/;
/** The command that books a duplicate as a separate cost. */
export function separateCostCommand(position: number): string {
  return `mstari ${position + 1} ni gharama nyingine`;
}

/** True for "ni mafuta mengine" (it's another fill), which is the answer if a line looks like a duplicate. */
export function isSeparateCostReply(text: string): boolean {
  // "Onyesha tofauti" (show the differences) asks to see something.
  return IS_ANOTHER.test(normalizeAssistantText(text)) && !beginsWithCommand(text) && !/\b[zy]?[ai]?ipi\b/i.test(text);
}

const IS_COST = /^(?:(?:huu|hii|hiyo)\s+)?(?:ni|is)\s+(?:gharama|cost|expense)\b/;

const IS_WANTED = /^(?:rudisha|restore)$/;
const NAMES_TRUCK = /^(?:lori|gari|truck)\s/;
const DESCRIBES = /^(?:maelezo|description)\s+(?:(?:ni|iwe|yawe)\s+)?(\S.*)$/i;

export function readRowEdit(text: string): RowEdit | null {
  const said = normalizeAssistantText(text);
  if (isSeparateCostReply(text)) return { isAnother: true };
  if (IS_COST.test(said)) return { isCost: true };
  if (IS_WANTED.test(said)) return { isWanted: true };
  const description = DESCRIBES.exec(text.trim())?.[1];
  if (description) return { description };
  const truck = NAMES_TRUCK.test(said) && readReplyPlate(said);
  if (truck) return { truck: formatSystemTruckPlate(truck) };
  // Corrections have to be in shillings.
  if (findCurrencies(text).some((currency) => currency !== 'TZS')) return null;
  // The digits of a date aren't a price.
  const figures = removeDates(said);
  const withoutPrice = figures.replace(PRICE, ' ');
  const qty = numberIn((QTY.exec(withoutPrice) ?? COUNTED.exec(withoutPrice))?.[1]);
  const [, totalText, unit = ''] = TOTAL.exec(figures) ?? [];
  const edit = {
    qty: qty === undefined ? undefined : Math.max(1, qty),
    unitPrice: numberIn(PRICE.exec(figures)?.[1]),
    total: numberIn(totalText, UNITS[unit]),
    expenseDate: (NAMES_DATE.test(said) && readReplyDate(said)) || undefined,
  };
  return edit.qty || edit.unitPrice || edit.total || edit.expenseDate ? edit : null;
}

export function isRowEdit(text: string): boolean {
  const said = normalizeAssistantText(text);
  const isOne = [BEGINS, IS_COST, IS_WANTED, NAMES_TRUCK, DESCRIBES].some((test) => test.test(said));
  return (isOne || isSeparateCostReply(text)) && readRowEdit(text) !== null;
}

/** A monthly cost moves to the month of its new day, unless a heading has named another month. */
function moveToDay(cost: MonthlyCost, before: string, day: string): MonthlyCost {
  const monthOf = (date: string) => Number(date.slice(5, 7));
  return cost.month === monthOf(before) ? { ...cost, month: monthOf(day) } : cost;
}

/** Without a new total, the total is calculated again. */
export function applyRowEdit({ isSkipped, ...row }: ExpenseImportRow, edit: RowEdit): ExpenseImportRow {
  const { file } = row;
  const truckHint = edit.truck ?? file.truckHint;
  const { qty = file.qty, expenseDate = file.expenseDate, description = file.description } = edit;
  // A new total changes the price, unless the two didn't match before.
  const isSound = Math.abs(file.qty * file.unitPrice - file.total) <= file.total * 0.01;
  const isOfTotal = file.currency !== undefined || (edit.qty === undefined && isSound);
  const priceNow = isOfTotal && edit.total ? Math.round(edit.total / qty) : file.unitPrice;
  const { unitPrice = priceNow } = edit;
  const isWorkedOut = edit.qty !== undefined || edit.unitPrice !== undefined;
  const total = edit.total ?? (isWorkedOut ? qty * unitPrice : file.total);
  const isStated = (edit.unitPrice ?? edit.total) !== undefined;
  const currency = isStated ? undefined : file.currency;
  const isDated = edit.expenseDate !== undefined && file.doubt === 'no day';
  const isTakenBack = (edit.isWanted || edit.isCost) && file.doubt === 'refused';
  // The user can't confirm an amount that is missing.
  const isAccepted = edit.isCost && file.total > 0;
  const isSettled = file.doubt === 'no day' ? isDated : isStated || isAccepted || isTakenBack;
  const doubt = isSettled ? undefined : file.doubt;
  const isUndated = edit.expenseDate ? undefined : file.isUndated;
  return {
    ...row,
    monthly: row.monthly && moveToDay(row.monthly, file.expenseDate, expenseDate),
    ...(isSkipped && !edit.isWanted && !isTakenBack && { isSkipped }),
    file: { ...file, qty, unitPrice, total, expenseDate, truckHint, description, currency, doubt, isUndated },
    routeConfirmed: false,
  };
}
