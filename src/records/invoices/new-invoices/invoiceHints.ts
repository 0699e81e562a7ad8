import type { Currency } from '@/core/money/currencyMentions';
import { formatDeviceNumber } from '@/core/money/moneyText';
import { padTwoDigits, SHORT_MONTHS } from '@/core/time/businessTime';
import { isValidDate } from '@/core/time/calendarDays';
import { detectDocumentType } from '@/records/documents/detectDocumentType';
import { extractPaymentDate } from '@/records/documents/slipAmounts';
import { findNumberNearDate, OTHER_NUMBER_LABEL } from '@/records/documents/slipFields';
import { normalizeSlipText } from '@/records/documents/slipText';
import type { InvoiceCurrency } from '@/records/invoices/invoiceBalance';
import { extractInvoiceAmounts } from './invoiceHintAmounts';
import type { ManualInvoiceDraft } from './manualInvoice';

/** What we have read on a photographed or printed invoice. The user has to confirm it. */
export interface InvoiceHints {
  /** As YYYY-MM-DD. */
  readonly invoice_date?: string;
  readonly invoice_number?: string;
  readonly invoice_type?: InvoiceCurrency;
  /** As printed. Often neither the route's customer nor the registration name. */
  readonly customer_name_hint?: string;
  /** In the invoice's currency. Shillings are without VAT. */
  readonly amount?: number;
  /** The amount including VAT, if there is any. */
  readonly withVat?: number;
  /** The amount in shillings that an invoice in dollars also states. */
  readonly amount_tzs_hint?: number;
  /** Set if the invoice is neither in Tanzanian shillings nor in dollars. No amount is read then. */
  readonly other_currency?: Currency;
  /** Several amounts may be the total, so we took none. */
  readonly amountNeedsReview?: true;
  /** Nothing says that this amount is the total. It's just the only one. */
  readonly isAmountGuessed?: true;
  readonly quantity?: number;
  readonly rate?: number;
}

const LONGEST_NAME = 80;

const WRITTEN_DAY = /\b20\d\d-\d\d-\d\d\b/;
const DAY_FIRST = /\b(\d{1,2})[/.-](\d{1,2})[/.-](20\d\d)\b/;
const DAY_IN_WORDS = /\b(\d{1,2})[\s./-]+([a-z]{3,9})[\s./-]+(20\d\d)\b/i;

/** The first date that exists in the calendar. */
export function extractDate(text: string): string | undefined {
  const [, day = '', month = '', year = ''] = DAY_FIRST.exec(text) ?? [];
  const [, dayOfWords = '', name = '', yearOfWords = ''] = DAY_IN_WORDS.exec(text) ?? [];
  const named = SHORT_MONTHS.findIndex((short) => short.toLowerCase() === name.slice(0, 3).toLowerCase());
  const dayOf = (...parts: readonly (string | number)[]) => parts.map((part) => padTwoDigits(Number(part))).join('-');
  const days = [WRITTEN_DAY.exec(text)?.[0] ?? '', dayOf(year, month, day), dayOf(yearOfWords, named + 1, dayOfWords)];
  return days.find(isValidDate);
}

