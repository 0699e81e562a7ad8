import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled, prefixFields } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWhole, formatWithCents } from '@/core/money/moneyText';
import { readInvoice } from '@/records/invoices/invoice';
import type { DualAmount, InvoiceCurrency } from '@/records/invoices/invoiceBalance';
import { normalizeInvoiceListRowForExport, type RegistrationNameLookup } from '@/records/invoices/invoiceListRow';
import { calculateShillingVat, readInvoiceCurrency } from '@/records/invoices/invoiceMoney';
import { readInvoicePersonDisplayName } from '@/records/invoices/invoiceParties';
import {
  formatRegistrationPhoneDisplay,
  type RegistrationDetailLookup,
  readRegistrationDetail,
} from '@/records/invoices/registrationDetails';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import { formatDisplayDateOnly } from '@/records/rowDates';

import type { InvoicePdfBankDetails } from './invoicePdfBank';

export interface InvoicePdfOptions {
  readonly registrationLookup?: RegistrationNameLookup;
  readonly registrationDetailLookup?: RegistrationDetailLookup;
  readonly bankDetails?: InvoicePdfBankDetails | null;
  /** Adds 18% VAT to the TZS amount, and to the USD amount as well, only in the PDF. */
  readonly includeVat18?: boolean;
}

/** All texts of a printed invoice. Missing required values are "—", and missing optional ones are empty. */
export interface ProfessionalInvoiceModel extends AmountTexts {
  readonly invoiceNumber: string;
  readonly invoiceDate: string;
  readonly invoiceType: InvoiceCurrency;
  readonly fromName: string;
  readonly fromAddress: string;
  readonly fromPhone: string;
  readonly fromTin: string;
  readonly fromVrn: string;
  readonly customerName: string;
  readonly customerLocation: string;
  readonly customerTin: string;
  readonly customerVrn: string;
  readonly truckDisplay: string;
  readonly particulars: string;
  readonly quantity: string;
  readonly bankDetails: InvoicePdfBankDetails | null;
  readonly vat: PrintedVat | null;
}

interface AmountTexts {
  readonly amountHeader: string;
  readonly lineAmountPrimary: string;
  readonly lineAmountSecondary: string;
  readonly totalPrimary: string;
  readonly totalSecondary: string;
}

/** Whole TZS. */
interface PrintedVat {
  readonly base: number;
  readonly amount: number;
}

const MISSING = '—';
const PARTY = ['customer', 'route.customer'];
const LOCATION = partyFields('customer_location', 'location', 'address', 'city');
const CUSTOMER_TIN = partyFields('customer_tin', 'tin');
const CUSTOMER_VRN = partyFields('customer_vrn', 'vrn');
const QUANTITY = fieldList('quantity');

/** Looks for a value on the invoice itself, then on its customer. */
function partyFields(own: string, ...names: readonly string[]) {
  return fieldList(own, ...PARTY.flatMap((place) => prefixFields(place, [own, ...names])));
}

export function buildProfessionalInvoiceModel(
  invoiceRow: JsonRecord,
  options: InvoicePdfOptions = {},
): ProfessionalInvoiceModel {
  const normal = normalizeInvoiceListRowForExport(invoiceRow, options.registrationLookup);
  // Some servers send the customer as a list with one item.
  const invoice = { ...normal, customer: normalizeSingleEntityRecord(normal.customer) };
  const { number, id, date, customer, truck, trailer, narration, from, to } = readInvoice(invoice);
  const text = (fields: typeof QUANTITY) => firstFilledText(invoice, fields, isVoid);
  const invoiceType = readInvoiceCurrency(invoice);
  const amounts = readAmounts(invoice, invoiceType);
  const vat =
    options.includeVat18 && amounts.tzs > 0 ? { base: amounts.tzs, amount: calculateShillingVat(amounts.tzs) } : null;
  const due = vat ? { tzs: vat.base + vat.amount, usd: dollarsWithVat(amounts.usd) } : amounts;
  return {
    invoiceNumber: number ?? id ?? MISSING,
    invoiceDate: formatDisplayDateOnly(date, MISSING),
    invoiceType,
    ...issuerBlock(invoice, options.registrationDetailLookup),
    customerName: customer ?? MISSING,
    customerLocation: text(LOCATION),
    customerTin: text(CUSTOMER_TIN),
    customerVrn: text(CUSTOMER_VRN),
    truckDisplay: joinFilled([truck, trailer], ' / ') || MISSING,
    particulars: narration ?? defaultParticulars(from, to),
    quantity: text(QUANTITY) || '1',
    ...amountTexts(invoiceType, due),
    bankDetails: options.bankDetails ?? null,
    vat,
  };
}

