import { businessDay } from '@/core/time/businessTime';

import { formatSystemTruckPlate } from '../trucks/plates';
import { extractPdfTextLinesFromAsset, ocrPdfFirstPageViaCanvas } from './documentText';
import { DAY_IN_LINE, readDay } from './expenseDates';
import { type ExpenseFileRow, isInDollars, parseMoney } from './expenseFileRow';
import { parseWorkbookExpenseRows } from './expenseSheet';
import { isPdfFile, isPictureFile, type PickedFileAsset } from './pickedFile';
import { readWorkbook } from './workbookRows';

const AMOUNT = /(?:TZS|TSH)?\s*(?:\d{1,3}(?:,\d{3})+|\d+)(?:\.\d+)?/gi;
const QUANTITY = /(\d{1,3}(?:,\d{3})+|\d+(?:\.\d+)?)\s*(?:l|litr|litre|liters|qty|x)\b/i;
const ONLY_LITRES = /^(?:l|litr|litre|liters)$/i;
/** "500TZS" and "Oil 20 ltr" are no plates. */
const NO_PLATE = String.raw`(?!(?:TZS|TSH|USD|LTRS?|LTS?|LITR|LAKI|DAYS?|PCS|KG|KM)\b)`;
const PLATE = new RegExp(
  String.raw`\b(?:T?\d{2,3}${NO_PLATE}[A-Z]{2,4}|[A-Z]{1,3} ?\d{2,3} ?${NO_PLATE}[A-Z]{2,4})\b`,
  'gi',
);

/** A line of text is a cost when it has an amount: the last one is its total, the one before it the price. */
function readLine(line: string, rowIndex: number, expenseDate: string): readonly ExpenseFileRow[] {
  const undated = line.replace(DAY_IN_LINE, ' ');
  // Their digits are neither a price nor a total.
  const rest = undated.replace(PLATE, ' ');
  const amounts = (rest.match(AMOUNT) ?? []).map(parseMoney);
  const last = amounts.at(-1);
  if (last === undefined) return [];
  const price = amounts.at(-2) ?? last;
  // In a table, the number before the price counts what makes the total.
  const count = amounts.at(-3) ?? 1;
  const counted = Math.abs(count * price - last) <= last * 0.01 ? count : 1;
  const qty = Math.max(1, parseMoney(QUANTITY.exec(rest)?.[1] ?? counted));
  const unitPrice = price > 0 ? price : last;
  const total = last > 0 ? last : price * qty;
  if (total <= 0 && unitPrice <= 0) return [];
  const description = rest.replace(AMOUNT, '').replace(/\s+/g, ' ').trim();
  return [
    {
      rowIndex,
      expenseDate,
      description: description || `Statement line ${rowIndex + 1}`,
      expenseTypeName: ONLY_LITRES.test(description)
        ? 'Diesel'
        : description.split(' ').slice(0, 4).join(' ') || 'Expense',
      qty,
      unitPrice,
      total,
      routeHint: '',
      truckHint: formatSystemTruckPlate(undated.match(PLATE)?.[0]),
      supplierName: '',
      ...(isInDollars(line) && { isInDollars: true }),
    },
  ];
}

export function parseExpenseRowsFromPlainText(text: string): readonly ExpenseFileRow[] {
  // Written once, a day also stands for the lines below it.
  let day = businessDay();
  return text
    .split(/\r?\n/)
    .map((line) => line.replace(/\s+/g, ' ').trim())
    .filter(Boolean)
    .flatMap((line, at) => {
      day = readDay(line.match(DAY_IN_LINE)?.[0]) ?? day;
      return readLine(line, at, day);
    });
}

/** Of a PDF that only holds a picture, the words on its first page are read. */
async function readExpenseRowsFromPdfAsset(file: PickedFileAsset): Promise<readonly ExpenseFileRow[]> {
  const lines = await extractPdfTextLinesFromAsset(file);
  return parseExpenseRowsFromPlainText(lines.length > 0 ? lines.join('\n') : await ocrPdfFirstPageViaCanvas(file));
}

export async function readExpenseRowsFromFileAsset(file: PickedFileAsset): Promise<readonly ExpenseFileRow[]> {
  if (isPdfFile(file)) return readExpenseRowsFromPdfAsset(file);
  return parseWorkbookExpenseRows(await readWorkbook(file), file.name?.trim() ?? '');
}

/** `text` is what was recognised on a photographed statement. */
export async function readSupplierStatementRowsFromAsset(
  file: PickedFileAsset,
  text = '',
): Promise<readonly ExpenseFileRow[]> {
  return isPictureFile(file) ? parseExpenseRowsFromPlainText(text) : readExpenseRowsFromFileAsset(file);
}
