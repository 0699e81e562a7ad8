/*
 * Works out how many days customers take to pay their invoices and ranks them by the average.
 * Payments and unpaid invoices are read side by side and folded into one habit per customer name,
 * holding the days of settled invoices and the longest wait of open ones. The answer then sorts
 * these habits, tells the first of them and passes all as table rows.
 */
import { sumOf } from '@/assistant/answers/reading/answerTexts';
import { daysBetween } from '@/assistant/answers/reading/days';
import { linesFor } from '@/assistant/answers/records/list-answers/linesTold';
import { type RecordList, rowsOf } from '@/assistant/answers/records/recordList';
import { rowsBehind, scopeOf, type TellRecords } from '@/assistant/answers/records/recordsAnswer';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import { invoices, received } from './invoices';

/** How long a customer takes to pay an invoice. */
interface PayHabit {
  readonly customer: string;
  readonly customerId: string;
  /** From the day of each invoice that is paid to that of its last payment. */
  readonly days: readonly number[];
  /** How long the oldest one has waited that isn't paid yet. */
  readonly waits: number | undefined;
}

/**
 * Divides by the number of paid invoices, so callers check first that there is one.
 */
const meanOf = ({ days }: PayHabit) => sumOf(days, (each) => each) / days.length;

/**
 * The period isn't passed to either read: it is held against the day of the last payment further
 * down, and open invoices count whatever their day.
 */
async function readHabits(token: string, asked: AskedRecords): Promise<readonly PayHabit[]> {
  const { names, period } = asked;
  const [payments, open] = await Promise.all([
    rowsOf(received, token, { names, says: [] }),
    rowsOf(invoices, token, { names, says: ['unpaid'] }),
  ]);
  const ofCustomers = new Map<string, { customerId: string; days: number[]; waits?: number }>();
  const customerOf = (row: (typeof open)[number]) => {
    const name = fieldText(row.customer_name);
    // The entry is shared and changed in place later, so it has to be stored before it is
    // returned. Rows of one name keep the id of the first row met.
    const known = ofCustomers.get(name) ?? { customerId: fieldText(row.customer_id), days: [] };
    ofCustomers.set(name, known);
    return known;
  };
  // An invoice paid in part has payments and is still open, so it mustn't count as settled.
  const isOpen = new Set(open.map(({ id }) => id));
  const paidOn = new Map<unknown, (typeof payments)[number]>();
  for (const row of payments) {
    // Just the latest payment of each invoice is kept: paid on the 5th and the 20th, it counts as
    // paid on the 20th.
    const last = paidOn.get(row.invoice.id);
    if (!last || dayOf(row) > dayOf(last)) paidOn.set(row.invoice.id, row);
  }
  for (const row of paidOn.values()) {
    const isOfThen = !period || (period.from <= dayOf(row) && dayOf(row) <= period.to);
    if (isOfThen && !isOpen.has(row.invoice.id))
      customerOf(row.invoice).days.push(daysBetween(invoices.dayOf?.(row.invoice, []) ?? '', dayOf(row)));
  }
  for (const invoice of open) {
    const customer = customerOf(invoice);
    const waits = daysBetween(invoices.dayOf?.(invoice, []) ?? '', businessDay());
    // The longest wait wins: 12 days and then 40 leave 40. Customers without an open invoice keep
    // undefined, which is not the same as 0.
    customer.waits = Math.max(customer.waits ?? 0, waits);
  }
  return [...ofCustomers].map(([customer, habit]) => ({ customer, waits: undefined, ...habit }));
}

const dayOf = (row: Parameters<NonNullable<typeof received.dayOf>>[0]) => received.dayOf?.(row, []) ?? '';

/** Whoever has paid nothing yet stands behind all others. */
const slowestFirst = (a: PayHabit, b: PayHabit) => (b.days.length && meanOf(b)) - (a.days.length && meanOf(a));

export const payHabits: RecordList<PayHabit> = {
  title: 'Hulipa baada ya muda gani',
  moduleId: 'invoices',
  read: readHabits,
  of: { customer: ({ customer, customerId }) => [customer, customerId] },
  // Paid after 10, 20 and 31 days, the average is told as 20, with 10 to 31 as its range and 3
  // invoices.
  lineOf(habit) {
    const { customer, days, waits } = habit;
    const paid =
      days.length > 0
        ? `siku ${Math.round(meanOf(habit))} kwa wastani (${Math.min(...days)} hadi ${Math.max(...days)}, invoice ${days.length})`
        : 'hakuna invoice iliyolipwa yote';
    return `${customer}: ${joinFilled([paid, waits !== undefined && `ya zamani isiyolipwa ina siku ${waits}`], ' · ')}`;
  },
  // Nothing paid gives null for the average, as 0 would read like payment on the same day.
  cellsOf: (habit) => ({
    customer: habit.customer,
    average_days: habit.days.length > 0 ? Math.round(meanOf(habit)) : null,
    paid_invoices: habit.days.length,
    oldest_unpaid_days: habit.waits ?? null,
  }),
};

/** The slowest first, or the fastest where those are asked for. */
export const tellPayHabits: TellRecords = async (token, asked) => {
  const isFastest = asked.says.includes('least');
  const habits = (await readHabits(token, asked)).toSorted((a, b) => (isFastest ? -1 : 1) * slowestFirst(a, b));
  // Someone without a paid invoice compares as 0 and would lead the fastest, so these are moved
  // behind the others for both orders.
  const known = habits.filter(({ days }) => days.length > 0);
  const rows = [...known, ...habits.filter(({ days }) => days.length === 0)];
  const [first] = rows;
  const title = joinFilled([payHabits.title, scopeOf(asked)], ' — ');
  if (!first) return { message: `${title}: hakuna invoice.` };
  const order = rows.length > 1 ? (isFastest ? ', wa haraka kwanza' : ', wa polepole kwanza') : '';
  // The message may hold fewer lines than there are habits, while the table behind it gets all
  // rows.
  const told = rows.slice(0, linesFor(rows, { ...asked, says: ['which'] }, false));
  const names = told.map(({ customer, customerId }) => ({ kind: 'customer', name: customer, id: customerId }) as const);
  return {
    message: [`${title}${order}:`, ...told.map((habit) => `• ${payHabits.lineOf(habit, [])}`)].join('\n'),
    ...rowsBehind(payHabits.moduleId, title, rows.map(payHabits.cellsOf)),
    told: { names: names.slice(0, 1), plates: [], numbers: [] },
    shown: { lines: told.map(({ customer }) => customer), plates: [], names },
  };
};
