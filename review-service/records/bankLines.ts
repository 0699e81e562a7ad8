import { sumOf } from '../listPages';
import type { BankAccount } from './bankAccounts';
import { TZS_PER_USD } from './corridors';
import type { Expense } from './expenses';
import type { InvoicePayment } from './invoicePayments';
import type { OrderPayment } from './orderPayments';
import type { Seed } from './seed';
import type { SupplierCost } from './supplierMovements';
import type { Supplier } from './suppliers';

export interface BankLine {
  readonly id: string;
  readonly account_id: string;
  /** The id of the payment, expense, transfer or top-up that this line belongs to. */
  readonly reference: string;
  readonly date: string;
  readonly created_at: string;
  readonly direction: 'credit' | 'debit';
  readonly amount: number;
  /** For a customer's deposit that includes VAT: the amount that counts towards the invoice. */
  readonly amount_without_vat?: number;
  /** The account's balance after this line. Lines that aren't posted don't change the balance. */
  readonly running_balance: number;
  readonly posted: boolean;
  readonly status: 'completed' | 'pending';
  readonly category: string;
  readonly recipient: string;
  readonly description: string | null;
  readonly supplier_id: string | null;
  readonly links: Readonly<Record<string, string | null>>;
  /** How a deposit or withdrawal was made, for example "Bank transfer". */
  readonly method?: string;
  /** These three are only set for a currency exchange and for supplier top-ups. */
  readonly source_amount?: number;
  readonly destination_amount?: number;
  readonly exchange_rate?: number;
}

/** The amount that arrives. After a currency exchange, it differs from the amount that was sent. */
export function creditOf({ destination_amount, amount }: BankLine): number {
  return destination_amount ?? amount;
}

interface Movement {
  readonly category: string;
  readonly recipient: string;
  /** Negative if money leaves the account. */
  readonly amount: number;
  readonly amount_without_vat?: number;
  readonly reference?: string;
  readonly description?: string;
  readonly supplier_id?: string;
  readonly links?: BankLine['links'];
  readonly status?: BankLine['status'];
}

/** A movement that follows from another record, such as a customer's payment. */
interface KnownMovement extends Movement {
  readonly accountId: string | null;
  readonly date: string;
}

interface Business {
  readonly accounts: readonly BankAccount[];
  readonly payments: readonly InvoicePayment[];
  readonly expenses: readonly Expense[];
  readonly costs: readonly SupplierCost[];
  readonly orderPayments: readonly OrderPayment[];
  readonly suppliers: readonly Supplier[];
}

const HISTORY_DAYS = 84;
/**
 * The amounts that stay in the accounts. Other dollars are exchanged into shillings, and other shillings are paid to
 * the truck owners.
 */
const KEPT_USD = 30_000;
const KEPT_TZS = 120_000_000;

