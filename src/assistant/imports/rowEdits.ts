import { normalizeAssistantText } from '@/records/matching/assistantText';

import { anywhere } from '../language/phrases';
import { readReplyDate, withoutDays } from '../reading/readReplyDate';
import type { ExpenseImportRow } from './importTypes';

/** What a reply corrects in a line. */
interface RowEdit {
  readonly qty?: number;
  readonly unitPrice?: number;
  readonly total?: number;
  readonly expenseDate?: string;
}

const GAP = String.raw`\s*[:-]?\s*`;
const RUN = String.raw`(\d[\d,. ]*)`;
const QTY = new RegExp(String.raw`\b(?:idadi|qty|quantity|liter|lita)\b${GAP}(\d+(?:\.\d+)?)`);
const PRICE = new RegExp(String.raw`\b(?:bei|price|unit)\b${GAP}${RUN}`);
const TOTAL = new RegExp(String.raw`\b(?:jumla|total|amount|kiasi)\b${GAP}${RUN}(?:(milioni|million|m|laki)\b)?`);
const NAMES_DATE = anywhere('tarehe, date');
const UNITS: Readonly<Record<string, number>> = { milioni: 1e6, million: 1e6, m: 1e6, laki: 1e5 };
const BEGINS =
  /^(?:(?:badilisha|rekebisha|change|edit|weka)\s+)?(?:idadi|qty|quantity|liter|lita|bei|price|unit|jumla|total|amount|kiasi|tarehe|date)\b/;

/** "1,250" is a number, "1.250.000" none. A blank joins digits only before a group of three. */
function numberIn(run: string | undefined, unit = 1): number | undefined {
  const figure = /^\d[\d,.]*(?: \d{3}(?!\d))*/
    .exec(run ?? '')?.[0]
    .replace(/[, ]/g, '')
    .replace(/\.$/, '');
  const number = figure ? Math.round(Number(figure) * unit) : Number.NaN;
  return Number.isFinite(number) ? number : undefined;
}

export function readRowEdit(text: string): RowEdit | null {
  const said = normalizeAssistantText(text);
  // A date's digits are no price.
  const figures = withoutDays(said);
  const [, qtyText] = QTY.exec(figures) ?? [];
  const [, totalText, unit = ''] = TOTAL.exec(figures) ?? [];
  const edit = {
    qty: qtyText === undefined ? undefined : Math.max(1, Math.round(Number(qtyText))),
    unitPrice: numberIn(PRICE.exec(figures)?.[1]),
    total: numberIn(totalText, UNITS[unit]),
    expenseDate: (NAMES_DATE.test(said) && readReplyDate(said)) || undefined,
  };
  return edit.qty || edit.unitPrice || edit.total || edit.expenseDate ? edit : null;
}

/** Is the whole reply a correction? */
export function isRowEdit(text: string): boolean {
  return BEGINS.test(normalizeAssistantText(text)) && readRowEdit(text) !== null;
}

/** Without a new total, it is worked out again. */
export function applyRowEdit(row: ExpenseImportRow, edit: RowEdit): ExpenseImportRow {
  const { file } = row;
  const { qty = file.qty, unitPrice = file.unitPrice, expenseDate = file.expenseDate } = edit;
  const isWorkedOut = edit.qty !== undefined || edit.unitPrice !== undefined;
  const total = edit.total ?? (isWorkedOut ? qty * unitPrice : file.total);
  return { ...row, file: { ...file, qty, unitPrice, total, expenseDate }, routeConfirmed: false };
}
