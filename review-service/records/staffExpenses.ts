/*
 * Creates the cost lines and the transfer request that a clerk has entered, and works out the
 * status to show for a line. A posted line holds only the id of its expense. Whether it is paid is
 * read from that expense at each call, so a later payment shows up without a change to the line.
 * The seeding therefore needs the finished expenses, along with the suppliers and trucks that the
 * lines refer to.
 */
import { type Account, accountWithRole } from './accounts';
import type { Expense } from './expenses';
import type { Seed } from './seed';
import type { Supplier } from './suppliers';
import type { Truck } from './trucks';

export interface StaffExpenseLine {
  readonly id: string;
  readonly request_id: string;
  /** The clerk's id. */
  readonly requester_id: string;
  readonly requester_name: string;
  readonly item_description: string;
  readonly supplier_id: string;
  readonly supplier_name: string;
  readonly expense_date: string;
  readonly quantity: number;
  readonly unit_price: number;
  readonly line_total: number;
  readonly currency: string;
  readonly truck_id: string;
  readonly truck_registration_number: string;
  readonly charge_to: 'trip' | 'indirect';
  readonly route_id: string | null;
  readonly route_label: string;
  readonly expense_type_name: string | null;
  /** How much should be paid as soon as the cost is approved. */
  readonly requested_payment: number;
  readonly created_at: string;
  /**
   * This field and the two below are the ones that can change after a line is created.
   */
  status: 'draft' | 'waiting_approval' | 'rejected' | 'posted';
  reject_reason: string;
  posted_expense_id: string | null;
}

/** A request to transfer money between two suppliers' funds. */
export interface TransferRequest {
  readonly id: string;
  readonly requester_id: string;
  readonly requester_name: string;
  readonly from_supplier_id: string;
  readonly from_supplier_name: string;
  readonly to_supplier_id: string;
  readonly to_supplier_name: string;
  readonly amount: number;
  readonly currency: 'TZS';
  readonly channel: 'internal' | 'selcom';
  readonly reason: string;
  readonly created_at: string;
  status: 'waiting_approval' | 'approved' | 'settled' | 'rejected';
}

export interface StaffExpenses {
  readonly lines: StaffExpenseLine[];
  readonly transfers: TransferRequest[];
}

/** The status shown for a line. If it is posted, it depends on how much is paid. */
export function lifecycleOf(line: StaffExpenseLine, expenses: readonly Expense[]): string {
  if (line.status !== 'posted') return line.status;
  const posted = postedExpenseOf(line, expenses);
  // Covers both an expense that can't be found and one with nothing paid yet.
  if (!posted?.paid_amount) return 'posted_unpaid';
  // With 30,000 paid and 20,000 unpaid the result is "partially_paid". With nothing left to pay it
  // is "paid".
  return posted.unpaid_amount > 0 ? 'partially_paid' : 'paid';
}

export function postedExpenseOf(line: StaffExpenseLine, expenses: readonly Expense[]): Expense | undefined {
  return expenses.find(({ id }) => id === line.posted_expense_id);
}

interface Facts {
  readonly accounts: readonly Account[];
  readonly suppliers: readonly Supplier[];
  readonly trucks: readonly Truck[];
  readonly expenses: readonly Expense[];
}

export function seedStaffExpenses(seed: Seed, { accounts, suppliers, trucks, expenses }: Facts): StaffExpenses {
  const clerk = accountWithRole(accounts, 'Supplier Expense Entry');
  const [first, second] = suppliers;
  const requester = { requester_id: clerk.id, requester_name: `${clerk.first_name} ${clerk.last_name}` };
  // The posted line needs a real expense of the same supplier, still unpaid, so that its link and
  // its status agree with the expense list.
  const posted = expenses.find(({ supplier_id, status }) => supplier_id === first?.id && status === 'unpaid');
  // Item, quantity, unit price and status. The last row has quantity 1 and takes the expense's
  // total as its price, so the line total equals the posted expense. `as const` keeps each status
  // a literal type, which the line's `status` field requires.
  const rows = [
    ['Brake fluid', 4, 18_500, 'waiting_approval'],
    ['Coolant', 10, 9_000, 'waiting_approval'],
    ['Wiper blades', 2, 24_000, 'rejected'],
    ['Diesel for the yard', 1, posted?.total_amount ?? 0, 'posted'],
  ] as const;
  const lines = rows.flatMap(([item, quantity, price, status], index): StaffExpenseLine[] => {
    const truck = trucks[index];
    // A row is dropped if there is no supplier, no truck at its position, or no expense for the
    // posted row. The ids use the row's index, so the remaining rows keep theirs.
    if (!first || !truck || (status === 'posted' && !posted)) return [];
    // The first row is from yesterday and the fourth from four days ago, so the lines are newest
    // first.
    const day = seed.daysAgo(index + 1);
    return [
      {
        id: seed.id('staff expense', index),
        request_id: seed.id('staff expense request', index),
        ...requester,
        item_description: item,
        supplier_id: first.id,
        supplier_name: first.supplier_name,
        expense_date: day,
        quantity,
        unit_price: price,
        line_total: quantity * price,
        currency: 'TZS',
        truck_id: truck.id,
        truck_registration_number: truck.registration_number,
        charge_to: 'indirect',
        route_id: null,
        route_label: '',
        expense_type_name: null,
        requested_payment: 0,
        created_at: seed.moment(day, '08:20'),
        status,
        reject_reason: status === 'rejected' ? 'This is the price for three' : '',
        posted_expense_id: status === 'posted' ? (posted?.id ?? null) : null,
      },
    ];
  });
  // Needs two suppliers, otherwise the list is empty. It is only a request, and no supplier's
  // funds are changed here.
  const transfers: TransferRequest[] =
    first && second
      ? [
          {
            id: seed.id('transfer request', 0),
            ...requester,
            from_supplier_id: first.id,
            from_supplier_name: first.supplier_name,
            to_supplier_id: second.id,
            to_supplier_name: second.supplier_name,
            amount: 400_000,
            currency: 'TZS',
            channel: 'internal',
            reason: 'Fuel is bought further south this week',
            created_at: seed.moment(seed.daysAgo(1), '10:05'),
            status: 'waiting_approval',
          },
        ]
      : [];
  return { lines, transfers };
}
