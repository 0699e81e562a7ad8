/*
 * Turns what readPaymentList finds into one expense row for each payment sent, marked as paid but
 * with a doubt on each.
 */
import { type ExpenseFileRow, wholeFigures } from '@/records/documents/expenseFileRow';
import { cellAmount } from '@/records/documents/sheets/sheetCells';
import { formatSystemTruckPlate, plateNamedIn } from '@/records/trucks/plates';
import { readPaymentList } from './listedPayments';

/** What the screen of a bank or a wallet lists as sent, one below the other; nothing for any other paper. */
export function paymentsOnScreen(text: string): readonly ExpenseFileRow[] {
  const { account, currency, payments = [] } = readPaymentList(text) ?? {};
  // A payment counts as sent unless a plus or a word such as "umepokea" has marked it as received.
  const sent = payments.filter(({ isReceived }) => !isReceived);
  return sent.map(({ at, name, amount, day, details }) => {
    // The amount may be missing; its row stays all the same, and a total not above 0 gets the
    // doubt 'amount' instead of 'one of several'.
    const total = cellAmount(amount);
    return {
      rowIndex: at,
      expenseDate: day,
      description: name,
      expenseTypeName: 'Expense',
      ...wholeFigures({ qty: 1, unitPrice: total, total }, currency),
      ...{
        routeHint: '',
        truckHint: formatSystemTruckPlate(plateNamedIn('', details)),
        supplierName: '',
        isPaid: true,
      },
      ...(account && { paidFrom: account }),
      paidFor: { days: [], isSent: true },
      ...(currency && currency !== 'TZS' && { currency }),
      ...(total > 0 ? { doubt: 'one of several' } : { doubt: 'amount', amounts: [] }),
    };
  });
}