const CODE = String.raw`((?=[a-z/-]*\d)[a-z0-9][a-z0-9/-]{4,40}|\d{3,4})\b(?![,.]\d)`;
const LABEL = String.raw`\s*(?:(?:number|no\b\.?|ref\b\.?|namba|na\b\.?|book)\s*)?#?\s*[:#]?\s*`;
/** In "Customer Invoice: QT-0385", the number isn't the customer's. */
const CALLED_INVOICE = /^(?:inv|ankara)/i;
const NUMBERED: readonly RegExp[] = [
  // Such as "INVOICE QT 0392".
  /\b(?:INVOICE|Invoice|ANKARA)[ :]+(?!NO |TZS |TSH |USD )([A-Z]{2,3} \d{3,6})\b/g,
  new RegExp(String.raw`\b(?:inv(?:oice|o)?(?:\b|(?=n(?:o|umber)\b))\.?|ankara)${LABEL}${CODE}`, 'gi'),
  new RegExp(String.raw`\b(?:number|no\b\.?|ref\b\.?)\s*#?\s*[:#]?\s*${CODE}`, 'gi'),
  /\b(inv[-_]?[a-z0-9][a-z0-9/-]{3,40})\b/gi,
  // Such as "TAX INVOICE 0448", or a line with nothing but "QT/2026/0387".
  /\binvoice\s+(?:book\s+)?(\d{3,})\b(?![,./-]?\d)/gi,
  /^\s*([a-z]{1,4}[/-](?=\S*\d{3})[\w/-]+)\s*$/gim,
  // Beside the letterhead, such as "General Haulage No. 0714".
  /\b(?:no|number)\b\.?\s*:?\s*(\d{3,4})\s*$/gim,
];
/** "Z NUMBER: 301/20261018" is how a till counts its days. */
const OF_TILL = /\bz\s*$/i;
const DAY = /^(?:20\d\d[/-]\d{1,2}[/-]\d{1,2}|\d{1,2}[/-](?:\d{1,2}|[a-z]{3,9})[/-]\d{2,4})$/i;

function extractInvoiceNumber(text: string): string | undefined {
  for (const form of NUMBERED) {
    for (const { 0: found, 1: code = '', index } of text.matchAll(form)) {
      const before = text.slice(0, index);
      const isOther = !CALLED_INVOICE.test(found) && (OTHER_NUMBER_LABEL.test(before) || OF_TILL.test(before));
      if (/\d/.test(code) && !DAY.test(code) && !isOther) return code;
    }
  }
  return findNumberNearDate(text, true);
}

