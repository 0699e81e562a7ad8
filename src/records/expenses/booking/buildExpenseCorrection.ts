import type { JsonRecord } from '@/core/json/jsonRecord';
import { changedFields } from '@/core/json/sentFields';

/** What can be corrected on an expense. A form leaves out the fields that it doesn't show. */
export interface ExpenseValues {
  readonly typeId?: string;
  readonly supplierId?: string;
  readonly accountId?: string;
  readonly quantity?: number;
  readonly unitPrice?: number;
  readonly total?: number;
  /** Shillings per dollar, and the dollars taken from a dollar account. */
  readonly rate?: number;
  readonly accountDollars?: number;
  readonly day?: string;
  readonly description?: string;
  readonly status?: string;
}

const FIELDS = {
  typeId: 'expense_type_id',
  supplierId: 'supplier_id',
  accountId: 'account_id',
  quantity: 'item_number',
  unitPrice: 'item_price',
  total: 'total_amount',
  rate: 'exchange_rate_tzs_per_usd',
  accountDollars: 'account_book_amount',
  day: 'expense_date',
  description: 'description',
  status: 'status',
} as const satisfies Record<keyof ExpenseValues, string>;

type ValueGroup = readonly (keyof ExpenseValues)[];

const AMOUNTS: ValueGroup = ['quantity', 'unitPrice', 'total'];
const ACCOUNT: ValueGroup = ['accountId', 'rate', 'accountDollars'];

/** Fields that depend on each other are sent together. */
const GROUPS: readonly ValueGroup[] = [
  ['typeId'],
  ['supplierId'],
  ACCOUNT,
  AMOUNTS,
  ['day'],
  ['description'],
  ['status'],
];

/** The body of `PUT /expenses/:id`: what the user has changed since the form was opened. */
export function buildExpenseCorrection(opened: ExpenseValues, typed: ExpenseValues): JsonRecord {
  const changes = changedFields(opened, typed);
  const sent = GROUPS.filter((group) => group.some((name) => name in changes)).flat();
  return Object.fromEntries(
    sent.filter((name) => typed[name] !== undefined).map((name) => [FIELDS[name], sentValue(name, typed)]),
  );
}

/** True if quantity, unit price or total differ, or the dollars that a dollar account pays for them. */
export function hasDifferentAmounts(opened: ExpenseValues, current: ExpenseValues): boolean {
  const changes = changedFields(opened, current);
  const isInDollars = (opened.accountDollars ?? current.accountDollars) !== undefined;
  return [...AMOUNTS, ...(isInDollars ? ACCOUNT : [])].some((name) => name in changes);
}

/** Null removes a payee. An empty description is sent as an empty text. */
function sentValue(name: keyof ExpenseValues, typed: ExpenseValues) {
  return typed[name] === '' && name !== 'description' ? null : typed[name];
}
