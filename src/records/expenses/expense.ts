import type { JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { type FieldList, fieldList, fieldTexts, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { amountOrNull, amountValue } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';

import { readTimestamp, ymdFromRowValue } from '../rowDates';
import { readTruckNumber } from '../trucks/truckNumber';
import { readExpenseId } from './expenseId';
import { readExpenseRowTypeName } from './expenseNames';
import {
  readExpenseAccountId,
  readExpenseAccountLabel,
  readExpenseSupplierId,
  readExpenseSupplierName,
} from './expensePayment';
import { readExpenseTripRouteLink } from './expenseTripRoute';

/** A cost from any server and list. Missing texts are empty, and missing amounts are null, never 0. */
export interface ExpenseRecord {
  readonly id: string;
  readonly typeId: string;
  readonly typeName: string;
  /** Date of the cost as YYYY-MM-DD, or else the date on which it was entered. */
  readonly day: string;
  /** Not rounded: 250.5 litres stay 250.5. */
  readonly quantity: number | null;
  /** Unit price, total, paid and unpaid are in the currency of the books. */
  readonly unitPrice: number | null;
  readonly total: number | null;
  readonly paid: number | null;
  readonly unpaid: number | null;
  readonly currency: string;
  readonly totalUsd: number | null;
  /** Shillings per dollar, and the dollars taken from the account. Only for costs paid from a dollar account. */
  readonly rate: number | null;
  readonly accountDollars: number | null;
  readonly supplierId: string;
  readonly supplierName: string;
  readonly accountId: string;
  readonly accountLabel: string;
  readonly truck: string;
  readonly routeId: string;
  readonly tripId: string;
  readonly status: string;
  readonly description: string;
}

const TYPE_ID = fieldList('expense_type_id', 'expenseTypeId', 'expense_type.id', 'expenseType.id');
const DAY = fieldList('expense_date', 'expenseDate', 'date');
const ENTERED = fieldList('created_at', 'createdAt');
const QUANTITY = fieldList('item_number', 'itemNumber', 'quantity', 'qty');
const UNIT_PRICE = fieldList('item_price', 'itemPrice', 'unit_price', 'unitPrice', 'price');
const TOTAL = fieldList('total_amount', 'amount', 'total');
const MONTHLY_TOTAL = fieldList('amount', 'total_amount', 'total');
const PAID = fieldList('paid_amount', 'amount_paid', 'paid');
const UNPAID = fieldList('unpaid_amount', 'remaining_amount', 'balance_amount');
const CURRENCY = fieldList('currency', 'currency_code', 'amount_currency');
const TOTAL_USD = fieldList('total_amount_usd', 'amount_usd', 'usd_amount');
const RATE = fieldList('fx_tzs_per_usd', 'exchange_rate_tzs_per_usd');
const ACCOUNT_DOLLARS = fieldList('account_book_amount');
const STATUS = fieldList('status', 'payment_status', 'pay_status');
const DESCRIPTION = fieldList('description', 'narration', 'narrative', 'expense_description');

export const readExpense = memoizeByObject((expense: JsonRecord): ExpenseRecord => {
  const { routeId, tripId } = readExpenseTripRouteLink(expense);
  return {
    id: readExpenseId(expense),
    typeId: firstFilledText(expense, TYPE_ID),
    typeName: readExpenseRowTypeName(expense),
    day: readExpenseDay(expense),
    quantity: firstAmount(expense, QUANTITY),
    unitPrice: firstAmount(expense, UNIT_PRICE),
    total: readExpenseTotal(expense),
    paid: firstAmount(expense, PAID),
    unpaid: readExpenseUnpaid(expense),
    currency: firstFilledText(expense, CURRENCY),
    totalUsd: firstAmount(expense, TOTAL_USD),
    rate: firstAmount(expense, RATE),
    accountDollars: firstAmount(expense, ACCOUNT_DOLLARS),
    supplierId: readExpenseSupplierId(expense),
    supplierName: readExpenseSupplierName(expense),
    accountId: readExpenseAccountId(expense),
    accountLabel: readExpenseAccountLabel(expense),
    truck: readTruckNumber(expense),
    routeId: routeId ?? '',
    tripId: tripId ?? '',
    status: readExpenseStatus(expense),
    description: firstFilledText(expense, DESCRIPTION),
  };
});

/** Faster than `readExpense`, for lists of thousands. */
export function readExpenseDay(expense: JsonRecord): string {
  for (const place of DAY) {
    const day = ymdFromRowValue(firstPresent(expense, [place]));
    if (day) return day;
  }
  const entered = readTimestamp(firstPresent(expense, ENTERED));
  return entered === null ? '' : businessDay(entered);
}

export function readExpenseTotal(expense: JsonRecord): number | null {
  return firstAmount(expense, TOTAL);
}

/** In whole shillings. 0 if the record has no total. */
export function readExpenseRowTotalTzs(expense: JsonRecord): number {
  return Math.round(readExpenseTotal(expense) ?? 0);
}

/** 0 if the record doesn't say what was paid. NaN if the amount can't be read. */
export function readExpensePaid(expense: JsonRecord): number {
  return firstAmount(expense, PAID) ?? amountValue(firstFilledText(expense, PAID));
}

/** Null if the record doesn't say. Lists set only the first field to 0 after a payment, so a 0 there counts. */
export function readExpenseUnpaid(expense: JsonRecord): number | null {
  return amountOrNull(firstFilledText(expense, UNPAID));
}

export function readExpenseStatus(expense: JsonRecord): string {
  return firstFilledText(expense, STATUS);
}

/** Monthly costs of a truck have their total in another field than route expenses. */
export function readMonthlyExpenseTotal(expense: JsonRecord): number | null {
  return firstAmount(expense, MONTHLY_TOTAL);
}

/** The first amount that isn't 0, because servers fill unused fields with zeros. */
function firstAmount(expense: JsonRecord, fields: FieldList): number | null {
  const amounts = fieldTexts(expense, fields).filter(Boolean).map(amountValue).filter(Number.isFinite);
  return amounts.find((amount) => amount !== 0) ?? amounts[0] ?? null;
}
