/*
 * Turns lists that are already loaded into pieces of advice in Swahili, one function for each kind
 * of problem. The functions load nothing and share no state; a result of null means that there is
 * nothing to say on that subject. Each counts or sums its whole list, and those that name
 * suppliers or trucks show just the first few. Orders, balances and installments come in the form
 * that the order answers read them into, while invoices and routes are raw records.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { keepInvoiceCurrencyAmount } from '@/records/invoices/invoiceMoney';
import type { Installment } from '../orders/installments';
import type { SupplierBalance } from '../orders/payFit';
import { isLongDue, readUnpaidAmount, type UnpaidOrder } from '../orders/unpaidOrders';
import { moneyPair, sumOf, tzs } from '../reading/answerTexts';
import type { FleetVehicle } from '../reading/companyLists';

/** One piece of advice about the company's business. */
export interface AdviceItem {
  readonly title: string;
  /** One or more lines. */
  readonly detail: string;
  /** What to do, often with a sentence that the user can say to the assistant. */
  readonly advice: string;
}

/**
 * Much later than long due: an order of 95 days is counted in both kinds of advice, one of 40 days
 * only as long due.
 */
const STALE_DAYS = 90;
const MOST_LINES = 3;

export function staleOrdersAdvice(orders: readonly UnpaidOrder[]): AdviceItem | null {
  const stale = orders.filter(({ age }) => age >= STALE_DAYS);
  return stale.length === 0
    ? null
    : {
        title: `Oda ${stale.length} zimesimama zaidi ya siku ${STALE_DAYS}`,
        detail: tzs(sumOf(stale, readUnpaidAmount)),
        advice: 'Anza na hizi. Sema "Long due orders".',
      };
}

/**
 * Narrows the balance to a number, so that the comparisons and sums below need no null checks.
 */
interface StatedBalance extends SupplierBalance {
  readonly balance: number;
}

/** A balance that the server doesn't state counts neither as low nor as negative. */
function isStated(row: SupplierBalance): row is StatedBalance {
  return row.balance !== null;
}

function balanceLines(balances: readonly StatedBalance[]): string {
  const lines = balances.map(({ name, balance }) => `${name}: ${tzs(balance)}`);
  // Takes the first three as they come, so a caller that wants the worst ones shown has to sort
  // first.
  return lines.slice(0, MOST_LINES).join('\n');
}

export function negativeBalancesAdvice(balances: readonly SupplierBalance[]): AdviceItem | null {
  // Exactly 0 isn't negative; such a balance can still show up as low.
  const negative = balances.filter(isStated).filter(({ balance }) => balance < 0);
  return negative.length === 0
    ? null
    : {
        title: 'Salio limeenda hasi',
        detail: balanceLines(negative),
        advice: 'Hii si kawaida. Angalia malipo yaliyozidi salio kabla ya kulipa order nyingine.',
      };
}

const DUE = fieldList('due_date', 'payment_due_date');
const UNPAID = fieldList('unpaid_amount', 'balance');

/**
 * Expects a list that holds only unpaid invoices: it counts every one it gets and doesn't look at
 * the status.
 */
export function unpaidInvoices(invoices: readonly JsonRecord[], today: string): AdviceItem | null {
  if (invoices.length === 0) return null;
  const overdue = invoices.filter((invoice) => {
    const due = firstFilledText(invoice, DUE).slice(0, 10);
    // Compares dates as text, cut to the day. An invoice that is due today isn't overdue yet, and
    // one without a due date never is.
    return due !== '' && due < today;
  }).length;
  // A negative amount becomes 0, so that an overpaid invoice doesn't lower what the others owe.
  const whole = (amount: unknown) => Math.max(0, Math.round(amountOrZero(amount)));
  // Each invoice is reduced to the amount in its own currency before the sums, or a dollar invoice
  // that also states its worth in shillings would count in both.
  const owed = invoices.map((invoice) =>
    keepInvoiceCurrencyAmount(invoice, {
      tzs: whole(firstPresent(invoice, UNPAID)),
      usd: whole(invoice.unpaid_amount_usd),
    }),
  );
  const total = moneyPair(
    sumOf(owed, (amount) => amount.tzs),
    sumOf(owed, (amount) => amount.usd),
  );
  // The total covers all unpaid invoices, even where the title counts just the overdue ones.
  return overdue > 0
    ? {
        title: `Invoice ${overdue} zimeshapita muda`,
        detail: `Hazijalipwa jumla ${invoices.length} · ${total}.`,
        advice: 'Anza na zile zilizochelewa. Sema "Kuna invoice ngapi hazijalipwa?"',
      }
    : {
        title: `Invoice hazijalipwa: ${invoices.length}`,
        detail: total,
        advice: 'Hakuna iliyochelewa kwa tarehe, lakini deni bado lipo. Unaweza kuzilipa kidogo kidogo.',
      };
}

