import { requestKey } from '@/assistant/imports/books/requestKey';
import type { ExpenseImportRow, LinePayer, OwedExpense } from '@/assistant/imports/importTypes';
import { dayPaidOf } from '@/assistant/imports/payers/dayPaid';
import { FUNDS } from '@/assistant/imports/payers/linePayer';
import { bookedFacts } from '@/assistant/money/booking/bookedFacts';
import type { Booked, SendOnce } from '@/assistant/money/booking/postOnce';
import { bookTopup } from '@/assistant/money/topup/supplierTopup';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { owedCostPayment } from '@/records/expenses/booking/owedCost';
import { transferSubmission } from '@/records/treasury/saveTransfer';
import { debtText } from './debtsPaid';

interface Sending {
  readonly token: string;
  /** Names the line among what one yes sends. */
  readonly item: string;
}

const OF_FUNDS = 'funds ';

/** The line whose money has reached its supplier, of what a yes has booked. */
export const lineOfFunds = (item: string) => (item.startsWith(OF_FUNDS) ? Number(item.slice(OF_FUNDS.length)) : null);

/** Only what the company has with its supplier pays a cost that is owed: money from elsewhere comes there first. */
async function bringFunds(
  sendOnce: SendOnce,
  { id, label, isOwnFund }: LinePayer,
  { supplierId, supplierName, ...cost }: OwedExpense,
  { amount, date, token, item }: Sending & { readonly amount: number; readonly date: string },
): Promise<void> {
  const description = debtText({ supplierId, supplierName, ...cost });
  const name = `${OF_FUNDS}${item}`;
  const transfer = { fromId: id, toId: supplierId, amount, date, description };
  const title = `${label} → ${supplierName} · ${formatMoneyWhole(amount)}`;
  const topup = { fromAccountId: id, supplierId, supplierLabel: supplierName, amount, date, description };
  const { isEarlier, record } = isOwnFund
    ? await sendOnce.submit({ ...(await transferSubmission(token, transfer, new Set())), title }, name)
    : await bookTopup(topup, token, sendOnce, name);
  const moduleId = isOwnFund ? 'balance-transfers' : 'supplier-topups';
  // It may be less than the cost: nothing is paid from it before somebody has looked.
  if (isEarlier) throw new Error(`Salio liliongezwa awali: ${bookedFacts(record, moduleId)}`);
}

/** Pays the cost that the books have as owed, as its line says. */
export async function payDebt(sendOnce: SendOnce, row: ExpenseImportRow, sending: Sending): Promise<Booked> {
  const { owed, paidBy = FUNDS, file } = row;
  if (!owed) throw new Error('Deni halijulikani.');
  const [amount, date] = [Math.round(paidBy.part ?? file.total), dayPaidOf(row)];
  if (!paidBy.isFunds) await bringFunds(sendOnce, paidBy, owed, { ...sending, amount, date });
  const title = `${debtText(owed)} · ${formatMoneyWhole(amount)}`;
  const payment = owedCostPayment({ id: owed.id, isMonthly: false, amount, date, title });
  return sendOnce.submit({ ...payment, newKey: requestKey(row) ?? undefined }, sending.item);
}
