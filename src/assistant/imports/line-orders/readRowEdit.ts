import type { ExpenseImportRow } from '@/assistant/imports/importTypes';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { anywhere } from '@/assistant/language/phrases';
import { MONTHS, readReplyDate, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { readReplyPlate } from '@/assistant/reading/names/readReplyPlate';
import { roundedToCents } from '@/core/money/amounts';
import { type Currency, currenciesIn, withoutCurrencies } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { wholeFigures } from '@/records/documents/expenseFileRow';
import { isLitrePrice } from '@/records/documents/fuelWords';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

/** What a reply corrects in a line. */
export interface RowEdit {
  readonly qty?: number;
  readonly unitPrice?: number;
  readonly total?: number;
  /** Of its price and total, where the reply names it. */
  readonly currency?: Currency;
  readonly expenseDate?: string;
  readonly truck?: string;
  readonly description?: string;
  /** Not the sum of the lines above it. */
  readonly isCost?: true;
  /** Not the same as an equal line above it. */
  readonly isAnother?: true;
  /** It pays what the books have as owed. */
  readonly isPayment?: true;
  /** It was left out, and shall be booked after all. */
  readonly isWanted?: true;
}

/** "Bei ya lita iwe 2600": its litres aren't 2600. */
const GAP = String.raw`(?:\s+(?:ya|kwa|per|kila|ni|iwe|mpya|to|is|unit|lita|liters?|litres?)\b)*\s*[:-]?\s*`;
/** "1,250" is a number, "1.250.000" none. A blank joins digits only before a group of three. */
const RUN = String.raw`(\d{1,3}(?: \d{3}(?!\d))+|\d[\d,.]*)`;
const QTY = new RegExp(String.raw`\b(?:idadi|qty|quantity|liter|lita)\b${GAP}${RUN}`);
const COUNTED = /(?<![\d,.])(\d[\d,.]*)\s*(?:l|lts?|ltrs?|lita|liters?|litres?)\b/;
const PRICE = new RegExp(String.raw`\b(?:bei|price|unit)\b${GAP}${RUN}`);
const TOTAL = new RegExp(String.raw`\b(?:jumla|total|amount|kiasi)\b${GAP}${RUN}\s*(?:(milioni|million|m|laki)\b)?`);
const NAMES_DATE = anywhere('tarehe, date');
const UNITS: Readonly<Record<string, number>> = { milioni: 1e6, million: 1e6, m: 1e6, laki: 1e5 };
const BEGINS =
  /^(?:(?:badilisha|rekebisha|change|edit|weka)\s+)?(?:idadi|qty|quantity|liter|lita|bei|price|unit|jumla|total|amount|kiasi|tarehe|date)\b/;

function numberIn(digits: string | undefined, unit = 1): number | undefined {
  const figure = digits?.replace(/[, ]/g, '').replace(/\.$/, '');
  const number = figure ? roundedToCents(Number(figure) * unit) : Number.NaN;
  return Number.isFinite(number) ? number : undefined;
}

const IS_ANOTHER = new RegExp(wrapped`
  ^(?:(?:huu|hii|hiyo)\s+)?(?:(?:ni|is)\s+)?(?:[a-z]+\s+)?(?:
    nyingine|zingine|mengine|ingine|mwingine|tofauti|another(?: one| cost| expense| fill)?|
    a different (?:one|cost|expense|fill)|different
  )(?:\s*,?\s*(?:si|sio|siyo|not)\s.*)?$
`);
/** What to say of an equal line that is a cost of its own. */
export function anotherCost(line: number): string {
  return `mstari ${line} ni gharama nyingine`;
}

/** "Ni mafuta mengine, sio ya Isaka" */
export function saysAnother(text: string): boolean {
  // "Onyesha tofauti" and "zipi tofauti" want to see something.
  return IS_ANOTHER.test(normalizeAssistantText(text)) && !beginsWithCommand(text) && !/\b[zy]?[ai]?ipi\b/i.test(text);
}

/** "Inalipa deni hilo", "ni malipo ya deni" */
const IS_PAYMENT = new RegExp(wrapped`
  ^(?:(?:huu|hii|hiyo)\s+)?
  (?:(?:ina|una|ime|ya?me)lipa|ni malipo ya|(?:it )?(?:pays|paid)|(?:is )?(?:the )?payment of)\s+
  (?:(?:lile|hilo|the|that|this)\s+)?(?:deni|debt)(?:\s+(?:hilo|lile|hiyo))?$
`);
export const saysPayment = (text: string) => IS_PAYMENT.test(normalizeAssistantText(text));

const IS_COST = /^(?:(?:huu|hii|hiyo)\s+)?(?:ni|is)\s+(?:gharama|cost|expense)\b/;

const IS_WANTED = /^(?:rudisha|restore)$/;
const NAMES_TRUCK = /^(?:lori|gari|truck)\s/;
/** "Lori DPT": the books know the rest. */
const LETTERS_OF_TRUCK = /^lori ([A-Z]{3})$/;
const DESCRIBES = /^(?:maelezo|description)\s+(?:(?:ni|iwe|yawe)\s+)?(\S.*)$/i;

export function readRowEdit(text: string): RowEdit | null {
  const said = normalizeAssistantText(text);
  if (saysAnother(text)) return { isAnother: true };
  if (saysPayment(text)) return { isPayment: true };
  if (IS_COST.test(said)) return { isCost: true };
  if (IS_WANTED.test(said)) return { isWanted: true };
  const description = DESCRIBES.exec(text.trim())?.[1];
  if (description) return { description };
  const truck = NAMES_TRUCK.test(said) && readReplyPlate(said);
  if (truck) return { truck: formatSystemTruckPlate(truck) };
  const [, letters] = LETTERS_OF_TRUCK.exec(text.trim()) ?? [];
  if (letters) return { truck: letters };
  const [currency, another] = currenciesIn(text);
  if (another) return null;
  // A date's digits are no price.
  const figures = withoutDays(normalizeAssistantText(withoutCurrencies(text)));
  const withoutPrice = figures.replace(PRICE, ' ');
  const qty = numberIn((QTY.exec(withoutPrice) ?? COUNTED.exec(withoutPrice))?.[1]);
  const [, totalText, unit = ''] = TOTAL.exec(figures) ?? [];
  const edit = {
    qty: qty === undefined ? undefined : Math.max(1, Math.round(qty)),
    unitPrice: numberIn(PRICE.exec(figures)?.[1]),
    total: numberIn(totalText, UNITS[unit]),
    ...(currency && { currency }),
    expenseDate: (NAMES_DATE.test(said) && readReplyDate(said)) || undefined,
  };
  return edit.qty || edit.unitPrice || edit.total || edit.expenseDate ? edit : null;
}

/** Is the whole reply a correction? */
export function isRowEdit(text: string): boolean {
  const said = normalizeAssistantText(text);
  const isOne = [BEGINS, IS_COST, IS_WANTED, NAMES_TRUCK, DESCRIBES].some((test) => test.test(said));
  return (isOne || saysAnother(text) || saysPayment(text)) && readRowEdit(text) !== null;
}

/** "2 tyres 315/80R22.5", but no "18 Oct parking" and no "40 feet container" */
const COUNT_IN_TEXT = new RegExp(
  String.raw`^(\d{1,3})(?=\s+(?!(?:${MONTHS}|feet|foot|inch|tons?|tonnes?|volts?|axles?)\b)\p{L}{3})`,
  'iu',
);

/** Where only its words tell how many there were, the sum is that of all of them. */
function withCountInText(file: ExpenseImportRow['file']): ExpenseImportRow['file'] {
  const count = Number(COUNT_IN_TEXT.exec(file.description)?.[1] ?? 1);
  return file.qty === 1 && count > 1 ? { ...file, qty: count, unitPrice: Math.round(file.total / count) } : file;
}

/** "2 tyres", of which there was one, is "1 tyre". */
function recounted(description: string, before: number, now: number): string {
  if (now === before || Number(COUNT_IN_TEXT.exec(description)?.[1]) !== before) return description;
  const counted = description.replace(COUNT_IN_TEXT, String(now));
  return now === 1 ? counted.replace(/^(1\s+\p{L}{3,}[^\P{L}siu])s\b/iu, '$1') : counted;
}

export const isNear = (value: number, other: number) => value > other / 3 && value < other * 3;

/** "Lita ni 3,050", of 400 litres at 3,150 each: so many would fill no truck, and it is what a litre costs. */
export const isPriceOfLitre = (
  litres: number,
  { qty, unitPrice }: Pick<ExpenseImportRow['file'], 'qty' | 'unitPrice'>,
) => qty > 1 && unitPrice > qty && isNear(litres, unitPrice) && !isNear(litres, qty);

/** "Alipewa 180", where only the price of a litre is known: nothing costs less than one. */
const isOfLitres = ({ total = 0, unitPrice }: RowEdit, file: ExpenseImportRow['file']) =>
  total > 0 && !unitPrice && file.total === 0 && isLitrePrice(file.unitPrice) && total < file.unitPrice;

/** "3,040 lita", "bei 3,040, deni", of a delivery note that has only how many litres there were */
function priceOfLitres({ qty, unitPrice, total }: RowEdit, file: ExpenseImportRow['file']): number | undefined {
  const [said, another] = [qty, unitPrice, total].filter((figure) => figure !== undefined);
  const isUnpriced = file.total === 0 && file.unitPrice <= 1 && file.qty > 1;
  return isUnpriced && said && another === undefined && isLitrePrice(said) ? said : undefined;
}

function inItsField({ qty, ...edit }: RowEdit, file: ExpenseImportRow['file']): RowEdit {
  const price = priceOfLitres({ qty, ...edit }, file);
  if (price) return { ...edit, total: undefined, unitPrice: price };
  if (isOfLitres(edit, file)) return { ...edit, total: undefined, qty: edit.total };
  const isPrice = qty !== undefined && !edit.unitPrice && !edit.total && isPriceOfLitre(qty, file);
  return { ...edit, ...(isPrice ? { unitPrice: qty } : { qty }) };
}

const foreign = (currency: Currency) => (currency === 'TZS' ? undefined : currency);

/** Without a new total, it is worked out again. */
export function applyRowEdit({ isSkipped, ...row }: ExpenseImportRow, said: RowEdit): ExpenseImportRow {
  const edit = inItsField(said, row.file);
  const file = edit.qty === undefined ? row.file : withCountInText(row.file);
  const truckHint = edit.truck ?? file.truckHint;
  const { qty = file.qty, expenseDate = file.expenseDate } = edit;
  const description = edit.description ?? recounted(file.description, file.qty, qty);
  // No price says more than its total, but where they didn't agree before.
  const isSound = file.doubt !== 'product' && Math.abs(file.qty * file.unitPrice - file.total) <= file.total * 0.01;
  const isOfTotal = file.currency !== undefined || (edit.qty === undefined && isSound);
  const priceNow = isOfTotal && edit.total ? edit.total / qty : file.unitPrice;
  const { unitPrice = priceNow } = edit;
  // So many litres, of which nobody has said the price, cost nothing yet.
  const isWorkedOut = unitPrice > 0 && (edit.qty !== undefined || edit.unitPrice !== undefined);
  const total = edit.total ?? (isWorkedOut ? qty * unitPrice : file.total);
  const isStated = (edit.unitPrice ?? edit.total) !== undefined;
  // "Kiasi 375", of a paper in kwacha, answers what its amount is, and names no shillings.
  const isKnown = file.doubt === 'amount' || [file.total, ...(file.amounts ?? [])].includes(edit.total ?? 0);
  const isItsOwn = edit.total !== undefined && isKnown;
  const kept = isStated && !isItsOwn ? undefined : file.currency;
  const currency = isStated && edit.currency ? foreign(edit.currency) : kept;
  const isDated = edit.expenseDate !== undefined && file.doubt === 'no day';
  const isTakenBack = (edit.isWanted || edit.isCost) && file.doubt === 'refused';
  // Nobody can say yes to an amount that isn't there.
  const isAccepted = edit.isCost && file.total > 0 && file.doubt !== 'currency';
  // "Lita 200", of a pump's slip that has only what one costs
  const isOfOne = file.qty === 1 && isLitrePrice(file.total) && (edit.qty ?? 1) > 1;
  const isPriced = isWorkedOut && (file.total === 0 || isOfOne);
  const isTotalRight = file.doubt === 'product' && (edit.isCost || edit.isWanted) === true;
  const isSettled =
    file.doubt === 'no day' ? isDated : isStated || isPriced || isAccepted || isTakenBack || isTotalRight;
  const doubt = isSettled ? undefined : file.doubt;
  const price = isTotalRight ? 0 : unitPrice;
  const figures =
    isStated || isWorkedOut || isTotalRight
      ? wholeFigures({ qty, unitPrice: price, total }, currency)
      : { qty, unitPrice, total };
  const isUndated = edit.expenseDate ? undefined : file.isUndated;
  // Who says the same once more is sure of it.
  const isSure = file.doubt === 'beyond usual' && (edit.isCost || edit.total === file.total);
  return {
    ...row,
    ...(edit.truck && { truckId: undefined }),
    ...(isSkipped && !edit.isWanted && !isTakenBack && { isSkipped }),
    ...(isSure && { sureOf: figures.total }),
    file: { ...file, ...figures, expenseDate, truckHint, description, currency, doubt, isUndated },
    routeConfirmed: false,
  };
}