const CUSTOMER_LABELS: readonly RegExp[] = [
  /^(?:bill(?:ed)?\s*to|invoiced?\s*to|sold\s*to|ship\s*to|customer|client|mteja|buyer)\b(?:\s*(?:name|jina)\b)?\s*[:#-]?\s*(.*)$/i,
  /^(?:to|kwa)\s*:\s*(.+)$/i,
  // In photos, "M/s" is often read as "Mss".
  /^m(?:\/s|ss)\b[\s.:]*(.+)$/i,
  /^(?:attention|attn\.?)\s*[:-]?\s*(.+)$/i,
];
/** The customer's contact person, below the customer's name. */
const FOR_PERSON = /^(?:attention|attn\.?)\s*[:-]?\s*(.+)$/i;
const NO_NAME = /^(?:invoice|inv|tel|phone|email|vat|tin|tsh|tzs|usd|date|amount|total|jumla|page|attn|attention|\d)/i;
const PHONE_OR_BOX = /^[\d+() -]{7,}$|^p\.?\s*o\.?\s*box/i;

function isName(text: string): boolean {
  return text.length >= 3 && !NO_NAME.test(text);
}

/** Reads the name after a label such as "Bill to", or from the next three lines. */
export function extractCustomerName(lines: readonly string[]): string | undefined {
  for (const [index, line] of lines.entries()) {
    const person = FOR_PERSON.exec(line)?.[1];
    const above = lines[index - 1] ?? '';
    if (person && isName(person)) return cleanName(isName(above) && !PHONE_OR_BOX.test(above) ? above : person);
    for (const label of CUSTOMER_LABELS) {
      const rest = line.length >= 3 ? label.exec(line)?.[1] : undefined;
      if (rest === undefined) continue;
      const below = lines.slice(index + 1, index + 4).find((next) => isName(next) && !PHONE_OR_BOX.test(next));
      const name = isName(rest.trim()) ? rest : below;
      if (name) return cleanName(name);
    }
  }
  return undefined;
}

function cleanName(name: string): string {
  return (
    name
      .replace(/\s+/g, ' ')
      // Removes another field on the same line.
      .replace(/(?: (?:invoice|inv|due|our|your))?,? (?:no|number|date|issued|dated|ref|terms|tin)\.? ?(?::|\d).*/i, '')
      .replace(/\s*\.{3,}.*|[\s,;]+(?:tin|vrn|tel|phone|simu)\b.*/i, '')
      .replace(/[|,;\s]+$/, '')
      .trim()
      .slice(0, LONGEST_NAME)
  );
}

export function parseInvoiceHintsFromText(text: string | null | undefined): InvoiceHints {
  const read = (text ?? '').replaceAll('\r\n', '\n').trim();
  if (!read) return {};
  const lines = read.split('\n').flatMap((line) => line.trim() || []);
  const invoice_number = extractInvoiceNumber(read);
  const known = filled({
    // Payment slips have more date formats, such as "18 Oktoba 2026".
    invoice_date: extractDate(read) ?? extractPaymentDate(normalizeSlipText(read)).date,
    invoice_number,
    customer_name_hint: extractCustomerName(lines),
  });
  // "30,000" on a delivery note means kilograms.
  const isOfGoods = detectDocumentType(read) === 'goods';
  const money = isOfGoods ? {} : extractInvoiceAmounts(invoice_number ? read.replaceAll(invoice_number, ' ; ') : read);
  return { ...known, ...filled(money) };
}

/** Removes what wasn't found. */
function filled(hints: InvoiceHints): InvoiceHints {
  return Object.fromEntries(Object.entries(hints).filter(([, value]) => value !== undefined));
}

function isAboveZero(value: number | undefined): value is number {
  return value !== undefined && value > 0;
}

export function invoiceHintsHasAny(hints: InvoiceHints): boolean {
  const { invoice_date, invoice_number, customer_name_hint, invoice_type, other_currency } = hints;
  const texts = [invoice_date, invoice_number, customer_name_hint, invoice_type, other_currency];
  const isNamed = texts.some((text) => text?.trim());
  return isNamed || [hints.amount, hints.amount_tzs_hint, hints.quantity, hints.rate].some(isAboveZero);
}

/** The lines that the user checks. */
export function formatInvoiceHintsForDisplay(hints: InvoiceHints): readonly string[] {
  const { amount, amount_tzs_hint: shillings, invoice_type: type, quantity, rate, withVat } = hints;
  const line = (label: string, value: string | undefined) => (value?.trim() ? `${label}: ${value.trim()}` : '');
  const number = (label: string, value: number | undefined) =>
    isAboveZero(value) ? `${label}: ${formatDeviceNumber(value, 0, 2)}` : '';
  return [
    line('Tarehe', hints.invoice_date),
    line('Nambari ya invoice', hints.invoice_number),
    line('Mteja kwenye invoice', hints.customer_name_hint),
    number(type === 'usd' ? 'Kiasi USD' : 'Kiasi', amount) +
      (isAboveZero(withVat) ? ` (bila VAT; na VAT ${formatDeviceNumber(withVat)})` : ''),
    number('Kiasi TZS', shillings),
    line('Sarafu', hints.other_currency ?? (type && (type === 'usd' ? 'USD' : 'TZS'))),
    isAboveZero(quantity) ? `Idadi: ${Math.round(quantity)}` : '',
    isAboveZero(rate) ? `Kiwango: ${rate}` : '',
  ].filter(Boolean);
}

/** Fills in what we have read. Other fields keep what the user has typed. */
export function mergeInvoiceFormWithHints(form: ManualInvoiceDraft, hints: InvoiceHints): ManualInvoiceDraft {
  const whole = (value: number | undefined) => (isAboveZero(value) ? String(Math.round(value)) : undefined);
  const invoice_type = hints.invoice_type ?? form.invoice_type;
  return {
    ...form,
    invoice_type,
    amount:
      (invoice_type === 'usd' && isAboveZero(hints.amount) ? String(hints.amount) : whole(hints.amount)) ?? form.amount,
    amount_tzs: invoice_type === 'tzs' ? '' : (whole(hints.amount_tzs_hint) ?? form.amount_tzs),
    invoice_number: hints.invoice_number?.trim() || form.invoice_number,
    invoice_date: hints.invoice_date?.trim() || form.invoice_date,
    quantity: whole(hints.quantity) ?? form.quantity,
    rate: isAboveZero(hints.rate) ? String(hints.rate) : form.rate,
  };
}
