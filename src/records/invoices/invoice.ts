import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstFilledText, prefixFields } from '@/core/json/recordFields';

import { normalizeSingleEntityRecord } from '../replyRows';

const CUSTOMER = ['customer_name', 'customerName', 'client_name', 'clientName'];
const PARTY = [
  ...CUSTOMER,
  'name',
  'company',
  'company_name',
  'companyName',
  'contact_person_name',
  'contactPersonName',
  'label',
];
const COMPANY = ['name', 'company', 'registration_name', 'registrationName'];
const PLATE = [
  'registration_number',
  'registrationNumber',
  'truck_reg_number',
  'truckRegNumber',
  'truck_registration_number',
  'truckRegistrationNumber',
  'truck_number',
  'truckNumber',
  'plate_number',
  'plateNumber',
  'truck_no',
];

/**
 * The field names of each fact, in the order in which we try them. A dot leads into a nested record. Add new spellings
 * here, and lists, exports, documents and the assistant will understand them.
 */
const PLACES = {
  id: ['id', 'invoice_id', 'uuid'],
  number: ['invoice_number', 'invoiceNumber', 'invoice_no', 'invoiceNo', 'number'],
  date: ['invoice_date', 'invoiceDate', 'date', 'created_at'],
  status: ['status', 'invoice_status', 'payment_status', 'trip_status'],
  customerId: ['customer_id', 'customerId', 'customer.id', 'route.customer_id'],
  /** The customer who pays, never the company that issues the invoice. */
  customer: [
    ...CUSTOMER,
    'customer_name_display',
    'route_customer_name',
    'routeCustomerName',
    ...prefixFields('customer', PARTY),
    'customer',
    ...prefixFields('route.customer', PARTY),
    ...prefixFields('route', [...CUSTOMER, 'route_customer_name', 'routeCustomerName']),
    ...prefixFields('route.route_customer', PARTY),
    ...prefixFields('route.trip.customer', PARTY),
    ...prefixFields('trip.customer', PARTY),
    'billing_name',
    'billingName',
    'bill_to',
    'billTo',
  ],
  registrationNameId: ['invoice_person.id', 'invoice_person_id', 'invoice_person'],
  /** The company that issues the invoice, never the plate of a truck. */
  registrationName: [
    'invoice_name',
    'invoiceName',
    'invoice_person_name',
    'invoicePersonName',
    'invoice_company',
    ...prefixFields('registration_names', ['name', 'company']),
    ...prefixFields('invoice_person', COMPANY),
    'registration_name',
    'registrationName',
  ],
  truck: [
    ...PLATE,
    ...prefixFields('truck', PLATE),
    ...prefixFields('route', PLATE),
    ...prefixFields('route.truck', PLATE),
    ...prefixFields('trip.truck', PLATE),
    ...prefixFields('route.trip.truck', PLATE),
    ...prefixFields('route.route_trip.truck', PLATE),
  ],
  /** The company under which the truck is registered. */
  truckRegistrationName: ['truck_registration_name', 'truck.registration_name', 'truck.registrationName'],
  trailer: [
    'trailer_reg_number',
    'trailer_registration_number',
    'truck.trailer_registration_number',
    'trailer.registration_number',
  ],
  routeId: ['route_id', 'trip_route_id', 'route.id'],
  from: ['route_from', 'routeFrom', 'route.initial_location', 'route.from_location'],
  to: ['route_to', 'routeTo', 'route.final_location', 'route.to_location'],
  narration: ['description', 'narration', 'notes', 'note'],
} satisfies Readonly<Record<string, readonly string[]>>;

type InvoiceFact = keyof typeof PLACES;

/** The facts of an invoice from any server and list. Missing facts are null. Amounts are in `invoiceMoney.ts`. */
export type InvoiceRecord = Readonly<Record<InvoiceFact, string | null>>;

/** The truck's plate, as the invoice's route has it. */
export const ROUTE_PLATE_FIELDS: readonly string[] = PLACES.truck.filter((place) => place.startsWith('route.'));

const VOID: ReadonlySet<string> = new Set(['null', 'undefined']);
const IDS: readonly InvoiceFact[] = ['id', 'customerId', 'registrationNameId', 'routeId'];
const FACTS = (Object.keys(PLACES) as InvoiceFact[]).map((fact) => [fact, createInvoiceFactReader(fact)] as const);

/** Reads all facts of one invoice. For lists of thousands, use `createInvoiceFactReader`. */
export const readInvoice = memoizeByObject((invoice: JsonRecord): InvoiceRecord => {
  const source = withSingleParties(invoice);
  return Object.fromEntries(FACTS.map(([fact, read]) => [fact, read(source) || null])) as InvoiceRecord;
});

/**
 * Creates a function that reads one fact, or an empty text if it's missing. It tries the fields in `preferredFields`
 * before all others. Call this once per module, never inside a loop.
 */
export function createInvoiceFactReader(
  fact: InvoiceFact,
  ...preferredFields: readonly string[]
): (invoice: JsonRecord) => string {
  const places = [...new Set([...preferredFields, ...PLACES[fact]])];
  const nested = places.findIndex((place) => place.includes('.'));
  const inOwnFields = nested === -1 ? places.length : nested;
  const own = fieldList(...places.slice(0, inOwnFields));
  const others = fieldList(...places.slice(inOwnFields));
  const skip = IDS.includes(fact) ? saysNothing : namesNothing;
  // Tries the invoice's own fields first, because most invoices have the fact there.
  return (invoice) => firstFilledText(invoice, own, skip) || firstFilledText(withSingleParties(invoice), others, skip);
}

/** Older records contain "null", "undefined" or a dash where nothing was entered. */
function saysNothing(text: string): boolean {
  if (text.length === 1) return text === '-' || text === '—';
  return (text.length === 4 || text.length === 9) && VOID.has(text.toLowerCase());
}

/** Some servers send an id where others send the name. */
function namesNothing(text: string): boolean {
  return saysNothing(text) || (text.length === 36 && looksLikeUuid(text));
}

/** Some servers send the customer and the company as lists with one entry. */
function withSingleParties(invoice: JsonRecord): JsonRecord {
  const { customer, invoice_person } = invoice;
  if (!Array.isArray(customer) && !Array.isArray(invoice_person)) return invoice;
  return {
    ...invoice,
    customer: Array.isArray(customer) ? normalizeSingleEntityRecord(customer) : customer,
    invoice_person: Array.isArray(invoice_person) ? normalizeSingleEntityRecord(invoice_person) : invoice_person,
  };
}
