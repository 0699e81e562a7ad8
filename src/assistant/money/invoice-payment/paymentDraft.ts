/*
 * Holds what is known about one customer's payment during a chat, and changes it reply by reply.
 * `startInvoicePaymentDraft` or `readPaymentDraft` supplies a draft, replies and slips give
 * changed copies of it, and the remaining functions name the next missing field or write the
 * Swahili texts. Nothing is looked up here: names stay labels until `resolveInvoicePaymentDraft`
 * adds the ids. When a reply names another invoice or source, the id found for the old one has to
 * go, or the payment would be booked on the wrong record.
 */
import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import type { SlipHints } from '@/records/documents/slipHints';
import { formatInvoiceDualBalancePair, type InvoiceCurrency } from '@/records/invoices/invoiceBalance';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { findFullBalanceRange, isFullBalanceReply } from '../../reading/fullBalance';
import {
  findAllInvoiceReferences,
  readReferenceWithoutLabel,
  removeInvoiceReference,
} from '../../reading/readInvoiceReference';
import { readNote } from '../../reading/readNote';
import { readAmountCurrency, readReplyAmount } from '../../reading/readReplyAmount';
import { isValidDate, readReplyDate } from '../../reading/readReplyDate';
import { readSlipAccountName } from '../accounts';
import { isInvoicePaymentStart, type PaymentSource, parsePaymentSource, readSourceWithoutLabel } from './paymentWords';

/** An invoice that the user can choose, because the typed number fits several. */
export type SuggestedInvoice = {
  readonly id: string;
  readonly number: string;
  readonly label: string;
};

/** A customer's payment of one invoice. Invoice and source have an id as soon as they are found. */
export type InvoicePaymentDraft = {
  readonly invoiceId?: string;
  /** The number as typed. */
  readonly invoiceQuery?: string;
  /** The number as on the invoice. */
  readonly invoiceNumber?: string;
  readonly invoiceLabel?: string;
  /**
   * Set while the typed number is ambiguous or unknown, so that the next reply can choose by
   * number or label. Cleared once an invoice is found.
   */
  readonly offered?: readonly SuggestedInvoice[];
  /**
   * The amount as typed, or as read from a slip. `amount` and `amountUsd` follow from it. Without it, they are the full
   * balance.
   */
  readonly typedAmount?: number;
  /**
   * Undefined while no currency is known. `fillAmounts` then compares the amount with the dollar
   * balance to decide.
   */
  readonly typedCurrency?: InvoiceCurrency;
  /** Whole shillings and dollars, as they are recorded. */
  readonly amount?: number;
  readonly amountUsd?: number;
  /** Equals `amount` if the bank received this amount plus VAT. */
  readonly netOfVat?: number;
  /** Undefined while the name in `supplierLabel` may be a supplier or a bank. */
  readonly paymentType?: 'bank' | 'supplier';
  readonly accountId?: string;
  readonly accountLabel?: string;
  readonly supplierId?: string;
  readonly supplierLabel?: string;
  readonly paymentDate: string;
  /** Other invoices in the last reply, which the draft couldn't use. */
  readonly untaken?: string;
  /** The user's own note. `description` may contain more. */
  readonly note?: string;
  readonly description?: string;
  /** The payment belongs to a batch, and the next invoice follows. */
  readonly series?: 'first' | 'next';
};

/**
 * Rebuilds a draft from stored JSON field by field. An unknown payment type, currency or series
 * becomes undefined, and a missing date becomes the current business day. `untaken` isn't read
 * back, as it belongs to a single reply.
 */
export function readPaymentDraft(stored: JsonRecord): InvoicePaymentDraft {
  const text = (field: keyof InvoicePaymentDraft) => fieldText(stored[field]) || undefined;
  // Zero and anything that isn't a number become undefined, so a stored `typedAmount` of 0 counts
  // as no typed amount.
  const number = (field: keyof InvoicePaymentDraft) => Number(stored[field]) || undefined;
  const { paymentType, typedCurrency, series } = stored;
  return {
    invoiceId: text('invoiceId'),
    invoiceQuery: text('invoiceQuery'),
    invoiceNumber: text('invoiceNumber'),
    netOfVat: number('netOfVat'),
    invoiceLabel: text('invoiceLabel'),
    offered: readRecords(stored.offered).map(({ id, number: asWritten, label }) => ({
      id: fieldText(id),
      number: fieldText(asWritten),
      label: fieldText(label),
    })),
    typedAmount: number('typedAmount'),
    typedCurrency: typedCurrency === 'usd' || typedCurrency === 'tzs' ? typedCurrency : undefined,
    amount: number('amount'),
    amountUsd: number('amountUsd'),
    paymentType: paymentType === 'bank' || paymentType === 'supplier' ? paymentType : undefined,
    accountId: text('accountId'),
    accountLabel: text('accountLabel'),
    supplierId: text('supplierId'),
    supplierLabel: text('supplierLabel'),
    paymentDate: text('paymentDate') ?? businessDay(),
    note: text('note'),
    description: text('description'),
    series: series === 'first' || series === 'next' ? series : undefined,
  };
}