/** Creates the lines of all accounts day by day, so that each balance matches its lines. Oldest first. */
export function seedBankLines(seed: Seed, business: Business): BankLine[] {
  const { accounts, payments, expenses, costs, orderPayments, suppliers } = business;
  const [harbo, harboUsd, qim, qimUsd] = accounts;
  if (!harbo || !harboUsd || !qim || !qimUsd) throw new Error('The companies have no accounts.');
  const known = [...payments.map(received), ...orderPayments.map(settled), ...expenses.map(spent)];
  const lines: BankLine[] = [];
  let date = '';

  function book(account: BankAccount, movement: Movement): void {
    lines.push(bookLine(account, seed.id('bank line', lines.length), bookedAt(date, lines.length), movement));
  }

  function transfer(from: BankAccount, to: BankAccount, paid: number, arrived = paid): void {
    const reference = seed.id('cash transfer', lines.length);
    book(from, { reference, category: 'transfer_out', recipient: to.account_name, amount: -paid });
    book(to, { reference, category: 'transfer_in', recipient: from.account_name, amount: arrived });
  }

  function fillTills(bank: BankAccount, weekEnd: string): void {
    for (const till of accounts.filter(({ bank_name }) => bank_name === 'Cash')) {
      const week = known.filter((one) => one.accountId === till.id && one.date >= date && one.date <= weekEnd);
      const needed = -sumOf(week, ({ amount }) => amount);
      if (needed > 0) transfer(bank, till, Math.ceil(needed / 100_000) * 100_000);
    }
  }

  function sellDollars(dollars: BankAccount, shillings: BankAccount): void {
    const spare = above(KEPT_USD, dollars.current_balance, 1_000);
    if (spare > 0) transfer(dollars, shillings, spare, spare * TZS_PER_USD);
  }

  /** Gives a quarter of the suppliers the money for their costs until their next top-up. */
  function topUpSuppliers(bank: BankAccount, turn: number, nextTurn: string): void {
    const ahead = costs.filter(({ expense_date }) => expense_date >= date && expense_date < nextTurn);
    for (const [index, { id, supplier_name }] of suppliers.entries()) {
      const own = ahead.filter(({ supplier_id }) => supplier_id === id);
      const amount = -Math.floor(sumOf(own, ({ paid_amount }) => paid_amount) / 100_000) * 100_000;
      if (index % 4 !== turn || amount === 0) continue;
      book(bank, { category: 'supplier_topup', recipient: supplier_name, supplier_id: id, amount });
    }
  }

  function payOwners(account: BankAccount): void {
    const spare = above(KEPT_TZS, account.current_balance, 1_000_000);
    if (spare > 0) book(account, ownersShare(spare));
  }

  for (let daysAgo = HISTORY_DAYS; daysAgo >= 0; daysAgo -= 1) {
    date = seed.daysAgo(daysAgo);
    const weekday = daysAgo % 7;
    if (weekday === 6) fillTills(harbo, seed.daysAgo(daysAgo - 6));
    for (const { accountId, date: bookedOn, ...movement } of known) {
      const account = bookedOn === date && accounts.find(({ id }) => id === accountId);
      if (account) book(account, movement);
    }
    if (weekday === 5) {
      sellDollars(harboUsd, harbo);
      sellDollars(qimUsd, qim);
    }
    if (weekday === 4) topUpSuppliers(harbo, Math.floor(daysAgo / 7) % 4, seed.daysAgo(daysAgo - 28));
    if (weekday === 3) {
      const amount = 250_000 + (daysAgo % 5) * 40_000;
      book(qim, { category: 'deposit', recipient: qim.account_name, description: 'Sale of used tyres', amount });
    }
    if (weekday === 2) {
      payOwners(harbo);
      payOwners(qim);
    }
    if (daysAgo % 30 === 1) {
      for (const account of accounts.filter(({ swift_bic }) => swift_bic)) {
        const amount = account.currency === 'USD' ? -12 : -28_500;
        book(account, { category: 'bank_charge', recipient: account.bank_name, amount });
      }
    }
  }
  book(harbo, { ...ownersShare(18_000_000), status: 'pending' });
  return lines;
}

function bookLine(
  account: BankAccount,
  id: string,
  created_at: string,
  { amount, status = 'completed', ...movement }: Movement,
): BankLine {
  if (status === 'completed') {
    account.current_balance += amount;
    if (amount > 0) account.total_deposits += amount;
    else account.total_withdrawals -= amount;
  }
  return {
    reference: id,
    description: null,
    supplier_id: null,
    links: {},
    ...movement,
    id,
    account_id: account.id,
    date: created_at.slice(0, 10),
    created_at,
    direction: amount > 0 ? 'credit' : 'debit',
    amount: Math.abs(amount),
    running_balance: account.current_balance,
    posted: status === 'completed',
    status,
  };
}

/** Each line is booked one second after the last, so that the order is clear. */
function bookedAt(date: string, number: number): string {
  return new Date(Date.parse(`${date}T00:00Z`) + number * 1000).toISOString();
}

function received({ id, account_id, payment_date, invoice, ...payment }: InvoicePayment): KnownMovement {
  const amount = payment.amount_paid_usd || payment.amount_paid;
  const vat = payment.include_vat_on_bank_deposit ? Math.round(amount * 0.18) : 0;
  return {
    accountId: account_id,
    date: payment_date,
    reference: id,
    category: 'invoice_payment',
    recipient: invoice.customer_name,
    amount: amount + vat,
    amount_without_vat: vat ? amount : undefined,
    links: { invoice_id: invoice.id, route_id: invoice.route_id },
  };
}

function settled({ id, account_id, payment_date, order, amount_paid }: OrderPayment): KnownMovement {
  return {
    accountId: account_id,
    date: payment_date,
    reference: id,
    category: 'order_payment',
    recipient: order.supplier_name,
    description: `Order ${order.order_number}`,
    amount: -amount_paid,
  };
}

/** Costs that a supplier paid have no `account_id`, so they appear in no account. */
function spent({ id, account_id, expense_date, paid_amount, ...expense }: Expense): KnownMovement {
  const { truck_id, route_id, trip_id } = expense;
  return {
    accountId: account_id,
    date: expense_date,
    reference: id,
    category: 'expense',
    recipient: expense.truck_registration_number ?? '',
    description: expense.expense_name,
    amount: -paid_amount,
    links: { expense_id: id, truck_id, route_id, trip_id },
  };
}

function ownersShare(amount: number): Movement {
  return { category: 'withdraw', recipient: 'Truck owners', description: 'Weekly share', amount: -amount };
}

function above(kept: number, balance: number, step: number): number {
  return Math.floor((balance - kept) / step) * step;
}
