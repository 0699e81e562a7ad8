/*
 * Collects the incomes and costs recorded for an owner from several endpoints and brings them into
 * one list of rows. A `Source` describes each kind of record, so that one function can turn all of
 * them into rows. The trucks are read first, because the other truck requests need their ids. A
 * failed request is noted in `missing` with the categories it affects, and the totals of those
 * categories become null instead of too low.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { type FieldList, fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { buildListQuery } from '@/core/server-calls/listCalls';
import { compareTexts } from '@/core/text/compareTexts';
import { readInvoiceParty, readInvoiceTruckNumber } from '../invoices/invoiceParties';

import { formatAmount } from './ownerReportLabels';
import { filterRowsByYmdRange, ymdFromRow } from './rowDateRange';
import type { OwnerQueryDates } from './truckOwnerPeriod';

type Rows = readonly JsonRecord[];
/**
 * In lower case, these are the keys of `PostedActivityTotals`.
 */
type Category = 'Income' | 'Direct' | 'Indirect' | 'Personal';

/** An income or a cost that was recorded for a truck owner. */
export interface OwnerPostedActivityRow {
  /** Sorts by date, the newest first, and then by kind. */
  readonly sortKey: string;
  readonly category: Category;
  readonly type: string;
  readonly date: string;
  /**
   * Costs get no minus sign here; the category and the type tell what an amount is.
   */
  readonly amount: number;
  /** Dollars are never added to shillings. */
  readonly currency: 'TZS' | 'USD';
  readonly truck: string;
  readonly trip: string;
  readonly route: string;
  readonly customer: string;
  readonly description: string;
}

/** What couldn't be loaded, and which totals lack it. */
export interface MissingActivity {
  readonly what: string;
  readonly categories: readonly Category[];
}

export interface OwnerPostedActivity {
  /**
   * May be incomplete: the rows that did load stay here even if others of their category are in
   * `missing`.
   */
  readonly rows: readonly OwnerPostedActivityRow[];
  readonly missing: readonly MissingActivity[];
}

/** A total is null if part of it couldn't be loaded. */
export type PostedActivityTotals = Readonly<Record<Lowercase<Category>, number | null>>;

/**
 * Describes how to read one kind of record. For amounts, the order of the names matters, as the
 * first one with a value is used.
 */
interface Source {
  readonly what: string;
  readonly category: Category;
  readonly dates: FieldList;
  readonly amounts: FieldList;
  /**
   * Used only if `amounts` gives nothing or 0.
   */
  readonly dollars?: FieldList;
  /** Part of the sort key. For personal records, it's their type. */
  readonly kind: string;
  readonly descriptions: FieldList;
  customerOf(row: JsonRecord): string;
  truckOf?(row: JsonRecord): string;
  /**
   * Without it, the trip and the route are shown as a dash.
   */
  readonly hasRoute?: boolean;
  typeOf(row: JsonRecord): string;
}

const namedIn = (fields: FieldList) => (row: JsonRecord) => firstFilledText(row, fields);
const payer = namedIn(fieldList('supplier_name', 'account_name'));
const DIRECT_TYPE = fieldList('expense_type', 'expense_name', 'type_name');
const PERSONAL_EXPENSES: Source = {
  what: 'personal expenses',
  category: 'Personal',
  dates: fieldList('expense_date', 'expenseDate', 'date', 'created_at'),
  amounts: fieldList('amount'),
  kind: 'Personal expense',
  descriptions: fieldList('description', 'narration', 'expense_name'),
  customerOf: payer,
  typeOf: () => 'Personal expense',
};
const PERSONAL_REVENUES: Source = {
  what: 'personal revenue',
  category: 'Personal',
  dates: fieldList('revenue_date', 'revenueDate', 'date', 'created_at'),
  amounts: fieldList('amount'),
  kind: 'Personal revenue',
  descriptions: fieldList('description', 'narration', 'revenue_name'),
  customerOf: payer,
  typeOf: () => 'Personal revenue',
};
/**
 * `readSource` recognizes this source by identity, so a copy of it would be filtered by date
 * again.
 */
const DIRECT: Source = {
  what: 'route expenses',
  category: 'Direct',
  dates: fieldList('expense_date', 'expenseDate', 'created_at', 'date'),
  amounts: fieldList('total_amount', 'amount'),
  kind: 'direct',
  descriptions: fieldList('description', 'expense_type'),
  customerOf: namedIn(fieldList('customer_name', 'supplier_name')),
  hasRoute: true,
  typeOf: (row) => firstFilledText(row, DIRECT_TYPE) || 'Route expense',
};
const INDIRECT: Source = {
  what: 'monthly expenses',
  category: 'Indirect',
  dates: fieldList('expense_date', 'expenseDate', 'created_at', 'date'),
  amounts: fieldList('amount', 'total_amount'),
  kind: 'indirect',
  descriptions: fieldList('expense_name', 'description'),
  customerOf: payer,
  typeOf: () => 'Monthly / indirect',
};
/**
 * The dollars have a field of their own: a `total_amount` of null with a `total_amount_usd` of 500
 * becomes a row of USD 500.
 */
