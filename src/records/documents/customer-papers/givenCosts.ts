import { detectColumns } from '@/records/documents/columns/columnHeadings';
import { parseExpenseRowsFromPlainText } from '@/records/documents/cost-texts/costsInText';
import {
  type CostDoubt,
  type ExpenseFileRow,
  type StatedTotal,
  withoutTakenBack,
} from '@/records/documents/expenseFileRow';
import { readExpenseRowsFromFileAsset } from '@/records/documents/expenseFiles';
import { extractLitersFromText, isLitrePrice } from '@/records/documents/fuelWords';
import { isPdfFile, isSheetFile, type PickedFileAsset } from '@/records/documents/pickedFile';
import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { toldTotals } from '@/records/documents/whole-file/toldTotals';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { pickLargestAmountFromLine } from '@/records/invoices/new-invoices/invoiceHintAmounts';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { type ExpenseDocumentHints, parseExpenseDocumentHints } from './fuelFormHints';

type Costs = readonly ExpenseDocumentHints[];

const kindOf = ({ expenseTypeName, description }: ExpenseFileRow) =>
  costKindIn(expenseTypeName) ?? costKindIn(description);

/** Nothing but litres and their price tells that a line without words is fuel. */
function isFuel(row: ExpenseFileRow): boolean {
  const kind = kindOf(row);
  return kind === 'fuel' || (kind === null && row.qty > 1 && isLitrePrice(row.unitPrice, row.currency));
}

/** On a customer's list, "advance for the road" is what a driver was given. */
const IS_ADVANCE = /\badvances?\b/i;

/** "Litres at our pump", "Nyota Tyres Ltd": in the head of a paper, these words tell a place or a name. */
const OF_NAMES: readonly (CostKind | null)[] = ['oil', 'tyres', 'spares', 'repair'];

/** "Cash advances to drivers", above their names. Fuel has its litres in the line itself. */
function titleOf(row: ExpenseFileRow): string | undefined {
  if (kindOf(row) !== null || IS_ADVANCE.test(row.description)) return undefined;
  const [ofSection, ofHead] = [row.section, row.letterhead].map((text) => costKindIn(text ?? ''));
  if (ofSection && ofSection !== 'fuel') return row.section;
  return ofHead && ofHead !== 'fuel' && !OF_NAMES.includes(ofHead) ? row.letterhead : undefined;
}

function costOfRow(row: ExpenseFileRow): ExpenseDocumentHints {
  const { truckHint, expenseDate, qty, unitPrice, total, currency, description, documentNumber, twin } = row;
  const isOther = currency !== undefined && currency !== 'USD';
  // "Iringa agent", above its fills, is what tells them from others of the same truck.
  const beside = [row.beside, row.section].filter(Boolean).join(' ');
  const titled = titleOf(row);
  return {
    truck_plate: truckHint,
    expense_date: expenseDate,
    ...(row.isUndated && { is_undated: true as const }),
    quantity: qty,
    ...(documentNumber && { document_number: documentNumber }),
    ...(beside && { beside }),
    ...(twin && { twin }),
    ...(isFuel(row)
      ? { expense_type_hint: 'diesel' }
      : {
          expense_type_hint: titled ?? (IS_ADVANCE.test(description) ? `driver ${description}` : description),
          description,
        }),
    ...(isOther
      ? { other_currency: currency }
      : { unit_price: unitPrice, total_amount: total, currency: currency ? 'usd' : 'tzs' }),
  };
}

/** Does the file's own total say that these are all its costs? */
function isProven(rows: readonly ExpenseFileRow[]): boolean {
  const sum = rows.reduce((all, { total }) => all + total, 0);
  return rows.some(({ totalBelow }) => totalBelow && Math.abs(totalBelow.stated - sum) < 1);
}

export interface GivenCosts {
  readonly costs: Costs;
  /** Lines of the list that aren't among them: whoever hands it in should hear of each. */
  readonly left: readonly string[];
  /** Those that the list itself has taken back, and those of which it has taken back a part. */
  readonly reversed?: readonly string[];
  readonly lowered?: readonly ExpenseFileRow[];
  /** What the list states, and what its costs come to. */
  readonly totals?: readonly StatedTotal[];
}

const textOf = ({ expenseDate, truckHint, description, total }: ExpenseFileRow) =>
  [expenseDate, truckHint, description, total.toLocaleString('en-US')].filter(Boolean).join(' ');

/** What came off the whole list, or off a line that nobody can tell. */
const textsOfCredits = ({ credits = [] }: ExpenseFileRow, sum: number) =>
  credits.flatMap(({ text, total }) => (Math.abs(total - sum) < 1 ? [] : `${text} -${total.toLocaleString('en-US')}`));

const UNSURE: readonly CostDoubt[] = ['sum', 'too small', 'too large', 'refused', 'amount', 'no day'];

