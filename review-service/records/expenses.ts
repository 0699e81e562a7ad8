/*
 * Seeds the expense types and two kinds of expenses: those on recent routes, with a random price,
 * payee and payment status, and the unpaid ones behind payment requests. Amounts are in shillings,
 * and the paid and unpaid amounts add up to the total. Types and expenses are joined by their
 * position in one table. Both expense functions read the routes from the start, so the order of
 * the routes decides which ones are used.
 */
import type { Account } from './accounts';
import type { BankAccount } from './bankAccounts';
import { corridorBetween, TZS_PER_USD } from './corridors';
import type { PaymentRequest } from './paymentRequests';
import type { Route } from './routes';
import type { Seed } from './seed';
import type { Supplier } from './suppliers';

export interface ExpenseType {
  readonly id: string;
  readonly type_name: string;
  readonly type_description: string;
  readonly status: 'active';
}

export interface Expense {
  readonly id: string;
  readonly expense_name: string;
  readonly expense_type_id: string | null;
  readonly expense_type_name: string | null;
  readonly expense_date: string;
  readonly item_number: number;
  readonly item_price: number;
  /**
   * In seeded expenses, this is item_number times item_price.
   */
  readonly total_amount: number;
  /** Set if the cost was in dollars. All amounts without "usd" in their name are still in shillings. */
  readonly expense_currency?: 'usd';
  /**
   * In seeded expenses, this times the exchange rate gives total_amount: 500 dollars at 2,600 are
   * 1,300,000 shillings.
   */
  readonly total_amount_usd?: number;
  readonly exchange_rate_tzs_per_usd?: number;
  readonly paid_amount: number;
  /**
   * Negative if more than the total was paid.
   */
  readonly unpaid_amount: number;
  readonly status: 'paid' | 'partial' | 'unpaid' | 'open';
  readonly description: string | null;
  readonly supplier_id: string | null;
  readonly supplier_name: string | null;
  /** The bank or cash account that paid the expense. Null if a supplier did. */
  readonly account_id: string | null;
  readonly account_name: string | null;
  readonly route_id: string | null;
  readonly trip_id: string | null;
  readonly truck_id: string | null;
  readonly truck_registration_number: string | null;
  readonly added_by_name: string;
  readonly added_by_role_name: string;
  /** Entered by testers. Lists hide such rows unless they are asked for. */
  readonly is_qa: boolean;
  readonly created_at: string;
}

/** The expenses without those of testers. Use these for all totals and reports. */
export function countedExpenses({ expenses }: { readonly expenses: readonly Expense[] }): readonly Expense[] {
  // The result is a new array, so adding to it doesn't add an expense to the records.
  return expenses.filter(({ is_qa }) => !is_qa);
}

/** Name, description, type of supplier (null for cash), and lowest and highest price in shillings. */
const TYPES = [
  ['Diesel', 'Fuel for the truck', 'Fuel', 2_950, 3_150],
  ['Driver allowance', 'Meals and nights on the road', null, 180_000, 420_000],
  ['Border clearance', 'Agents and transit papers', 'Border agent', 240_000, 690_000],
  ['Road toll', 'Tolls and road fees', 'Road fees', 35_000, 160_000],
  ['Tyres', 'New and repaired tyres', 'Tyres', 480_000, 890_000],
  ['Spare parts', 'Parts for repairs on the way', 'Spare parts', 60_000, 750_000],
  ['Repair', 'Garage work', 'Garage', 50_000, 600_000],
  ['Escort', 'Escort for abnormal loads', 'Escort', 300_000, 900_000],
  ['Parking', 'Guarded parking', null, 5_000, 20_000],
] as const;

/**
 * The id comes from the position in TYPES, and seedExpenses builds the same id to link an expense
 * to its type. A row inserted further up would shift the ids and also the positions that
 * seedExpenses passes by number.
 */
export function seedExpenseTypes(seed: Seed): ExpenseType[] {
  return TYPES.map(([name, description], index) => ({
    id: seed.id('expense type', index),
    type_name: name,
    type_description: description,
    status: 'active',
  }));
}

/**
 * The clerk is entered as the person who added each expense.
 */
interface Parties {
  readonly routes: readonly Route[];
  readonly suppliers: readonly Supplier[];
  readonly bankAccounts: readonly BankAccount[];
  readonly clerk: Account;
}