export function longDueOrdersAdvice(orders: readonly UnpaidOrder[]): AdviceItem | null {
  const longDue = orders.filter(isLongDue);
  return longDue.length === 0
    ? null
    : {
        title: `Long due orders: ${longDue.length}`,
        detail: `Zaidi ya siku 30 · ${tzs(sumOf(longDue, readUnpaidAmount))}.`,
        advice: 'Lipa za zamani kwanza. Sema "Long due orders".',
      };
}

/**
 * Warns about suppliers whose balance doesn't cover their unpaid orders. If there are none, warns about low balances.
 */
export function insufficientBalancesAdvice(
  balances: readonly SupplierBalance[],
  orders: readonly UnpaidOrder[],
  lowBalance: number,
): AdviceItem | null {
  // Adds up the orders of each supplier. Two orders of 300,000 and 150,000 make 450,000 owed;
  // against a balance of 200,000 the supplier is 250,000 short.
  const owed = new Map<string, number>();
  for (const { supplier, unpaid } of orders) owed.set(supplier, (owed.get(supplier) ?? 0) + unpaid);
  const stated = balances.filter(isStated);
  // Orders and balances meet by exact supplier name, and a supplier without orders owes 0. Taking
  // a negative balance as 0 keeps such a supplier out of this list, since 0 isn't more than 0. The
  // largest shortfall comes first.
  const short = stated
    .map((row) => ({ ...row, owed: owed.get(row.name) ?? 0 }))
    .filter((row) => row.owed > Math.max(0, row.balance))
    .sort((a, b) => b.owed - b.balance - (a.owed - a.balance));
  if (short.length > 0) {
    return {
      title: 'Salio halitoshi kulipa order',
      detail: short
        .slice(0, MOST_LINES)
        .map((row) => `${row.name}: salio ${tzs(row.balance)}, order ${tzs(row.owed)}`)
        .join('\n'),
      advice: `Ongeza salio, au angalia order ngapi zinatosha. Sema "Naweza kulipa ${short[0]?.name}".`,
    };
  }
  // Reached only if no supplier is short. Negative balances are left to their own advice, and the
  // lowest comes first because only three are shown.
  const low = stated
    .filter(({ balance }) => balance >= 0 && balance < lowBalance)
    .sort((a, b) => a.balance - b.balance);
  return low.length === 0
    ? null
    : {
        title: 'Salio la supplier liko chini',
        detail: balanceLines(low),
        advice: 'Ongeza salio kabla ya malipo makubwa, ili order isikwame.',
      };
}

export function dueInstallmentsAdvice(plans: readonly Installment[]): AdviceItem | null {
  const due = plans.filter(({ isDue }) => isDue);
  return due.length === 0
    ? null
    : {
        title: `Installment bado mwezi huu: ${due.length}`,
        detail: tzs(sumOf(due, ({ amount }) => amount)),
        advice: 'Post installment zilizofika muda. Sema "Jumla ya installment mwezi huu".',
      };
}

/**
 * Counts the routes as given; the caller has to pass only those without an invoice.
 */
export function unbilledRoutesAdvice(routes: readonly JsonRecord[]): AdviceItem | null {
  return routes.length === 0
    ? null
    : {
        title: `Routes ${routes.length} hazina invoice`,
        detail: 'Safari zimekamilika lakini ankara haijawekwa.',
        advice: 'Weka invoice ili mapato yasibaki nje. Sema "Routes bila invoice".',
      };
}

export function offlineTrucksAdvice(vehicles: readonly FleetVehicle[]): AdviceItem | null {
  // A truck that has never reported a time counts as silent, too, whatever its status says.
  const silent = vehicles.filter(({ status, lastUpdate }) => status === 'offline' || !fieldText(lastUpdate));
  const names = silent.slice(0, 4).map(({ name }) => name);
  return silent.length === 0
    ? null
    : {
        title: `Lori ${silent.length} hazionekani kwenye GPS`,
        detail: names.join(', '),
        advice: 'Angalia simu ya dereva au GPS. Sema "Lori gani hazionline GPS?"',
      };
}
