import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { fetchInvoicesListPaged } from '@/core/server-calls/pagedLists';
import { addCalendarDays } from '@/core/time/calendarDays';
import { readIsoDay } from '@/core/time/readIsoDay';
import { type ExpenseCurrency, isFuelLabel, splitFuelProductLabel, titleCaseWord } from '@/records/documents/fuelWords';
import {
  type DualAmount,
  formatInvoiceUnpaidDual,
  readInvoiceRowFxTzsPerUsd,
  readInvoiceRowUnpaidNumbers,
} from '@/records/invoices/invoiceBalance';
import { readInvoiceCurrency } from '@/records/invoices/invoiceMoney';
import { nameMatchScore } from '@/records/invoices/invoicePersons';
import { readInvoiceHeaderLabel } from '@/records/invoices/invoicePicker';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';
import { dateInRouteRange } from '@/records/invoices/route-invoices/invoiceRouteMatch';
import { buildGoReturnInvoiceIndex } from '@/records/invoices/route-invoices/routeInvoiceIndex';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { readCustomerFromDashboardRoute, readTruckFromDashboardRoute } from '@/records/routes/routeRows';
import { plateSimilarityScore, truckRowPlate } from '@/records/trucks/plateMatch';
import { normTruckPlate, truckPlatesMatch } from '@/records/trucks/plates';
import { loadTruckList } from '@/records/trucks/truckList';

import { loadRows } from '../books';
import { findExpenseType } from '../expenseTypes';
import type { CustomerExpenseDraft, RouteCandidate } from './expenseDraft';

type Rows = readonly JsonRecord[];

export interface CustomerInvoice {
  readonly id: string;
  readonly header: string;
  readonly label: string;
  readonly currency: ExpenseCurrency;
  readonly unpaid: DualAmount;
  /** Shillings per dollar. Null if the invoice has no rate. */
  readonly rate: number | null;
}

/** A draft with its current trip, invoice and type. */
export interface ResolvedExpense {
  readonly draft: CustomerExpenseDraft;
  readonly type?: { readonly id: string; readonly label: string };
  /** The company's types, if none matches the draft. */
  readonly typeNames?: readonly string[];
  readonly route?: RouteCandidate & { readonly truck: string; readonly customer: string };
  readonly invoice?: CustomerInvoice;
  /** Why the expense can't be booked yet. */
  readonly blocked?: string;
  /** The user has to accept this doubt before the expense is booked. */
  readonly warning?: string;
}

const TYPE_NAME = fieldList('type_name', 'name');
const INVOICE = fieldList('route_invoice', 'invoice');
const INVOICE_ID = fieldList('id', 'invoice_id');
const INVOICE_DAY = fieldList('invoice_date', 'date');
const NEAR_PLATE = 75;
const MOST_CANDIDATES = 5;
const SAME_NAME = 35;
const FUELS: Readonly<Record<string, readonly string[]>> = {
  diesel: ['diesel', 'ago', 'fuel', 'mafuta'],
  petrol: ['petrol', 'pms', 'fuel'],
  pms: ['petrol', 'pms', 'fuel'],
};
const ANY_FUEL = ['fuel', 'diesel', 'mafuta', 'petrol'];

function pickExpenseTypeLoose(types: Rows, label: string): ResolvedExpense['type'] {
  const other = isFuelLabel(label) ? undefined : findExpenseType(types, [label]);
  if (other) return { id: fieldText(other.id), label: firstPresentText(other, TYPE_NAME) };
  // An unknown type isn't taken for fuel.
  if (!isFuelLabel(label)) return undefined;
  const wanted = FUELS[splitFuelProductLabel(label).expenseType.toLowerCase()] ?? ANY_FUEL;
  const names = types.map((type) => [normalizeAssistantText(firstPresentText(type, TYPE_NAME)), type] as const);
  const exact = names.find(([name]) => wanted.includes(name));
  const near = names.find(([name]) => name && wanted.some((word) => name.includes(word) || word.includes(name)));
  const type = (exact ?? near)?.[1];
  return type && { id: fieldText(type.id), label: firstPresentText(type, TYPE_NAME) };
}

function isOpen(route: JsonRecord): boolean {
  const status = fieldText(route.status).toLowerCase();
  return ['open', 'not_started', 'not_complete'].includes(status) || !/closed|cancel|complete/.test(status);
}

const isCancelled = (route: JsonRecord) => /cancel/i.test(fieldText(route.status));

function describe(route: JsonRecord): string {
  const named = (label: string, value: string) => value && `${label} ${value}`;
  return joinFilled(
    [
      named('Lori', readTruckFromDashboardRoute(route)),
      named('Mteja', readCustomerFromDashboardRoute(route)),
      named('Route', fieldText(route.route_number)),
      joinFilled([fieldText(route.initial_location), fieldText(route.final_location)], ' → '),
      named('kuanzia', readIsoDay(route.start_date)),
      named('hadi', readIsoDay(route.end_date)),
      fieldText(route.status) && `(${fieldText(route.status)})`,
    ],
    ' · ',
  );
}