/** Without these, the full balance is paid. */
const UNTYPED = { typedAmount: undefined, typedCurrency: undefined, amount: undefined, amountUsd: undefined };

/**
 * Ends the text in `untaken`, as in "INV-2, INV-3: kila malipo ni ya invoice moja…".
 */
const ONE_INVOICE = 'kila malipo ni ya invoice moja. Kwa zote za mteja andika "Lipa invoice zote za …"';

/**
 * Points the draft at another invoice. An offered one brings its id along, so it's found again
 * even if other invoices have a similar number. Otherwise the old id is dropped and the number is
 * looked up. The old number and label go too, because the summary would still show them.
 */
function withInvoice(draft: InvoicePaymentDraft, reference: string): InvoicePaymentDraft {
  const isAsked = ({ number, label }: SuggestedInvoice) =>
    [number, label].some((text) => normalizeAssistantText(text) === normalizeAssistantText(reference));
  // If two offered invoices fit the reply, no id is set and the question stays open. With "0INV-5"
  // and "INV-5" on offer, the reply "INV-5" equals only the second.
  const [chosen, another] = draft.offered?.filter(isAsked) ?? [];
  return {
    ...draft,
    invoiceId: another ? undefined : chosen?.id,
    invoiceQuery: chosen?.number ?? reference,
    invoiceNumber: undefined,
    invoiceLabel: undefined,
  };
}

/**
 * Replaces the source and drops both ids, so that the new name is looked up. A name of unknown
 * kind goes into `supplierLabel` while `paymentType` is undefined. If only the kind is given, a
 * label already known for that kind is kept.
 */
function withSource(draft: InvoicePaymentDraft, { paymentType, label }: PaymentSource) {
  if (!paymentType && !label) return draft;
  const isBank = paymentType === 'bank';
  return {
    ...draft,
    paymentType,
    accountId: undefined,
    accountLabel: isBank ? (label ?? draft.accountLabel) : undefined,
    supplierId: undefined,
    supplierLabel: isBank ? undefined : (label ?? draft.supplierLabel),
  };
}

/** Adds what a reply says to the draft. Names, numbers and notes are read from `words`, the user's own text. */
export function mergeInvoicePaymentDraftFromText(
  draft: InvoicePaymentDraft,
  text: string,
  words = text,
): InvoicePaymentDraft {
  const reply = normalizeAssistantText(words);
  // Has to come before any parsing: a label such as "0INV-5 · KOPEL · salio TZS 300,000" contains
  // a balance that could be read as a typed amount.
  if (draft.offered?.some(({ label }) => normalizeAssistantText(label) === reply)) return withInvoice(draft, words);

  // Needs a known invoice, whose balance `fillAmounts` puts in once the typed amount is gone.
  if (draft.invoiceId && isFullBalanceReply(reply)) {
    return { ...draft, ...UNTYPED };
  }
  // The note is split off first, so that the 1 in "maelezo: awamu ya 1" isn't taken for an amount.
  // Everything below reads `rest`.
  const { note, rest } = readNote(words);
  // Text without a label counts as an invoice number only while no invoice is known and the reply
  // doesn't open a new payment. After that, a bare number is left for the amount.
  const bareReference = draft.invoiceId || isInvoicePaymentStart(rest) ? null : readReferenceWithoutLabel(rest);
  const [reference = bareReference, ...others] = findAllInvoiceReferences(rest);
  // The reference is cut out first, or the digits of "INV-123" could be read as money. A reply
  // that is a bare reference has no amount.
  const amount = bareReference ? null : readReplyAmount(removeInvoiceReference(rest, reference));
  const source = parsePaymentSource(rest);
  // A plain word such as "QIM" is tried as a source only while no source has been found and the
  // reply gave neither an invoice nor a source. Otherwise a stray word could replace the source.
  const isOpen = !draft.accountId && !draft.supplierId && !reference && !source.paymentType && !source.label;
  const bareSource = isOpen ? readSourceWithoutLabel(rest) : null;
  const named = withSource(
    reference ? withInvoice(draft, reference) : draft,
    bareSource ? { label: bareSource } : source,
  );
  const currency = readAmountCurrency(rest);
  const inDollars = currency === 'USD';
  const isWhole = draft.invoiceId !== undefined && amount === null && findFullBalanceRange(rest) !== null;
  // The amount is set in one currency and cleared in the other, so no old value stays beside it.
  // "3386 USD" gives `amountUsd` 3386 and no `amount`. Without a currency, the number waits in
  // `amount` until `fillAmounts` settles it.
  return {
    ...named,
    ...(isWhole && UNTYPED),
    ...(amount !== null && {
      typedAmount: amount,
      typedCurrency: currency && (inDollars ? 'usd' : 'tzs'),
      amount: inDollars ? undefined : amount,
      amountUsd: inDollars ? amount : undefined,
    }),
    ...(note && { note }),
    ...(others.length > 0 && { untaken: `${others.join(', ')}: ${ONE_INVOICE}` }),
    paymentDate: readReplyDate(rest) ?? draft.paymentDate,
  };
}