const INVOICES: Source = {
  what: 'invoices',
  category: 'Income',
  dates: fieldList('invoice_date', 'invoiceDate', 'created_at', 'date'),
  amounts: fieldList('total_amount'),
  dollars: fieldList('total_amount_usd'),
  kind: 'income',
  descriptions: fieldList('invoice_number', 'invoiceNumber'),
  customerOf: readInvoiceParty,
  truckOf: readInvoiceTruckNumber,
  hasRoute: true,
  typeOf: ({ status }) => (fieldText(status) ? `Invoice (${fieldText(status)})` : 'Invoice'),
};
/** Description of a record that has none. */
const UNNAMED: Partial<Readonly<Record<Category, string>>> = { Indirect: 'Monthly expense', Income: 'Invoice' };

const ownTruck = namedIn(
  fieldList('truck_registration_number', 'truck_reg_number', 'registration_number', 'registrationNumber'),
);
const TRIP = fieldList('trip_number', 'tripNumber', 'trip_id', 'tripId');
const ROUTE = fieldList('route_number', 'routeNumber');
const START = fieldList('route_from', 'initial_location', 'initialLocation');
const END = fieldList('route_to', 'final_location', 'finalLocation');
const ID = fieldList('id');
/**
 * Applies to each source by itself. The monthly expenses and the invoices are read side by side,
 * so up to eight truck requests can be open at once.
 */
const TRUCKS_AT_ONCE = 4;

/**
 * Everything that was recorded for an owner in a period. What can't be loaded is listed in `missing`. This fails only
 * if it's cancelled.
 */
export async function fetchTruckOwnerPostedActivity(
  token: string,
  ownerId: string,
  days: OwnerQueryDates,
  signal?: AbortSignal,
): Promise<OwnerPostedActivity> {
  // The key is what is missing, so if the invoices of several trucks fail, they are still listed
  // once.
  const missing = new Map<string, MissingActivity>();
  const read = async (address: string, what: string, ...categories: readonly Category[]): Promise<Rows> => {
    try {
      return normalizeApiListResponse(await fetchAuthedResource(address, token, { signal }));
    } catch (error) {
      // After a cancellation nobody needs partial rows, so the error goes on. Other failures are
      // noted, and an empty list lets the rest continue.
      if (signal?.aborted) throw error;
      missing.set(what, { what, categories });
      return [];
    }
  };
  const readSource = async (address: string, source: Source): Promise<readonly OwnerPostedActivityRow[]> => {
    const rows = await read(address, source.what, source.category);
    // The server has already filtered the direct expenses by date.
    const posted = source === DIRECT ? rows : filterRowsByYmdRange(rows, days.from, days.to, [source.dates]);
    // Each record is converted with the source it was read for, as the row itself doesn't say what
    // kind it is.
    return posted.map((row) => postedRow(row, source));
  };

  // If this fails, there are no ids and so no truck requests. That's why one failure counts
  // against all three categories.
  const trucks = await read(apiPath`/trucks/owner/all/${ownerId}`, 'trucks', 'Income', 'Direct', 'Indirect');
  // Trucks without an id are dropped, since no address can be made for them.
  const truckIds = trucks.map(({ id }) => fieldText(id)).filter(Boolean);
  const readTrucks = async (addressOf: (truckId: string) => string, source: Source) => {
    const rows: OwnerPostedActivityRow[] = [];
    // The next group starts only when the one before is done: ten trucks are read as 4, 4 and 2.
    for (let start = 0; start < truckIds.length; start += TRUCKS_AT_ONCE) {
      const group = truckIds.slice(start, start + TRUCKS_AT_ONCE);
      // `Promise.all` keeps the order of the ids, whichever answer comes first.
      rows.push(...(await Promise.all(group.map((id) => readSource(addressOf(id), source)))).flat());
    }
    return rows;
  };
  // One request covers all trucks, with their ids joined by commas: trucks 1 and 2 are sent as
  // `1%2C2`.
  const directQuery = buildListQuery({ from: days.from, to: days.to, truck_ids: truckIds.join(',') });
  // The personal records depend on the owner alone, so they load even without trucks. The direct
  // expenses are requested only if there is a truck to name.
  const groups = await Promise.all([
    readSource(apiPath`/personal-expenses/person/${ownerId}`, PERSONAL_EXPENSES),
    readSource(apiPath`/personal-revenues/person/${ownerId}`, PERSONAL_REVENUES),
    truckIds.length > 0 ? readSource(`/reports/expenses?${directQuery}`, DIRECT) : [],
    readTrucks((id) => apiPath`/monthly-expenses/trucks/${id}`, INDIRECT),
    readTrucks((id) => apiPath`/invoices/trucks/${id}`, INVOICES),
  ]);
  // `b` comes before `a` for a descending order. The whole key is compared, so the kind and the
  // last part are in descending order as well.
  const rows = groups.flat().sort((a, b) => compareTexts(b.sortKey, a.sortKey));
  return { rows, missing: [...missing.values()] };
}