interface FoundRoute {
  readonly route?: JsonRecord;
  readonly candidates?: readonly RouteCandidate[];
  readonly blocked?: string;
}

const DAYS_AROUND = 5;

/** The truck's trip for the customer who has paid, because it may have started another trip that day. */
function routeOfPayer(draft: CustomerExpenseDraft, routes: Rows, invoices: Rows): JsonRecord | undefined {
  const { truckPlate = '', expenseDate, customerLabel = '', invoiceNumber } = draft;
  const own = routes.filter(
    (route) => truckPlatesMatch(readTruckFromDashboardRoute(route), truckPlate) && !isCancelled(route),
  );
  const [named] = invoiceNumber ? findInvoicesByNumberQueryStrict(invoices, invoiceNumber) : [];
  const ofInvoice = named && own.find(({ id }) => fieldText(id) === fieldText(named.row.route_id));
  if (ofInvoice) return ofInvoice;
  const ofCustomer = own.filter(
    (route) => customerLabel && nameMatchScore(customerLabel, readCustomerFromDashboardRoute(route)) >= SAME_NAME,
  );
  const onDay = ofCustomer.filter((route) => dateInRouteRange(expenseDate, route));
  const around = [-DAYS_AROUND, DAYS_AROUND].map((days) => addCalendarDays(expenseDate, days));
  const near = ofCustomer.filter((route) => around.some((day) => dateInRouteRange(day, route)));
  const [only, another] = onDay.length > 0 ? onDay : near;
  return another ? undefined : only;
}

/** Finds the trip by truck and day. If only a similar plate matches, the user has to choose. */
async function findRoute(
  token: string,
  draft: CustomerExpenseDraft,
  routes: Rows,
  invoices: Rows,
): Promise<FoundRoute> {
  const { truckPlate = '', expenseDate, routeId } = draft;
  const picked = routeId && routes.find(({ id }) => fieldText(id) === routeId);
  if (picked) return { route: picked };
  const ofPayer = routeOfPayer(draft, routes, invoices);
  if (ofPayer) return { route: ofPayer };

  const plate = normTruckPlate(truckPlate);
  const plateOf = (route: JsonRecord) => normTruckPlate(readTruckFromDashboardRoute(route));
  const onDay = routes
    .filter((route) => isOpen(route) && dateInRouteRange(expenseDate, route))
    .sort((a, b) => readIsoDay(b.start_date).localeCompare(readIsoDay(a.start_date)));
  const choices = (found: Rows) =>
    found.slice(0, MOST_CANDIDATES).map((route) => ({ routeId: fieldText(route.id), detail: describe(route) }));

  const own = onDay.filter((route) => plateOf(route) === plate);
  const [only, another] = own;
  if (only && !another) return { route: only };
  if (only) {
    const blocked = 'Kuna zaidi ya route moja wazi kwa lori na tarehe hii — chagua namba.';
    return { candidates: choices(own), blocked };
  }
  // Forms may arrive after the trip has ended.
  const ended = routes.filter(
    (route) => plateOf(route) === plate && !isCancelled(route) && dateInRouteRange(expenseDate, route),
  );
  const [over, other] = ended;
  if (over && !other) return { route: over };
  if (over)
    return { candidates: choices(ended), blocked: 'Lori lilikuwa na route zaidi ya moja siku hiyo — chagua namba.' };
  const none = `Hakuna route wazi kwa lori ${truckPlate} tarehe ${expenseDate}.`;
  const isKnown = routes.some((route) => plateOf(route) === plate);
  if (isKnown || (await loadTruckList(token)).some((truck) => normTruckPlate(truckRowPlate(truck)) === plate)) {
    return { blocked: none };
  }
  const near = onDay.filter((route) => plateSimilarityScore(plate, plateOf(route)) >= NEAR_PLATE);
  if (near.length === 0) return { blocked: none };
  return {
    candidates: choices(near),
    blocked: `Lori ${truckPlate} halipo kwenye mfumo. Labda ni mojawapo ya haya? Chagua namba.`,
  };
}

function findInvoiceForRoute(route: JsonRecord, invoices: Rows, routes: Rows): JsonRecord | undefined {
  const embedded = INVOICE.map(([name = '']) => route[name]).find(isJsonRecord);
  const id = firstPresentText(embedded, INVOICE_ID);
  if (id) return invoices.find((invoice) => fieldText(invoice.id) === id) ?? embedded;
  const { invoicesByRouteId } = buildGoReturnInvoiceIndex(invoices, routes);
  const dayOf = (invoice: JsonRecord) => readIsoDay(firstPresentText(invoice, INVOICE_DAY));
  const own = invoicesByRouteId.get(fieldText(route.id)) ?? [];
  return [...own].sort((a, b) => dayOf(b).localeCompare(dayOf(a)))[0];
}

function readInvoice(row: JsonRecord): CustomerInvoice {
  const header = readInvoiceHeaderLabel(row);
  return {
    id: firstPresentText(row, INVOICE_ID),
    header,
    label: `${header} · ${formatInvoiceUnpaidDual(row)}`,
    currency: readInvoiceCurrency(row),
    unpaid: readInvoiceRowUnpaidNumbers(row),
    rate: readInvoiceRowFxTzsPerUsd(row),
  };
}

