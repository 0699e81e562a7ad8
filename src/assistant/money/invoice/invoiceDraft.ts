import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { formatMoneyWhole, formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { isValidDate } from '@/core/time/calendarDays';
import type { InvoiceCurrency } from '@/records/invoices/invoiceBalance';
import { INVOICE_EXPORT_VAT_RATE } from '@/records/invoices/invoiceMoney';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { readMentionedAmounts } from '../../reading/mentionedAmounts';
import { readReferenceWithoutLabel, removeInvoiceReference } from '../../reading/readInvoiceReference';
import { readNote } from '../../reading/readNote';
import { readReplyAmount } from '../../reading/readReplyAmount';
import { readReplyDate } from '../../reading/readReplyDate';
import type { AssistantSession } from '../../turn/session';
import { isInvoiceCreateStart, readTypedInvoiceFacts } from './typedInvoiceFacts';

export type SuggestedRoute = { readonly id: string; readonly label: string };

/** A new invoice for one leg of a trip. */
export type InvoiceCreateDraft = {
  readonly routeId?: string;
  readonly routeLabel?: string;
  /** Customer or other words to find the leg. It has to fit all given facts. */
  readonly routeQuery?: string;
  readonly truckPlate?: string;
  readonly routeNumber?: string;
  readonly offeredRoutes?: readonly SuggestedRoute[];
  readonly routeCustomerLabel?: string;
  /** Start and destination, so that "safari ya Kigali" (the Kigali trip) adds nothing new. */
  readonly routeTowns?: string;
  /** The company that the leg's truck is registered under. */
  readonly routePersonLabel?: string;
  /** The company that issues the invoice, by its registration name. */
  readonly invoicePersonId?: string;
  readonly invoicePersonLabel?: string;
  readonly invoiceNumber?: string;
  /** The number as typed, if zeros were added in front. */
  readonly invoiceNumberOriginal?: string;
  /** In the invoice's currency. Amounts in shillings are without VAT. */
  readonly amount?: number;
  /** Value of an invoice in dollars, in shillings. */
  readonly amountTzs?: number;
  /** Last known exchange rate, used if neither the picture nor the user gives an amount in shillings. */
  readonly rateTzs?: number;
  readonly invoiceDate: string;
  readonly invoiceType: InvoiceCurrency;
  readonly fromScan?: boolean;
  readonly scannedCustomerLabel?: string;
  /** Total with VAT, as read from the picture. */
  readonly withVat?: number;
  /** Text of the picture. It may tell the issuer and the leg. */
  readonly scannedText?: string;
  /** What the user wrote when uploading the picture. */
  readonly saidBeside?: string;
};

export function readInvoiceDraft(stored: JsonRecord): InvoiceCreateDraft {
  const text = (field: keyof InvoiceCreateDraft) => fieldText(stored[field]) || undefined;
  return {
    routeId: text('routeId'),
    routeLabel: text('routeLabel'),
    routeQuery: text('routeQuery'),
    truckPlate: text('truckPlate'),
    routeNumber: text('routeNumber'),
    offeredRoutes: readRecords(stored.offeredRoutes).map(({ id, label }) => ({
      id: fieldText(id),
      label: fieldText(label),
    })),
    routeCustomerLabel: text('routeCustomerLabel'),
    routeTowns: text('routeTowns'),
    routePersonLabel: text('routePersonLabel'),
    invoicePersonId: text('invoicePersonId'),
    invoicePersonLabel: text('invoicePersonLabel'),
    invoiceNumber: text('invoiceNumber'),
    invoiceNumberOriginal: text('invoiceNumberOriginal'),
    amount: Number(stored.amount) || undefined,
    amountTzs: stored.amountTzs === 0 ? 0 : Number(stored.amountTzs) || undefined,
    rateTzs: Number(stored.rateTzs) || undefined,
    invoiceDate: text('invoiceDate') ?? businessDay(),
    invoiceType: stored.invoiceType === 'usd' ? 'usd' : 'tzs',
    fromScan: stored.fromScan === true,
    scannedCustomerLabel: text('scannedCustomerLabel'),
    withVat: Number(stored.withVat) || undefined,
    scannedText: text('scannedText'),
    saidBeside: text('saidBeside'),
  };
}

export function emptyInvoiceDraft(): InvoiceCreateDraft {
  return { invoiceDate: businessDay(), invoiceType: 'tzs' };
}

/** If a fuel form is waiting for the invoice of a trip, a new invoice without a route is for this trip. */
export function withWaitingTripRoute(draft: InvoiceCreateDraft, { customerInvoiceExpenseDraft }: AssistantSession) {
  const { routeId, routeQuery, truckPlate, routeNumber } = draft;
  const waiting = fieldText(customerInvoiceExpenseDraft?.unbilledRouteId);
  return waiting && !(routeId ?? routeQuery ?? truckPlate ?? routeNumber) ? { ...draft, routeId: waiting } : draft;
}

const DOLLARS = /\b(?:usd|dola|dollars?)\b|\$/i;
const SHILLINGS = /\b(?:tzs|tsh|shilingi)\b/i;
/** Lower than any real exchange rate for a dollar. */
const LEAST_RATE = 1000;
type Amounts = Pick<InvoiceCreateDraft, 'amount' | 'amountTzs' | 'invoiceType'>;

/** If the text has both currencies, the invoice is in dollars, and the shillings are their value. */
function amountsIn(words: string, draft: InvoiceCreateDraft): Amounts {
  const { amount, amountTzs, invoiceType } = draft;
  const [inDollars, inShillings] = [DOLLARS.test(words), SHILLINGS.test(words)];
  if (inDollars && inShillings) {
    const each = readMentionedAmounts(words);
    const [usd, tzs] = ['USD', 'TZS'].map((named) => each.find(({ currency }) => currency === named)?.value);
    if (usd && tzs) return { amount: usd, amountTzs: tzs, invoiceType: 'usd' };
  }
  const typed = readReplyAmount(words);
  const isBeside = invoiceType === 'usd' && amount !== undefined && !inDollars;
  // After "USD 4,900", a large amount such as "12,740,000" is the value in shillings.
  const isWorth = typed !== null && !amountTzs && typed >= (amount ?? 0) * LEAST_RATE;
  if (typed !== null && isBeside && (inShillings || isWorth || draftMissingField(draft) === 'amountTzs')) {
    return { amount, amountTzs: typed, invoiceType };
  }
  const type = inDollars ? 'usd' : inShillings ? 'tzs' : invoiceType;
  return { amount: typed ?? amount, amountTzs: type === 'usd' ? amountTzs : undefined, invoiceType: type };
}

/** The first thing that is still missing. A reply without a label answers it. */
function openField(draft: InvoiceCreateDraft): string | null {
  if (!draft.routeId) return 'route';
  return draft.invoicePersonId ? draftMissingField(draft) : 'invoicePerson';
}

const LOOKED_UP_ANEW = { routeId: undefined, routeLabel: undefined, offeredRoutes: undefined };

/** Adds what a reply says to the draft. */
export function mergeInvoiceDraftFromText(draft: InvoiceCreateDraft, text: string, words = text): InvoiceCreateDraft {
  const reply = normalizeAssistantText(words);
  const chosen = draft.offeredRoutes?.find(({ label }) => normalizeAssistantText(label) === reply);
  if (chosen) return { ...draft, ...LOOKED_UP_ANEW, routeId: chosen.id };

  const { rest } = readNote(words);
  const said = readTypedInvoiceFacts(rest);
  const isNamed = Object.entries(said).some(([field, value]) => field !== 'bare' && value !== '');
  const asked = isNamed || isInvoiceCreateStart(rest) ? null : openField(draft);
  const isAmount = asked === 'route' && /^\d{7,}$/.test(rest);
  const bareNumber =
    (asked === 'invoiceNumber' || asked === 'route') && !isAmount ? readReferenceWithoutLabel(rest) : null;
  const number = said.number || (asked === 'invoiceNumber' && bareNumber);
  const routeNumber = said.routeNumber || (asked === 'route' && bareNumber);
  const routeQuery = said.customer || (asked === 'route' && !bareNumber && said.bare);
  const person = said.person || (asked === 'invoicePerson' && said.bare);
  const isOtherLeg = said.plate || routeNumber || (routeQuery && !draft.routeId);
  return {
    ...draft,
    ...(isOtherLeg && LOOKED_UP_ANEW),
    // A route number identifies a leg, so the earlier customer and truck no longer count.
    ...(routeNumber && { routeQuery: undefined, truckPlate: undefined }),
    ...(isOtherLeg && { routeNumber: routeNumber || undefined }),
    ...(routeQuery && { routeQuery }),
    ...(said.plate && { truckPlate: said.plate }),
    ...(said.routeId && { ...LOOKED_UP_ANEW, routeId: said.routeId }),
    ...(person && { invoicePersonLabel: person, invoicePersonId: undefined }),
    ...(number && { invoiceNumber: number, invoiceNumberOriginal: undefined }),
    ...(bareNumber ? {} : amountsIn(removeInvoiceReference(rest, said.number), draft)),
    invoiceDate: readReplyDate(rest) ?? draft.invoiceDate,
  };
}

export function startInvoiceCreateDraft(text: string, words = text): InvoiceCreateDraft {
  return mergeInvoiceDraftFromText(emptyInvoiceDraft(), text, words);
}

export function draftMissingField(draft: InvoiceCreateDraft) {
  const { routeId, routeQuery, truckPlate, routeNumber, amount = 0, amountTzs = 0 } = draft;
  if (!routeId && !routeQuery && !truckPlate && !routeNumber) return 'route';
  if (!draft.invoicePersonId && !draft.invoicePersonLabel) return 'invoicePerson';
  if (!draft.invoiceNumber?.trim()) return 'invoiceNumber';
  if (amount <= 0) return 'amount';
  if (draft.invoiceType === 'usd' && draft.fromScan && amountTzs <= 0) return 'amountTzs';
  return isValidDate(draft.invoiceDate) ? null : 'date';
}

export function withShillingAmount(draft: InvoiceCreateDraft): InvoiceCreateDraft {
  const { invoiceType, amount = 0, amountTzs, rateTzs = 0 } = draft;
  const worth = invoiceType === 'usd' && !amountTzs && Math.round(amount * rateTzs);
  return worth ? { ...draft, amountTzs: worth } : draft;
}

const QUESTIONS: Readonly<Record<string, string>> = {
  route: 'Route gani? Andika mteja + lori, au route number.',
  invoicePerson: 'Invoice person ni nani? (jina kutoka orodha ya registration names).',
  invoiceNumber: 'Namba ya invoice? (mfano INV-2024-001).',
  amount: 'Kiasi cha invoice? (mfano 5000000 au 5 milioni).',
  amountTzs: 'Kiasi cha TZS kwenye invoice ya USD? (mfano 12000000 — bila VAT kwa TZS pekee).',
};

const OF_PICTURE: Readonly<Record<string, string>> = {
  invoicePerson: 'Andika invoice person kutoka orodha — mfano "invoice person QIM" au "badilisha customer VELMORA".',
  amount: 'Kiasi cha USD kwenye invoice? (mfano 5000)',
};

export function promptForMissing(field: string, { fromScan, invoiceType }: Partial<InvoiceCreateDraft> = {}): string {
  const isOfPicture = fromScan && (field !== 'amount' || invoiceType === 'usd');
  return (isOfPicture && OF_PICTURE[field]) || QUESTIONS[field] || 'Endelea na maelezo ya invoice.';
}

/** Routes without an invoice appear below this text as buttons. */
export function formatInvoiceCreateIntro(): string {
  return [
    'Sawa — nitakusaidia kuunda invoice.',
    'Taja route (mteja/lori au route number), kisha invoice person, namba, na kiasi.',
    'Unaweza pia sema yote kwa pamoja: "unda invoice mteja ABC lori T514 namba INV-1 kiasi 3 milioni".',
  ].join('\n');
}

function amountText({ amount, amountTzs = 0, invoiceType, withVat = 0 }: InvoiceCreateDraft): string {
  if (amount === undefined) return '—';
  const isOfPicture = Math.abs(amount * (1 + INVOICE_EXPORT_VAT_RATE) - withVat) <= 1;
  const whole = isOfPicture ? `; na VAT ${formatMoneyWhole(withVat)}` : '';
  if (invoiceType === 'tzs') return `${formatMoneyWhole(amount)} (bila VAT${whole})`;
  // The server stores whole dollars only.
  const rounded = Number.isInteger(amount)
    ? ''
    : ` (bila senti; kwenye invoice ni ${formatMoneyWithCents(amount, 'USD')})`;
  return formatMoneyWhole(amount, 'USD') + rounded + (amountTzs > 0 ? ` · ${formatMoneyWhole(amountTzs)}` : '');
}

export function formatInvoiceDraftSummary(draft: InvoiceCreateDraft): string {
  const { invoiceNumber: number, invoiceNumberOriginal: original, invoiceType } = draft;
  const renumbered = original && original !== number;
  // For typed invoices, the route already contains this.
  const line = (label: string, value: string | undefined) => (draft.fromScan && value ? [`• ${label}: ${value}`] : []);
  return [
    'Muhtasari wa invoice:',
    `• Route: ${draft.routeLabel || draft.routeId || draft.routeQuery || '—'}`,
    ...line('Lori', draft.truckPlate),
    ...line('Mteja kwenye invoice (OCR)', draft.scannedCustomerLabel),
    ...line('Mteja wa route', draft.routeCustomerLabel),
    `• Invoice person: ${draft.invoicePersonLabel || '—'}`,
    `• Namba: ${number || '—'}${renumbered ? ` (ilisoma ${original}; 0 imeongezwa mbele kwa registration tofauti)` : ''}`,
    `• Kiasi: ${amountText(draft)} (${invoiceType})`,
    `• Tarehe: ${draft.invoiceDate}`,
  ].join('\n');
}