/** Each line of a list, where a customer has paid for several trucks, or for several things. */
function costsOfList(listed: readonly ExpenseFileRow[], isSheet: boolean): GivenCosts {
  const rows = listed.map(withoutTakenBack);
  const sure = rows.filter(
    ({ repeatedIn, isReversed, doubt = 'total' }) => !repeatedIn && !isReversed && !UNSURE.includes(doubt),
  );
  // Whose truck got it may be all that can't be read, or that nobody has written down.
  const lacksOnlyTruck = (row: ExpenseFileRow) => isSheet && !row.isUndated && isFuel(row);
  const own = isProven(sure) ? sure : sure.filter((row) => row.truckHint || lacksOnlyTruck(row));
  const areAllCosts = isProven(own) || (isSheet && own.every(({ isUndated }) => !isUndated));
  const costs = areAllCosts ? own : own.filter((row) => row.qty > 1 || (kindOf(row) ?? titleOf(row)));
  const days = new Set(costs.map(({ truckHint, expenseDate }) => truckHint + expenseDate));
  const areSeveral = new Set(costs.map(kindOf)).size > 1;
  const lowered = listed.filter(({ takenBack }, at) => takenBack && costs.some((cost) => cost === rows[at]));
  const isList = days.size > 1 || lowered.length > 0 || ((areAllCosts || areSeveral) && costs.length > 1);
  if (!isList) return { costs: [], left: [] };
  const sum = costs.reduce((all, { total }) => all + total, 0);
  // "To be deducted" is what they come to.
  const left = rows.filter(
    (row) => !costs.includes(row) && !row.repeatedIn && !row.isReversed && Math.abs(row.total - sum) >= 1,
  );
  const credits = rows.flatMap((row) => textsOfCredits(row, sum));
  return {
    costs: costs.map(costOfRow),
    left: [...left.map(textOf), ...credits, ...(rows[0]?.unread ?? [])],
    reversed: rows.filter(({ isReversed }) => isReversed).map(textOf),
    lowered,
    totals: toldTotals(rows, costs),
  };
}

const SUM = /\b(?:total|jumla)\b/i;
const NO_COST = /\b(?:vat|kodi|tax|net|price|bei|rate|unit|sub ?-?total|balance|salio)\b/i;
/** "Fuel value USD" */
const BESIDE_NAME = /\b(?:value|amount|kiasi|thamani|tzs|tshs?|usd)\b|[^\p{L}\s/&-]+/giu;

/** A form that names each cost beside its amount, and proves them by the total below. */
function costsOfForm(text: string): Costs {
  const form = parseExpenseDocumentHints(text);
  const lines = text.split(/\r?\n/).map((line) => line.replace(DAY_IN_LINE, ' ').trim());
  const end = lines.findLastIndex((line) => SUM.test(line) && pickLargestAmountFromLine(line) > 0);
  const total = pickLargestAmountFromLine(lines[end] ?? '');
  const costs: { readonly name: string; readonly amount: number }[] = [];
  let left = total;
  for (const line of lines.slice(0, Math.max(0, end)).reverse()) {
    if (left <= 0) break;
    const isCost = !NO_COST.test(line) && !extractLitersFromText(line) && invoiceNumbersIn(line).length === 0;
    const amount = isCost ? pickLargestAmountFromLine(line) : 0;
    if (amount > 0) costs.unshift({ name: line.replace(BESIDE_NAME, ' ').replace(/\s+/g, ' ').trim(), amount });
    left -= amount;
  }
  if (left !== 0 || costs.length < 2 || form.other_currency) return [];
  return costs.map(({ name, amount }) => {
    const quantity = (costKindIn(name) === 'fuel' && form.quantity) || 1;
    const price = Math.round((amount / quantity) * 100) / 100;
    const { truck_plate, customer_name, expense_date, currency } = form;
    const own = { quantity, unit_price: price, total_amount: amount, expense_type_hint: name, description: name };
    return { truck_plate, customer_name, expense_date, currency, ...own };
  });
}

/** "Date, Truck, Litres" head no money: how much a litre costs, a person has to say. */
function countsOnlyLitres(text: string): boolean {
  const headings = text.split(/\r?\n/).map((line) => detectColumns(line.split(/[^\p{L}]+/u)));
  const { total, foreign, unitPrice } = headings.find(
    ({ qty, date, truck }) => qty && (date ?? truck) !== undefined,
  ) ?? {
    total: 0,
  };
  return [total, foreign, unitPrice].every((column) => column === undefined);
}

const asLitres = ({ total, totalBelow: _, ...row }: ExpenseFileRow): ExpenseFileRow => ({
  ...row,
  ...{ description: 'Diesel', expenseTypeName: 'Diesel', qty: total, unitPrice: 0, total: 0 },
});

const sumOf = (costs: Costs) => costs.reduce((sum, { total_amount = 0 }) => sum + total_amount, 0);

/** All that a customer's list or form says it has paid for trucks; none where it is about one thing. */
export async function readGivenCosts(file: PickedFileAsset, text: string): Promise<GivenCosts> {
  const isSheet = isSheetFile(file);
  // The table of a PDF tells more than the text that the server gives of it.
  const rows = isSheet || isPdfFile(file) ? await readExpenseRowsFromFileAsset(file).catch(() => []) : [];
  const inText = rows.length > 0 ? [] : parseExpenseRowsFromPlainText(text);
  const lines = rows.length > 0 ? rows : countsOnlyLitres(text) ? inText.map(asLitres) : inText;
  const listed = costsOfList(lines, isSheet);
  // What one of several trucks got isn't what the whole list comes to.
  const areSeveral = new Set(lines.map(({ truckHint }) => truckHint).filter(Boolean)).size > 1;
  const ofForm = areSeveral ? [] : costsOfForm(text);
  // "Fuel (litres) 100", above its value, costs nothing by itself: a form's own total knows.
  const isForm = ofForm.length > 0 && sumOf(ofForm) !== sumOf(listed.costs);
  if (listed.costs.length > 0 && !isForm) return listed;
  return areSeveral ? { costs: [], left: lines.map(textOf) } : { costs: ofForm, left: [] };
}
