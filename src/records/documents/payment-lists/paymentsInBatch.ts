import { type ExpenseFileRow, wholeFigures } from '@/records/documents/expenseFileRow';
import { paymentOnPaper } from '@/records/documents/payment-proof/paymentOnPaper';
import { thingIn } from '@/records/documents/receipts/thingOnLine';
import { cellAmount } from '@/records/documents/sheets/sheetCells';
import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { parseSlipHintsFromText } from '@/records/documents/slipHints';
import { formatSystemTruckPlate, plateNamedIn } from '@/records/trucks/plates';
import { payoutRows } from './payoutRows';

const GROUPED = /(?<![\d,.])\d{1,3}(?:,\d{3})+(?:\.\d\d)?(?![\d,])/g;
const LEAST_PAYMENTS = 2;

const amountsIn = (line: string) => (line.match(GROUPED) ?? []).map((amount) => cellAmount(amount));

/**
 * Whom a bank or a wallet has paid with one order, each as a cost of its own: beside the other rows' amounts, theirs come to
 * a total that the paper states. Nothing for any other paper.
 */
export function paymentsInBatch(text: string): readonly ExpenseFileRow[] {
  const rows = payoutRows(text).map((row) => ({ ...row, amounts: amountsIn(row.line) }));
  const payments = rows.filter(({ went }) => went === 'well');
  // The lines of a list have days of their own.
  if (payments.length < LEAST_PAYMENTS || payments.some(({ line }) => line.match(DAY_IN_LINE))) return [];
  const others = text.split(/[\n\f]/).filter((_, at) => rows.every((row) => row.at !== at));
  const stated = new Set(others.flatMap(amountsIn));
  /** From the left */
  const isColumn = (place: number) => stated.has(payments.reduce((sum, { amounts }) => sum + (amounts[place] ?? 0), 0));
  const column = [0, 1].find(isColumn);
  if (column === undefined) return [];
  const { date = '' } = parseSlipHintsFromText(text);
  const { paidFrom } = paymentOnPaper(text);
  return rows.map(({ line, at, amounts, went }) => {
    const total = amounts[column] ?? 0;
    const what = thingIn(line.slice(0, line.search(GROUPED)));
    const truckHint = formatSystemTruckPlate(plateNamedIn('', line));
    const fee = isColumn(column + 1) ? amounts[column + 1] : undefined;
    return {
      rowIndex: at,
      expenseDate: date,
      description: what,
      expenseTypeName: what,
      ...wholeFigures({ qty: 1, unitPrice: total, total }),
      ...{ routeHint: '', supplierName: '', truckHint },
      // Who got nothing stays on the list, so that what is said of him finds him there.
      ...(went === 'well' ? { isPaid: true as const } : { doubt: 'refused' as const }),
      ...(!truckHint && { driverHint: what }),
      ...(fee && { bankFee: fee }),
      ...(paidFrom && { paidFrom }),
    };
  });
}