/** Some older records contain the word "null" or "undefined" instead of an empty value. */
function isVoid(text: string): boolean {
  return /^(null|undefined)$/i.test(text);
}

function issuerBlock(invoice: JsonRecord, details: RegistrationDetailLookup | undefined) {
  const listed = details?.get(fieldText(invoice.invoice_person));
  const record = normalizeSingleEntityRecord(invoice.invoice_person);
  const nested = record && readRegistrationDetail(record);
  const own = (name: string) => firstFilledText(invoice, fieldList(`invoice_person_${name}`), isVoid);
  return {
    fromName: listed?.name || nested?.name || readInvoicePersonDisplayName(invoice) || MISSING,
    fromAddress: own('address') || nested?.address || listed?.address || '',
    fromPhone: formatRegistrationPhoneDisplay(invoice.invoice_person_phone) || nested?.phone || listed?.phone || '',
    fromTin: own('tin') || nested?.tin || listed?.tin || '',
    fromVrn: own('vrn') || nested?.vrn || listed?.vrn || '',
  };
}

/** If both currencies have the same number, the second one is only a copy and isn't printed. */
function readAmounts(invoice: JsonRecord, type: InvoiceCurrency): DualAmount {
  const tzs = printedAmount(invoice.total_amount) ?? printedAmount(invoice.unpaid_amount) ?? 0;
  const usd = printedAmount(invoice.total_amount_usd) ?? printedAmount(invoice.unpaid_amount_usd) ?? 0;
  const isRepeated = tzs === usd;
  return {
    tzs: isRepeated && type === 'usd' ? 0 : Math.round(tzs),
    usd: isRepeated && type === 'tzs' ? 0 : usd,
  };
}

/** `calculateShillingVat` rounds to whole units, so it gets cents. */
function dollarsWithVat(dollars: number): number {
  const cents = Math.round(dollars * 100);
  return (cents + calculateShillingVat(cents)) / 100;
}

function printedAmount(value: unknown): number | null {
  const text = fieldText(value);
  const amount = amountValue(text);
  return text && Number.isFinite(amount) ? amount : null;
}

function amountTexts(type: InvoiceCurrency, { tzs, usd }: DualAmount): AmountTexts {
  const shillings = tzs > 0 ? formatMoneyWhole(tzs) : '';
  const dollars = usd > 0 ? `USD ${formatWithCents(usd)}` : '';
  const inDollars = dollars !== '' && (type === 'usd' || !shillings);
  const first = inDollars ? dollars : shillings;
  const second = inDollars ? shillings : dollars;
  return {
    amountHeader: inDollars || (type === 'usd' && !shillings) ? 'Amount (USD)' : 'Amount (TZS)',
    // The column's heading already names the currency.
    lineAmountPrimary: first.slice(4) || MISSING,
    lineAmountSecondary: second,
    totalPrimary: first || MISSING,
    totalSecondary: second,
  };
}

function defaultParticulars(from: string | null, to: string | null): string {
  const charge = 'Being transport charge of goods';
  return from || to ? `${charge} from ${from || MISSING} to ${to || MISSING}` : charge;
}

/** For example "INV_122024_T100ABC_Acme_T_Ltd". */
export function professionalInvoiceFileBase({
  invoiceNumber,
  truckDisplay,
  customerName,
}: ProfessionalInvoiceModel): string {
  const plate = truckDisplay === MISSING ? '' : truckDisplay.split('/', 1).join('');
  return [
    slugPart(invoiceNumber === MISSING ? 'invoice' : invoiceNumber, 24),
    plate.replace(/\s+/g, '').toUpperCase() || 'TRUCK',
    slugPart(customerName === MISSING ? 'customer' : customerName, 40),
  ].join('_');
}

function slugPart(text: string, limit: number): string {
  const words = text.trim().replace(/\s+/g, '_');
  const slug = words.replace(/[^A-Za-z0-9_\-\u00C0-\u024F]+/g, '').replace(/^_+|_+$/g, '');
  return slug.slice(0, limit) || 'unknown';
}