export function needsRate({ draft, invoice }: Pick<ResolvedExpense, 'draft' | 'invoice'>): boolean {
  return draft.expenseCurrency === 'usd' || invoice?.currency === 'usd';
}

/** What the user has to add or correct first. */
function whyNot({ draft, type, typeNames = [], route, invoice }: ResolvedExpense): string | undefined {
  const { plateChoices, litreChoices, quantity = 0, unitPrice = 0, totalAmount = 0 } = draft;
  if (plateChoices) {
    return `Kwenye jina la faili lori ni ${plateChoices[0]}, lakini kwenye fomu ni ${plateChoices[1]}. Andika namba ya lori sahihi.`;
  }
  if (litreChoices) {
    const [named, read] = litreChoices;
    return `Kwenye jina la faili lita ni ${named}, lakini kwenye fomu ni ${read}. Andika lita sahihi, mf. "${read} L".`;
  }
  if (!draft.truckPlate && !route) return 'Lori halijulikani — andika namba yake, mf. "lori T402KXM".';
  if (draft.otherCurrency && !totalAmount) {
    return `Kiasi kwenye fomu ni ${draft.otherCurrency}, si shilingi. Andika jumla kwa TZS, mf. "jumla 879800".`;
  }
  if (!type && typeNames.length > 0) {
    return `"${titleCaseWord(draft.expenseTypeLabel)}" ni aina gani ya gharama? Andika mf. "aina ${typeNames[0]}". Zilizopo: ${typeNames.join(', ')}.`;
  }
  const needed: readonly (readonly [string, unknown])[] = [
    ['route', route],
    ['aina ya gharama (expense type)', type],
    ['qty (L)', quantity],
    ['bei', unitPrice],
    ['jumla', totalAmount],
    ['invoice', invoice],
  ];
  const missing = needed.flatMap(([label, value]) => (value ? [] : label)).join(', ');
  if (missing) {
    return `Haiwezi kuchapisha bado — inahitajika: ${missing}. Andika mfano "bei 4399 jumla 879800".`;
  }
  if (invoice && invoice.unpaid.tzs <= 0 && invoice.unpaid.usd <= 0) {
    return `Invoice ${invoice.header} imeshalipwa yote, kwa hiyo gharama hii haiwezi kukatwa kwenye invoice hiyo. Chagua route nyingine, au weka gharama kwenye Expenses.`;
  }
  const product = quantity * unitPrice;
  if (Math.abs(product - totalAmount) > product * 0.01) {
    return `Hesabu hailingani: ${quantity} L × ${unitPrice} si sawa na ${totalAmount}. Andika lita, bei au jumla sahihi.`;
  }
  return needsRate({ draft, invoice }) && !((invoice?.rate ?? 0) > 1)
    ? 'Invoice haina exchange rate — weka rate kwenye invoice kwanza (ile ile itatumika kwa expense hii).'
    : undefined;
}

/** Looks everything up again, because an invoice may have been created since the last reply. */
export async function resolveDraftEntities(token: string, draft: CustomerExpenseDraft): Promise<ResolvedExpense> {
  const [routes, types, invoices] = await Promise.all([
    loadRows(token, '/routes'),
    loadRows(token, '/expense-types'),
    fetchInvoicesListPaged(token),
  ]);
  const type = pickExpenseTypeLoose(types, draft.expenseTypeLabel);
  const found = draft.truckPlate || draft.routeId ? await findRoute(token, draft, routes, invoices.rows) : {};
  const others = types.map((each) => firstPresentText(each, TYPE_NAME)).filter((name) => name && !isFuelLabel(name));
  const typeNames = type ? undefined : others;
  const known = { draft: { ...draft, routeCandidates: found.candidates }, type, typeNames };
  if (!found.route) return { ...known, blocked: found.blocked ?? whyNot(known) };

  const route = {
    routeId: fieldText(found.route.id),
    detail: describe(found.route),
    truck: readTruckFromDashboardRoute(found.route),
    customer: readCustomerFromDashboardRoute(found.route),
  };
  const row = findInvoiceForRoute(found.route, invoices.rows, routes);
  if (!row) {
    const blocked = invoices.complete
      ? 'Route hii haina invoice — unda invoice kwanza.'
      : 'Hatukuweza kuona invoice zote, kwa hiyo hatuna uhakika kama route hii ina invoice. Jaribu tena.';
    return { ...known, route, blocked };
  }
  const resolved = { ...known, route, invoice: readInvoice(row) };
  const { customerLabel = '' } = draft;
  const isOther = customerLabel && route.customer && nameMatchScore(customerLabel, route.customer) < SAME_NAME;
  return {
    ...resolved,
    blocked: whyNot(resolved),
    warning: isOther
      ? `Jina kwenye fomu (${customerLabel}) halifanani na mteja wa route (${route.customer}) — angalia route kabla ya kuchapisha.`
      : undefined,
  };
}