export function startInvoicePaymentDraft(text: string, words = text): InvoicePaymentDraft {
  return mergeInvoicePaymentDraftFromText({ paymentDate: businessDay() }, text, words);
}

/** Adds the facts on a customer's slip to the draft. Several slips are added up, and typed facts stay. */
export function applySlipHintsToInvoicePayment(draft: InvoicePaymentDraft, slip: SlipHints): InvoicePaymentDraft {
  const { amount, currency = 'TZS', date, narration } = slip;
  const typedCurrency = currency === 'USD' ? 'usd' : 'tzs';
  // Other currencies aren't added to the amount.
  const isCounted = ['USD', 'TZS'].includes(currency) && [undefined, typedCurrency].includes(draft.typedCurrency);
  // Slips of 300,000 and 200,000 shillings give 500,000. A dollar slip after them isn't counted,
  // because the draft is in shillings by then.
  const sum = isCounted && amount ? (draft.typedAmount ?? 0) + amount : undefined;
  // A slip's account is used only if neither a supplier nor another account has been named.
  const account = draft.supplierId || draft.supplierLabel ? undefined : readSlipAccountName(slip);
  return {
    ...draft,
    ...(sum && { typedAmount: sum, typedCurrency, [typedCurrency === 'usd' ? 'amountUsd' : 'amount']: sum }),
    ...(account && !draft.accountId && !draft.accountLabel && { paymentType: 'bank', accountLabel: account }),
    paymentDate: date ?? draft.paymentDate,
    note: draft.note ?? narration,
  };
}

/**
 * Gives the first gap in the order in which the user is asked. A label is enough for a source and
 * a typed number for an invoice, even if no record fits them, so the `errors` of
 * `resolveInvoicePaymentDraft` have to be checked as well.
 */
export function draftMissingField(draft: InvoicePaymentDraft): 'invoice' | 'amount' | 'source' | 'date' | null {
  const { amount = 0, amountUsd = 0, paymentType, accountId, accountLabel, supplierId, supplierLabel } = draft;
  if (!draft.invoiceId && !draft.invoiceQuery) return 'invoice';
  if (amount <= 0 && amountUsd <= 0) return 'amount';
  // A name of unknown kind is in `supplierLabel`, so an undefined `paymentType` is treated like a
  // supplier here.
  const source = paymentType === 'bank' ? accountId || accountLabel : supplierId || supplierLabel;
  if (!source) return 'source';
  return isValidDate(draft.paymentDate) ? null : 'date';
}

export function promptForMissing(field: string): string {
  if (field === 'invoice') return 'Invoice ipi? Andika namba ya invoice (mfano INV-2024-001).';
  if (field === 'amount') return 'Kiasi cha malipo? Mfano 500000 TZS, 3386 USD, au 2 milioni.';
  if (field === 'source') return 'Malipo kutoka wapi? Andika supplier (mfano SELCOM) au benk (mfano NMB TZS).';
  return 'Endelea na maelezo ya malipo.';
}

/**
 * The text about VAT tells the user that 1,180,000 received at the bank settles an invoice of
 * 1,000,000, as 1,000,000 × 1.18 = 1,180,000.
 */
export function formatInvoicePaymentIntro(): string {
  return [
    'Rekodi malipo ya invoice.',
    '',
    'Mfano: "Lipa invoice INV-123 kiasi 500000 kutoka SELCOM"',
    'Au: "Rekodi malipo invoice INV-123 2 milioni benk NMB TZS"',
    '',
    'TZS: invoice = bila VAT (net). Malipo kutoka benk mara nyingi = gross (×1.18) — nitaweka net kiotomatiki.',
    '',
    'Thibitisha kwa ndio (+ Face ID kwenye simu).',
  ].join('\n');
}

export function formatPaidAmount({
  amount = 0,
  amountUsd = 0,
}: Pick<InvoicePaymentDraft, 'amount' | 'amountUsd'>): string {
  return amount > 0 || amountUsd > 0 ? formatInvoiceDualBalancePair({ tzs: amount, usd: amountUsd }) : '—';
}

/**
 * Each line falls back from the label to the number or id, and then to a dash, so a draft can be
 * shown before everything is found.
 */
export function formatInvoicePaymentSummary(draft: InvoicePaymentDraft): string {
  const { invoiceLabel, invoiceNumber, invoiceQuery, paymentType, description } = draft;
  return [
    'Muhtasari wa malipo:',
    `• Invoice: ${invoiceLabel || invoiceNumber || invoiceQuery || '—'}`,
    `• Kiasi: ${formatPaidAmount(draft)}`,
    paymentType === 'bank'
      ? `• Benk: ${draft.accountLabel || draft.accountId || '—'}`
      : `• Supplier: ${draft.supplierLabel || draft.supplierId || '—'}`,
    `• Tarehe: ${draft.paymentDate}`,
    ...(description ? [`• Maelezo: ${description}`] : []),
  ].join('\n');
}
