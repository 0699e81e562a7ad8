import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import {
  type FieldList,
  fieldList,
  firstFilledText,
  firstPresent,
  firstPresentText,
  joinFilled,
} from '@/core/json/recordFields';
import { amountValue, roundToCents } from '@/core/money/amounts';
import { readIsoDay } from '@/core/time/readIsoDay';

const EXPENSES_TIMEOUT_MS = 120_000;

const NUMBER = fieldList('invoice_number', 'invoice_no', 'invoiceNo');
const REGISTRATION_NUMBER = fieldList('registration_number', 'truck_registration_number', 'truck_no');
const REGISTRATION_NAME = fieldList('registration_name', 'truck_registration_name');
const CUSTOMER = fieldList('invoice_person_name', 'invoice_name', 'customer_name');
const STATUS = fieldList('status');
const CREATED = fieldList('created_at', 'invoice_date');
const INVOICED = fieldList('invoice_date', 'created_at');

/** The fields of an invoice that may contain the figures of a report row. */
const FIGURES: readonly (readonly [string, FieldList])[] = [
  ['invoice_tzs_in_period', fieldList('total_amount', 'paid_amount', 'invoice_tzs_in_period', 'invoice_total_tzs')],
  [
    'invoice_usd_in_period',
    fieldList('total_amount_usd', 'paid_amount_usd', 'invoice_usd_in_period', 'invoice_total_usd'),
  ],
  ['expense_tzs_in_period', fieldList('expense_tzs_in_period', 'expense_total_tzs')],
  ['profit_tzs_in_period', fieldList('profit_tzs_in_period', 'profit_tzs')],
  ['profit_usd_in_period', fieldList('profit_usd_in_period', 'profit_usd')],
];

const EXPENSE_AMOUNT = fieldList('total_amount', 'expense_amount', 'amount', 'expense_tzs');
const INVOICE_AMOUNT = fieldList('invoice_tzs_in_period', 'total_amount');
const ROUTE_ID = fieldList('route_id', 'routeId');
const NESTED_ROUTE_ID = fieldList('route.id');
const EXPENSE_DATE = fieldList('expense_date', 'date', 'created_at');
const INVOICE_DATE = fieldList('invoice_date', 'created_at', 'trip_created_at');
const PLATES = [
  fieldList('truck_reg_number', 'registration_number', 'truck_registration_number', 'truck_no'),
  fieldList('truck.registration_number', 'truck.truck_no'),
  fieldList('route.truck_registration_number', 'route.registration_number', 'route.truck_no'),
];

/** Creates the report's rows from invoices, for servers that don't offer the report. */
export function buildPlRowsFromInvoiceList(invoices: readonly unknown[]): readonly JsonRecord[] {
  return invoices.filter(isJsonRecord).map((invoice) => {
    const number = firstFilledText(invoice, NUMBER);
    const customer = firstFilledText(invoice, CUSTOMER);
    const plate = firstFilledText(invoice, REGISTRATION_NUMBER);
    const company = firstFilledText(invoice, REGISTRATION_NAME);
    return {
      ...invoice,
      _pl_from_invoice_fallback: true,
      row_kind: 'trip',
      row_title: joinFilled([number && `Invoice ${number}`, customer], ' - ') || plate || 'Invoice row',
      row_subtitle: joinFilled([plate || company, firstFilledText(invoice, INVOICED)], ' - '),
      trip_number: number,
      trip_status: firstFilledText(invoice, STATUS),
      trip_created_at: firstFilledText(invoice, CREATED),
      truck_reg_number: plate,
      truck_registration_name: company,
      route_count: 1,
      ...Object.fromEntries(FIGURES.map(([name, fields]) => [name, firstPresent(invoice, fields) ?? ''])),
    };
  });
}

/** Adds the costs of each route, as far as the expense report contains them. Never throws. */
export async function tryEnrichFallbackPlRowsWithExpenseTotals(
  token: string,
  query: string,
  rows: readonly JsonRecord[],
): Promise<readonly JsonRecord[]> {
  if (!rows.length) return rows;
  try {
    const reply = await fetchAuthedResource(`/reports/expenses${query}`, token, { timeoutMs: EXPENSES_TIMEOUT_MS });
    const totals = expenseTotals(normalizeApiListResponse(reply), new Set(rows.map(routeKey)));
    return rows.map((row) => {
      const key = [routeKey(row), truckDayKey(row, INVOICE_DATE)].find((known) => totals.has(known));
      if (key === undefined) return row;
      const expenses = totals.get(key) ?? 0;
      // If there is a second invoice for the same costs, they aren't subtracted again.
      totals.set(key, 0);
      return withExpenses(row, expenses);
    });
  } catch {
    return rows;
  }
}

/** Each expense counts once: for its route if there is an invoice for this route, otherwise for its truck and day. */
function expenseTotals(expenses: readonly JsonRecord[], invoicedRoutes: ReadonlySet<string>): Map<string, number> {
  const totals = new Map<string, number>();
  for (const expense of expenses) {
    const amount = readAmount(expense, EXPENSE_AMOUNT);
    const route = routeKey(expense);
    const key = route && invoicedRoutes.has(route) ? route : truckDayKey(expense, EXPENSE_DATE);
    if (amount !== 0 && key) totals.set(key, (totals.get(key) ?? 0) + amount);
  }
  return totals;
}

function routeKey(row: JsonRecord): string {
  return firstPresentText(row, ROUTE_ID) || firstPresentText(row, NESTED_ROUTE_ID);
}

function truckDayKey(row: JsonRecord, dates: FieldList): string {
  const plate = PLATES.map((fields) => firstPresentText(row, fields)).find(Boolean);
  const day = readIsoDay(firstPresent(row, dates));
  return plate && day ? `${plate.toLowerCase()}|${day}` : '';
}

function withExpenses(row: JsonRecord, expenses: number): JsonRecord {
  return {
    ...row,
    expense_tzs_in_period: roundToCents(expenses),
    profit_tzs_in_period: roundToCents(readAmount(row, INVOICE_AMOUNT) - expenses),
  };
}

function readAmount(row: JsonRecord, fields: FieldList): number {
  return amountValue(firstPresent(row, fields)) || 0;
}
