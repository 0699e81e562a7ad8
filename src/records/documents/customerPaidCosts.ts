import { pickLargestAmountFromLine } from '@/records/invoices/new-invoices/invoiceHintAmounts';
import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';
import { readCostKind } from '../expenses/costKind';
import type { ExpenseFileRow } from './expenseFileRow';
import { readExpenseRowsFromFileAsset } from './expenseFiles';
import { parseExpenseRowsFromPlainText } from './expenseText';
import { type ExpenseDocumentHints, isLitrePrice, parseExpenseDocumentHints } from './fuelFormHints';
import { extractLitersFromText } from './fuelWords';
import { isPdfFile, isSheetFile, type PickedFileAsset } from './pickedFile';
import { DATE_IN_TEXT_PATTERN } from './sheetDates';

type Costs = readonly ExpenseDocumentHints[];

const kindOf = ({ expenseTypeName, description }: ExpenseFileRow) =>
  readCostKind(expenseTypeName) ?? readCostKind(description);

/** A line without words is fuel if its unit price fits a litre. */
function isFuel(row: ExpenseFileRow): boolean {
  const kind = kindOf(row);
  return kind === 'fuel' || (kind === null && row.qty > 1 && isLitrePrice(row.unitPrice, row.currency));
}

function costOfRow(row: ExpenseFileRow): ExpenseDocumentHints {
  const { truckHint, expenseDate, isUndated, doubt, qty, unitPrice, total, currency, description } = row;
  const isOther = currency !== undefined && currency !== 'USD';
  // The kind of cost may only be in a title, such as "Cash advances to drivers" above their names.
  const titled =
    kindOf(row) === null ? [row.section, row.letterhead].find((text) => readCostKind(text ?? '')) : undefined;
  return {
    truck_plate: truckHint,
    ...(!isUndated && doubt !== 'no day' && { expense_date: expenseDate }),
    quantity: qty,
    ...(isFuel(row) ? { expense_type_hint: 'diesel' } : { expense_type_hint: titled ?? description, description }),
    ...(isOther
      ? { other_currency: currency }
      : { unit_price: unitPrice, total_amount: total, currency: currency ? 'usd' : 'tzs' }),
  };
}

/** True if the file's own total shows that these are all its costs. */
function isProven(rows: readonly ExpenseFileRow[]): boolean {
  const sum = rows.reduce((all, { total }) => all + total, 0);
  return rows.some(({ totalBelow }) => totalBelow && Math.abs(totalBelow.stated - sum) < 1);
}

export interface CustomerPaidCosts {
  readonly costs: Costs;
  /** Lines of the file that weren't read as costs. Tell the user about each of them. */
  readonly left: readonly string[];
}

const textOf = ({ expenseDate, truckHint, description, total }: ExpenseFileRow) =>
  [expenseDate, truckHint, description, total.toLocaleString('en-US')].filter(Boolean).join(' ');

/** For a customer who has paid for several trucks or several things. */
function costsOfList(rows: readonly ExpenseFileRow[], isSheet: boolean): CustomerPaidCosts {
  const own = rows.filter(
    ({ truckHint, repeatedIn, isReversed, doubt = 'no day' }) =>
      truckHint && !repeatedIn && !isReversed && !['sum', 'too small', 'refused'].includes(doubt),
  );
  const areAllCosts = isProven(own) || (isSheet && own.every(({ isUndated }) => !isUndated));
  const costs = areAllCosts ? own : own.filter((row) => row.qty > 1 || kindOf(row) !== null);
  const days = new Set(costs.map(({ truckHint, expenseDate }) => truckHint + expenseDate));
  const areSeveral = new Set(costs.map(kindOf)).size > 1;
  const isList = days.size > 1 || ((areAllCosts || areSeveral) && costs.length > 1);
  if (!isList) return { costs: [], left: [] };
  const left = rows.filter((row) => !costs.includes(row) && !row.repeatedIn && !row.isReversed);
  return { costs: costs.map(costOfRow), left: [...left.map(textOf), ...(rows[0]?.unread ?? [])] };
}

const SUM = /\b(?:total|jumla)\b/i;
const NO_COST = /\b(?:vat|kodi|tax|net|price|bei|rate|unit|sub ?-?total|balance|salio)\b/i;
/** Removed from the name of a cost, as in "Fuel value USD". */
const BESIDE_NAME = /\b(?:value|amount|kiasi|thamani|tzs|tshs?|usd)\b|[^\p{L}\s/&-]+/giu;

/** Each cost has a name and an amount, and they must add up to the form's total. */
function costsOfForm(text: string): Costs {
  const form = parseExpenseDocumentHints(text);
  const lines = text.split(/\r?\n/).map((line) => line.replace(DATE_IN_TEXT_PATTERN, ' ').trim());
  const end = lines.findLastIndex((line) => SUM.test(line) && pickLargestAmountFromLine(line) > 0);
  const total = pickLargestAmountFromLine(lines[end] ?? '');
  const costs: { readonly name: string; readonly amount: number }[] = [];
  let left = total;
  for (const line of lines.slice(0, Math.max(0, end)).reverse()) {
    if (left <= 0) break;
    const isCost = !NO_COST.test(line) && !extractLitersFromText(line) && findInvoiceNumbers(line).length === 0;
    const amount = isCost ? pickLargestAmountFromLine(line) : 0;
    if (amount > 0) costs.unshift({ name: line.replace(BESIDE_NAME, ' ').replace(/\s+/g, ' ').trim(), amount });
    left -= amount;
  }
  if (left !== 0 || costs.length < 2 || form.other_currency) return [];
  return costs.map(({ name, amount }) => {
    const quantity = (readCostKind(name) === 'fuel' && form.quantity) || 1;
    const price = Math.round((amount / quantity) * 100) / 100;
    const { truck_plate, customer_name, expense_date, currency } = form;
    const own = { quantity, unit_price: price, total_amount: amount, expense_type_hint: name, description: name };
    return { truck_plate, customer_name, expense_date, currency, ...own };
  });
}

/** What a customer has paid for trucks. Empty if it was only one thing. */
export async function readCustomerPaidCosts(file: PickedFileAsset, text: string): Promise<CustomerPaidCosts> {
  const isSheet = isSheetFile(file);
  // The table of a PDF tells more than the text that the server has read from it.
  const rows = isSheet || isPdfFile(file) ? await readExpenseRowsFromFileAsset(file).catch(() => []) : [];
  const listed = costsOfList(rows.length > 0 ? rows : parseExpenseRowsFromPlainText(text), isSheet);
  return listed.costs.length > 0 ? listed : { costs: costsOfForm(text), left: [] };
}
