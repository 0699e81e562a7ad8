import { businessDay } from '@/core/time/businessTime';

import { formatSystemTruckPlate } from '../trucks/plates';
import { type ExpenseFileRow, wholeFigures } from './expenseFileRow';
import { endInBalance } from './runningBalance';
import { cellAmount, currencyIn, saysSum } from './sheetCells';
import { DAY_IN_LINE, dayReader } from './sheetDays';

/** With the signs that make it a credit: "(250,000)", "-250,000", "250,000 CR". */
const AMOUNT =
  /\(?(?:-\s?)?(?:TZS|TSHS?|USD)?[.\s]*(?:\d{1,3}(?:[.,]\d{3})+(?:[.,]\d{1,2})?|\d+(?:\.\d+)?)(?!\d)(?:\/[=-])?\)?(?:\s?CR\b)?/gi;
const CREDIT = /^\s*[(-]|\bCR$/i;
const QUANTITY = /(\d{1,3}(?:,\d{3})+|\d+(?:\.\d+)?)\s*(?:l|litr|litre|liters|qty|x)\b/i;
const ONLY_LITRES = /^(?:l|litr|litre|liters)$/i;
/** "500TZS" and "Oil 20 ltr" are no plates. */
const NO_PLATE = String.raw`(?!(?:TZS|TSH|USD|LTRS?|LTS?|LITR|LAKI|DAYS?|PCS|KG|KM)\b)`;
const PLATE = new RegExp(
  String.raw`\b(?:T?\d{2,3}${NO_PLATE}[A-Z]{2,4}|[A-Z]{1,3} ?\d{2,3} ?${NO_PLATE}[A-Z]{2,4})\b`,
  'gi',
);
/** "INV-3345" */
const REFERENCE = /(?<![\w-])(?!tzs|tsh|usd)[a-z]+[-/]?\d[\w/-]*/gi;
const PAGE = /\bpage\s*:?\s*\d/i;
const BALANCE = /\b(?:opening|closing) balance\b|\bbalance (?:[bc]\/?[df]|brought|carried)\b/i;

interface Line {
  readonly text: string;
  readonly rowIndex: number;
  readonly day: string | null;
  readonly plate: string | undefined;
  /** Without day, plate and references: their digits are no money. */
  readonly rest: string;
  readonly amounts: readonly number[];
}

function linesIn(text: string): readonly Line[] {
  const lines = text
    .split(/\r?\n/)
    .map((line) => line.replace(/\s+/g, ' ').trim())
    .filter(Boolean);
  const days = lines.map((line) => line.match(DAY_IN_LINE)?.[0] ?? '');
  const readDay = dayReader(days);
  return lines.flatMap((line, rowIndex): Line | readonly Line[] => {
    if (PAGE.test(line)) return [];
    const undated = line.replace(DAY_IN_LINE, ' ');
    const rest = undated.replace(PLATE, ' ').replace(REFERENCE, ' ');
    const amounts = (rest.match(AMOUNT) ?? []).map((each) => {
      const amount = Math.abs(cellAmount(each));
      return CREDIT.test(each) ? -amount : amount;
    });
    return { text: line, rowIndex, day: readDay(days[rowIndex]), plate: undated.match(PLATE)?.[0], rest, amounts };
  });
}

/** A line of text is a cost when it has an amount: the last one is its total, the one before it the price. */
function costOf({ text, rowIndex, plate, rest, amounts }: Line, expenseDate: string): readonly ExpenseFileRow[] {
  const last = amounts.at(-1);
  const description = rest.replace(AMOUNT, ' ').replace(/\s+/g, ' ').trim();
  if (last === undefined || last < 0 || saysSum(description) || BALANCE.test(text)) return [];
  const price = amounts.at(-2) ?? last;
  // In a table, the number before the price counts what makes the total.
  const count = amounts.at(-3) ?? 1;
  const counted = Math.abs(count * price - last) <= last * 0.01 ? count : 1;
  const qty = cellAmount(QUANTITY.exec(rest)?.[1] ?? counted) || 1;
  const unitPrice = price > 0 ? price : last;
  const total = last > 0 ? last : unitPrice * qty;
  if (total <= 0) return [];
  return [
    {
      rowIndex,
      expenseDate,
      description: description || `Statement line ${rowIndex + 1}`,
      expenseTypeName: ONLY_LITRES.test(description)
        ? 'Diesel'
        : description.split(' ').slice(0, 4).join(' ') || 'Expense',
      ...wholeFigures({ qty, unitPrice, total }),
      routeHint: '',
      truckHint: formatSystemTruckPlate(plate),
      supplierName: '',
      ...(currencyIn(text) === 'usd' && { isInDollars: true }),
    },
  ];
}

/** The costs in the text of a paper. */
export function parseExpenseRowsFromPlainText(text: string): readonly ExpenseFileRow[] {
  const lines = linesIn(text);
  const hasBalance = endInBalance(lines.map(({ amounts }) => amounts));
  // Above the first cost stand addresses, telephones and accounts.
  const first = lines.findIndex(({ day, plate, amounts }) => amounts.length > 0 && (day !== null || plate));
  // Written once, a day also stands for the lines below it.
  let expenseDate = businessDay();
  return lines.flatMap((line) => {
    expenseDate = line.day ?? expenseDate;
    if (line.rowIndex < first) return [];
    const amounts = hasBalance && line.amounts.length > 1 ? line.amounts.slice(0, -1) : line.amounts;
    return costOf({ ...line, amounts }, expenseDate);
  });
}
