/*
 * Turns the text read from an invoice picture into a draft, and into the Swahili messages shown
 * about it. A new draft comes straight from the parsed hints, while an existing one is merged so
 * that typed facts win. Separate checks tell whether the paper is something other than an invoice
 * to a customer, and which trucks it bills one by one. Only the document check loads lists, namely
 * the company and supplier names.
 */
import { formatDeviceNumber, formatWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { type PrintedDocumentType, readTitleDocumentType } from '@/records/documents/detectDocumentType';
import { findOnlyTruckPlate, TANZANIAN_PLATE } from '@/records/documents/fleetPlates';
import { readPrintedFigures } from '@/records/documents/printedFigures';
import { type InvoiceHints, parseInvoiceHintsFromText } from '@/records/invoices/new-invoices/invoiceHints';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { extractTruckPlateFromText, formatSystemTruckPlate } from '@/records/trucks/plates';
import { registrationNameLabel } from '@/records/trucks/registrationNames';

import { createPhraseRegex, escapeRegExp } from '../../language/phrases';
import { loadRegistrationNames } from '../../lists/moneyLists';
import { loadSuppliersForAssistant } from '../../lists/supplierLists';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { missingPermissionMessage } from '../missingPermissionMessage';
import type { InvoiceCreateDraft } from './invoiceDraft';
import { readExternalIssuer } from './letterhead';

export const INVOICE_TEXTS = {
  signIn: 'Tafadhali ingia tena ili kuunda invoice.',
  refusal: 'Akaunti yako haina ruhusa ya invoices. Fungua Menu → Invoices ikiwa una access.',
  cancelled: 'Uundaji wa invoice umeghairiwa. Unaweza kuanza tena wakati wowote.',
  failed: 'Imeshindikana kuunda invoice.',
} as const;

const SCANS = createPhraseRegex(
  'pakia invoice, scan invoice, skana invoice, scan ankara, pakia ankara, upload invoice, weka invoice kwa picha, ' +
    'invoice scan, skana ankara',
);

export function isInvoiceScanStart(text: string): boolean {
  return SCANS.test(text);
}

/**
 * Limits only the text kept in the draft. The truck and the default hints are read from the full
 * text.
 */
const LONGEST_TEXT = 2000;

/** The truck on a photographed invoice. The trailer next to it is ignored. */
function truckOnInvoice(ocrText: string): string {
  return formatSystemTruckPlate(findOnlyTruckPlate(ocrText) ?? extractTruckPlateFromText(ocrText));
}

/**
 * A caller that has already parsed the hints can pass them. Without a stated type, a separate
 * shilling amount means that the main amount is in dollars; otherwise the type is "tzs".
 */
export function startInvoiceDraftFromScan(
  ocrText: string,
  hints: InvoiceHints = parseInvoiceHintsFromText(ocrText),
): InvoiceCreateDraft {
  return {
    fromScan: true,
    truckPlate: truckOnInvoice(ocrText) || undefined,
    scannedCustomerLabel: hints.customer_name_hint,
    scannedText: ocrText.trim().slice(0, LONGEST_TEXT) || undefined,
    invoiceNumber: hints.invoice_number,
    amount: hints.amount,
    amountTzs: hints.amount_tzs_hint,
    withVat: hints.withVat,
    invoiceDate: hints.invoice_date ?? businessDay(),
    invoiceType: hints.invoice_type ?? (hints.amount_tzs_hint ? 'usd' : 'tzs'),
  };
}

/** Adds the facts of a picture to the draft. What the user has typed stays, and an amount keeps its currency. */
export function withScannedInvoice(draft: InvoiceCreateDraft, ocrText: string): InvoiceCreateDraft {
  const scanned = startInvoiceDraftFromScan(ocrText);
  // Undefined and false values are dropped, or they would overwrite what the picture says when
  // spread after it. A draft with withVat false therefore takes the scanned value.
  const typed = Object.fromEntries(Object.entries(draft).filter(([, value]) => value !== undefined && value !== false));
  // These three come from one side together. A typed 500,000 in "tzs" stays so beside a scanned
  // USD 3,700, instead of becoming 500,000 dollars.
  const { amount, amountTzs, invoiceType } = draft.amount === undefined ? scanned : draft;
  // Today is also the date that a draft gets when no day was given, so it gives way to the scanned
  // one. Any other date stays.
  const invoiceDate = draft.invoiceDate === businessDay() ? scanned.invoiceDate : draft.invoiceDate;
  return { ...scanned, ...typed, amount, amountTzs, invoiceType, invoiceDate, fromScan: true };
}

const OTHER_PAPERS: Readonly<Partial<Record<PrintedDocumentType, string>>> = {
  goods: 'hati ya mizigo',
  offer: 'proforma, quotation, order, statement au credit note',
  cover: 'hati ya bima',
};

/**
 * Tells what a document is if it isn't an invoice to a customer, such as another company's bill to us. Null for an
 * invoice.
 */
export async function describeNonInvoiceDocument(
  ocrText: string,
  { customer_name_hint: customer = '' }: InvoiceHints,
  token: string,
): Promise<string | null> {
  // A paper without a recognised title counts as "bill", which has no entry above, so the name
  // checks below decide.
  const other = OTHER_PAPERS[readTitleDocumentType(ocrText) ?? 'bill'];
  if (other) return other;
  // A list that fails to load becomes empty, and the checks go on with the other. Without company
  // names, the letterhead check finds no issuer.
  const [companies, suppliers] = await Promise.all([
    loadRegistrationNames(token).catch(() => []),
    loadSuppliersForAssistant(token).catch(() => []),
  ]);
  // Empty labels must go: as a whole-word pattern, an empty name would match in almost any text.
  const names = companies.map(registrationNameLabel).filter(Boolean);
  const supplier = firstNamed(ocrText, names, suppliers.map(supplierDisplayName));
  if (supplier) return `bili ya ${supplier}`;
  // One of our own names in the customer's place means that the bill is owed by us.
  const own = names.find((name) => namesWhole(customer, name));
  if (own) return `bili ambayo ${own} inadaiwa`;
  const issuer = readExternalIssuer(ocrText, customer, names);
  return issuer ? `bili ya ${issuer}` : null;
}

/** The supplier at the top of the document, unless one of our own companies stands above. */
function firstNamed(text: string, own: readonly string[], suppliers: readonly string[]): string | undefined {
  const placeOf = (name: string) => text.search(new RegExp(`\\b${escapeRegExp(name)}\\b`, 'i'));
  const isOwn = (name: string) => own.some((each) => each.toLowerCase() === name.toLowerCase());
  // Own names come first, and the sort keeps that order for names at the same place. If our name
  // stands at 0 and a supplier's at 40, no supplier is returned. Supplier names of one word are
  // not looked for.
  const headed = [...own, ...suppliers.filter((name) => name.includes(' '))]
    .map((name) => ({ name, place: placeOf(name) }))
    .filter(({ place }) => place >= 0)
    .sort((one, other) => one.place - other.place);
  const [first] = headed;
  return first && !isOwn(first.name) ? first.name : undefined;
}

/**
 * Whole words only: "ABC" is found in "ABC Ltd", but not in "ABCD Ltd".
 */
function namesWhole(text: string, name: string): boolean {
  return new RegExp(`\\b${escapeRegExp(name)}\\b`, 'i').test(text);
}

export function formatInvoiceScanIntro(hints: InvoiceHints, ocrText: string): string {
  const { invoice_type: type, amount = 0, amount_tzs_hint: shillings = 0 } = hints;
  // Gives a list of one line or none, so that spreading it leaves no empty bullet for a missing
  // fact.
  const line = (label: string, value: string | null | undefined) => (value ? [`• ${label}: ${value}`] : []);
  const isInDollars = type === 'usd';
  const doubt = hints.isAmountGuessed ? ' (sina uhakika)' : '';
  // Both currencies are shown only for a dollar invoice with two positive amounts. An amount of 0
  // counts as unread, and openAmount says why, if it can.
  const money =
    isInDollars && amount > 0 && shillings > 0
      ? [`• USD ${formatWithCents(amount)} · TZS ${formatDeviceNumber(shillings)}`]
      : line(
          'Kiasi',
          amount > 0 ? `${formatWithCents(amount)} ${isInDollars ? 'USD' : 'TZS'}${doubt}` : openAmount(hints),
        );
  return [
    'Nimesoma invoice kutoka picha. Thibitisha au kamilisha:',
    ...line('Lori', truckOnInvoice(ocrText)),
    ...line('Mteja kwenye invoice', hints.customer_name_hint),
    ...line('Tarehe', hints.invoice_date),
    ...line('Namba', hints.invoice_number),
    ...money,
    '',
    'Nitatafuta route kwa lori + tarehe. Invoice person (registration name) inaweza kutofautiana na jina la mteja kwenye invoice — utaweza kubadilisha.',
  ].join('\n');
}

/**
 * An empty answer drops the amount line altogether. A foreign currency is told before any doubt
 * between several amounts.
 */
function openAmount({ other_currency: currency, amountNeedsReview }: InvoiceHints): string {
  if (currency) return `ni cha ${currency}. Andika kiasi kwa TZS au USD.`;
  return amountNeedsReview ? 'sina uhakika, kuna zaidi ya kimoja. Andika kilicho sahihi.' : '';
}

/** Shown above the summary, which lists what was read. */
export function scannedInvoiceMessage({ isAmountGuessed }: InvoiceHints): string {
  return `Nimesoma invoice kutoka picha.${isAmountGuessed ? ' ⚠️ Sina uhakika na kiasi. Tafadhali kiangalie tena.' : ''}`;
}

/** Trucks with separate amounts, on an invoice for several trips: "T 744 DBK 3,900, T 221 DVF 2,400". */
export function readBilledTrucks(ocrText: string): readonly string[] {
  // A line counts if it has one plate, no word for a trailer, and a figure. "T 744 DBK 3,900"
  // gives a truck, while a line with two plates gives none.
  const billed = ocrText.split('\n').flatMap((line) => {
    const [plate, another] = line.match(TANZANIAN_PLATE) ?? [];
    const isTrailer = another !== undefined || /\b(?:trailer|trela)\b/i.test(line);
    return plate && !isTrailer && readPrintedFigures(line).length > 0 ? formatSystemTruckPlate(plate) : [];
  });
  // A truck billed on two lines is listed once.
  return [...new Set(billed)];
}

const PICTURE_PLEASE =
  'Pakia picha ya invoice (kitufe cha receipt 📄) — nitasoma lori, tarehe, namba, na kiasi. Nikikuta invoice tayari imepost kwenye lori hiyo, nitakujulisha.';

/** Asks for the picture. The upload itself is handled elsewhere. */
export async function askForInvoicePicture(turn: Turn): Promise<AssistantTurnResult | null> {
  // Null means that the text didn't ask for a scan. Permission is checked only after that, so
  // other messages never get the refusal.
  if (!isInvoiceScanStart(turn.normalizedText)) return null;
  const refusal = missingPermissionMessage(turn, ['invoices'], INVOICE_TEXTS);
  return { message: refusal ?? PICTURE_PLEASE, session: turn.session };
}