/** Expenses on the routes of the last 45 days. */
export function seedExpenses(seed: Seed, { routes, suppliers, bankAccounts, clerk }: Parties): Expense[] {
  const dice = seed.dice('expense');
  // Dates are YYYY-MM-DD strings, so comparing them as text follows the calendar.
  const oldest = seed.daysAgo(45);
  // The bank lines find the tills by the same bank name and fill them each week with what these
  // expenses will take out.
  const cash = bankAccounts.filter((account) => account.bank_name === 'Cash');
  const expenses: Expense[] = [];

  // Adds one expense to a route. The type's row in TYPES decides the quantity, the price range and
  // whether a supplier or a cash account is involved.
  const spend = (route: Route, typeIndex: number) => {
    // The description in second place is skipped. A position outside the table counts as diesel.
    const [typeName, , seller, lowest, highest] = TYPES[typeIndex] ?? TYPES[0];
    // Diesel is counted in litres for the whole corridor, which is found in either direction, so
    // return legs work too. A route that follows no corridor makes corridorBetween throw.
    // Everything else is a single item.
    const quantity = typeName === 'Diesel' ? corridorBetween(route.initial_location, route.final_location).litres : 1;
    // Other prices are multiples of 5,000: for a road toll, a whole number from 7 to 32 is drawn
    // and multiplied. Diesel to Lusaka at 3,000 per litre costs 980 * 3,000 = 2,940,000 in total.
    const price =
      typeName === 'Diesel' ? dice.whole(lowest, highest) : dice.whole(lowest / 5_000, highest / 5_000) * 5_000;
    const total = quantity * price;
    const supplier = seller ? dice.pick(suppliers.filter((one) => one.supplier_type === seller)) : null;
    // Cash is used only for types without a seller, so an expense doesn't name both a supplier and
    // an account.
    const account = supplier ? null : dice.pick(cash);
    // Cash is paid at once. Suppliers may still be waiting for their money.
    const status = account ? 'paid' : dice.pick(['paid', 'paid', 'partial', 'unpaid', 'unpaid'] as const);
    // A few expenses were paid twice by mistake.
    const isTwice = supplier !== null && expenses.length % 80 === 7;
    // A double payment only takes effect if the status drawn is "paid". A total of 100,000 then
    // has 200,000 paid and -100,000 unpaid, which seedExpensePayments splits into two payments.
    const paid = { paid: isTwice ? 2 * total : total, partial: Math.round(total / 2), unpaid: 0 }[status];
    // About three in a hundred expenses have no type, although their name still shows what was
    // bought.
    const hasType = !dice.happens(0.03);
    expenses.push({
      id: seed.id('expense', expenses.length),
      expense_name: typeName,
      expense_type_id: hasType ? seed.id('expense type', typeIndex) : null,
      expense_type_name: hasType ? typeName : null,
      expense_date: route.start_date,
      item_number: quantity,
      item_price: price,
      total_amount: total,
      paid_amount: paid,
      unpaid_amount: total - paid,
      status,
      description: dice.happens(0.6) ? null : `${typeName} on the way to ${route.final_location}`,
      supplier_id: supplier?.id ?? null,
      supplier_name: supplier?.supplier_name ?? null,
      account_id: account?.id ?? null,
      account_name: account?.account_name ?? null,
      route_id: route.id,
      trip_id: route.trip_id,
      truck_id: route.truck_id,
      truck_registration_number: route.truck_registration_number,
      added_by_name: `${clerk.first_name} ${clerk.last_name}`,
      added_by_role_name: clerk.role_name,
      is_qa: dice.happens(0.01),
      created_at: seed.moment(route.start_date, '09:15'),
    });
  };

  for (const [index, route] of routes.entries()) {
    // The loop stops at the first route that is too old instead of skipping it, so the routes must
    // be sorted from newest to oldest.
    if (route.start_date < oldest) break;
    // Every recent route gets this one fill. The routes at positions 30, 75, 120 and so on get two
    // more, three in all.
    spend(route, 0);
    // A few trucks use far more fuel than the route needs, for the reports on unusual costs.
    if (index % 45 === 30) for (let fills = 0; fills < 2; fills += 1) spend(route, 0);
    // Position 1 is the driver allowance. Position 2, the border clearance, is only added to
    // routes that cross a border.
    spend(route, 1);
    if (route.border_name) spend(route, 2);
    // The draw starts at position 3, so the types that were handled above can't come up again
    // here.
    if (dice.happens(0.4)) spend(route, dice.whole(3, TYPES.length - 1));
  }
  return expenses;
}

/** The unpaid expenses behind the supplier payment requests, each on a route that had started by then. */
export function seedRequestedExpenses(
  requests: readonly PaymentRequest[],
  routes: readonly Route[],
  clerk: Account,
): Expense[] {
  return requests.flatMap((request) => {
    const { expense_id, payee, purpose, currency, approved_amount, supplier_id, created_at } = request;
    // A plain date sorts before the same date with a time, so a route that started on the day of
    // the request also counts.
    const route = routes.find(({ start_date }) => start_date < created_at);
    // A request without an expense id, or one older than all routes, adds nothing, because flatMap
    // drops the empty array.
    if (!expense_id || !route) return [];
    // Dollars are converted here, so that the total and the unpaid amount are in shillings. The
    // dollar amount and the rate are kept beside them.
    const total = approved_amount * (currency === 'USD' ? TZS_PER_USD : 1);
    // The id is the one that the request already refers to, which keeps the two linked.
    return {
      id: expense_id,
      expense_name: purpose,
      expense_type_id: null,
      expense_type_name: null,
      expense_date: created_at.slice(0, 10),
      item_number: 1,
      item_price: total,
      total_amount: total,
      ...(currency === 'USD' && {
        expense_currency: 'usd' as const,
        total_amount_usd: approved_amount,
        exchange_rate_tzs_per_usd: TZS_PER_USD,
      }),
      paid_amount: 0,
      unpaid_amount: total,
      status: 'unpaid' as const,
      description: null,
      supplier_id,
      supplier_name: payee,
      account_id: null,
      account_name: null,
      route_id: route.id,
      trip_id: route.trip_id,
      truck_id: route.truck_id,
      truck_registration_number: route.truck_registration_number,
      added_by_name: `${clerk.first_name} ${clerk.last_name}`,
      added_by_role_name: clerk.role_name,
      is_qa: false,
      created_at,
    };
  });
}
