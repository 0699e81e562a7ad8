import { businessDay } from '@/core/time/businessTime';

import { formatSystemTruckPlate } from '../trucks/plates';
import { extractPdfTextLinesFromAsset, ocrPdfFirstPageViaCanvas } from './documentText';
import { parseDate } from './expenseDates';
import { type ExpenseFileRow, parseMoney } from './expenseFileRow';
import { parseWorkbookExpenseRows } from './expenseSheet';
import { isPdfFile, isPictureFile, type PickedFileAsset } from './pickedFile';
import { readWorkbook } from './workbookRows';

const DATE = /(?<!\d)(?:\d{4}[/-]\d{1,2}[/-]\d{1,2}|\d{1,2}[/-]\d{1,2}[/-]\d{2,4})(?!\d)/;
const AMOUNT = /(?:TZS|TSH)?\s*(?:\d{1,3}(?:,\d{3})+|\d+)(?:\.\d+)?/gi;
const QUANTITY = /(\d+(?:\.\d+)?)\s*(?:l|litr|litre|liters|qty|x)\b/i;
/** "500TZS" and "Oil 20 ltr" are no plates. */
const NO_PLATE = String.raw`(?!(?:TZS|TSH|USD|LTRS?|LTS?|LITR|LAKI|DAYS?|PCS|KG|KM)\b)`;
const PLATE = new RegExp(
  String.raw`\b(?:T?\d{2,3}${NO_PLATE}[A-Z]{2,4}|[A-Z]{1,3} ?\d{2,3} ?${NO_PLATE}[A-Z]{2,4})\b`,
  'gi',
);

/** A line of text is a cost when it has an amount: the last one is its total, the one before it the price. */
function readLine(written: string, rowIndex: number): readonly ExpenseFileRow[] {
  const line = written.replace(/\s+/g, ' ').trim();
  const date = DATE.exec(line)?.[0];
  // Their digits are neither a price nor a total.
  const rest = line.replace(date ?? '', ' ').replace(PLATE, ' ');
  const amounts = (rest.match(AMOUNT) ?? []).map(parseMoney);
  const last = amounts.at(-1);
  if (last === undefined) return [];
  const price = amounts.at(-2) ?? last;
  const qty = Math.max(1, Math.round(Number(QUANTITY.exec(rest)?.[1] ?? 1)));
  const unitPrice = price > 0 ? price : last;
  const total = last > 0 ? last : price * qty;
  if (total <= 0 && unitPrice <= 0) return [];
  const description = rest.replace(AMOUNT, '').replace(/\s+/g, ' ').trim();
  return [
    {
      rowIndex,
      expenseDate: date ? parseDate(date) : businessDay(),
      description: description || `Statement line ${rowIndex + 1}`,
      expenseTypeName: description.split(' ').slice(0, 4).join(' ') || 'Expense',
      qty,
      unitPrice,
      total,
      routeHint: '',
      truckHint: formatSystemTruckPlate(line.replace(date ?? '', ' ').match(PLATE)?.[0]),
      supplierName: '',
    },
  ];
}

export function parseExpenseRowsFromPlainText(text: string): readonly ExpenseFileRow[] {
  return text
    .split(/\r?\n/)
    .filter((line) => line.trim())
    .flatMap(readLine);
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