function postedRow(row: JsonRecord, source: Source): OwnerPostedActivityRow {
  // May be empty. The sort key keeps it empty, and only the shown date becomes a dash.
  const day = ymdFromRow(row, source.dates);
  const type = source.typeOf(row);
  // Tries the record's own text first, then the general name of its category, then its type, so
  // there's always something to show.
  const description = firstFilledText(row, source.descriptions) || UNNAMED[source.category] || type;
  const isPersonal = source.category === 'Personal';
  // Settles the order of rows with the same day and kind. Personal records use their description,
  // the others their id if they have one.
  const last = isPersonal ? description : firstFilledText(row, ID) || description;
  return {
    sortKey: [day, source.kind, last].join('|'),
    category: source.category,
    type,
    date: day || '—',
    ...amountOf(row, source),
    truck: (!isPersonal && (source.truckOf ?? ownTruck)(row)) || '—',
    trip: (source.hasRoute && firstFilledText(row, TRIP, looksLikeUuid)) || '—',
    route: (source.hasRoute && routeLabel(row)) || '—',
    customer: source.customerOf(row) || '—',
    description,
  };
}

/**
 * Picks one amount and its currency for a row, so that a record with both currencies never counts
 * twice.
 */
function amountOf(
  row: JsonRecord,
  { amounts, dollars = [] }: Source,
): Pick<OwnerPostedActivityRow, 'amount' | 'currency'> {
  const amount = firstAmount(row, amounts);
  const inDollars = firstAmount(row, dollars);
  // A shilling amount of 0 gives way to dollars, just like a missing one.
  if (!amount && inDollars) return { amount: inDollars, currency: 'USD' };
  // Without any amount, the row stays with 0. A record can also name dollars in `currency`, in
  // whatever case; anything else counts as shillings.
  return { amount: amount ?? 0, currency: fieldText(row.currency).toUpperCase() === 'USD' ? 'USD' : 'TZS' };
}

function firstAmount(row: JsonRecord, fields: FieldList): number | null {
  // Only null is passed over, so a 0 in the first field ends the search and the later fields
  // aren't used.
  return fields.map(([name = '']) => amountOrNull(row[name])).find((amount) => amount !== null) ?? null;
}

/**
 * Parts that are missing leave no separator behind: number 7 from A to B gives `7 · A → B`, and a
 * start alone gives just its name.
 */
function routeLabel(row: JsonRecord): string {
  const corridor = joinFilled([firstFilledText(row, START), firstFilledText(row, END)], ' → ');
  return joinFilled([firstFilledText(row, ROUTE), corridor], ' · ');
}

/** Only dollars have their currency in front. */
export function formatPostedAmount({ amount, currency }: OwnerPostedActivityRow): string {
  return currency === 'USD' ? `USD ${formatAmount(amount)}` : formatAmount(amount);
}

/**
 * Adds up the shillings of each category. Dollar rows are left out of the sums but stay in the
 * list, so the totals can be lower than the rows suggest.
 */
export function postedActivityTotals({ rows, missing }: OwnerPostedActivity): PostedActivityTotals {
  const totalOf = (category: Category) => {
    // One missing part makes the total unknown, even if other rows of the category have loaded.
    // Without this, a sum that is too low would look complete.
    if (missing.some(({ categories }) => categories.includes(category))) return null;
    return rows.reduce((sum, row) => (row.category === category && row.currency === 'TZS' ? sum + row.amount : sum), 0);
  };
  // Personal revenue and personal expenses share a category, so they are added together: 100 and
  // 40 give 140.
  return {
    income: totalOf('Income'),
    direct: totalOf('Direct'),
    indirect: totalOf('Indirect'),
    personal: totalOf('Personal'),
  };
}
