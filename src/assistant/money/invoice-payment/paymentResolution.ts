/*
 * Looks up the records that a draft names and calculates what is paid.
 * `resolveInvoicePaymentDraft` runs three steps, each on the draft that the step before returned:
 * the invoice, the amounts, then the source. The order matters, because the amounts need the
 * invoice's balance, and the search for an account needs the currency that follows from them. A
 * step that fails returns an error and possible answers instead of throwing, so the user can
 * correct one thing and keep the rest.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import {
  type DualAmount,
  readInvoiceRowCurrency,
  readInvoiceRowFxTzsPerUsd,
  readInvoiceRowUnpaidNumbers,
} from '@/records/invoices/invoiceBalance';
import { readInvoiceNumber, readInvoiceParty } from '@/records/invoices/invoiceParties';
import {
  classifyInvoiceNumberMatch,
  explainZeroVariantMatch,
  findInvoicesByNumberQuery,
  findInvoicesByNumberQueryStrict,
} from '@/records/invoices/numbers/invoiceNumberMatch';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { supplierMatchHints } from '@/records/matching/suppliers';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';

import { accountClarificationMessage, accountNameSuggestions, findAccount } from '../accounts';
import { findSupplier, supplierClarificationMessage, supplierNameSuggestions } from '../suppliers';
import type { InvoicePaymentDraft, SuggestedInvoice } from './paymentDraft';
import { accountMatchLevel, supplierMatchLevel } from './paymentSource';
import { findInvoicesByTypedNumber } from './typedInvoiceNumbers';

type Rows = readonly JsonRecord[];

const ID = fieldList('id', 'invoice_id');
const MOST_OFFERED = 5;
/**
 * `scoreLoosely` gives 100, 90, 70 or 0, so this keeps every row that matched in some way.
 */
const GOOD_SCORE = 40;
/**
 * An exact number (100) isn't clearly ahead of an exact id (90), but both are ahead of a partial
 * number (70).
 */
const CLEAR_LEAD = 15;
const LONGEST_DESCRIPTION = 500;

export function invoiceIdForPayment(invoice: JsonRecord): string {
  return firstPresentText(invoice, ID);
}

/** Number, customer and balance, as in "INV-7 · KOPEL · salio TZS 500,000". */
export function invoiceRowLabel(invoice: JsonRecord): string {
  // A balance of zero is left out of the label. Only shillings are shown, also for invoices in
  // dollars.
  const unpaid = parseMoneyDigitsOnly(invoice.unpaid_amount);
  return joinFilled(
    [
      fieldText(invoice.invoice_number) || '—',
      readInvoiceParty(invoice),
      unpaid > 0 && `salio ${formatMoneyWhole(unpaid)}`,
    ],
    ' · ',
  );
}

export interface InvoicePick {
  readonly invoice: JsonRecord | null;
  /** The best match comes first. */
  readonly candidates: Rows;
  /** Explains why the number differs from the typed one. */
  readonly variantNote?: string;
}

/**
 * Finds invoices whose number or id resembles the typed one. Let the user check the result before money is recorded.
 */
export function pickInvoiceByQuery(invoices: Rows, query: string): InvoicePick {
  const asked = normalizeAssistantText(query);
  const matches = findInvoicesByNumberQuery(invoices, query);
  const [match] = matches;
  // A single match is taken even if its zeros differ; `variantNote` then explains the difference.
  if (match && matches.length === 1) {
    const variantNote = explainZeroVariantMatch(query, match.invoiceNumber) || undefined;
    return { invoice: match.row, candidates: [match.row], variantNote };
  }
  // Several matches are left to the user. The looser scoring below runs only if nothing matched.
  if (match) return { invoice: null, candidates: matches.slice(0, MOST_OFFERED).map(({ row }) => row) };
  const scored = invoices
    .map((row) => ({ row, score: scoreLoosely(row, asked) }))
    .filter(({ score }) => score >= GOOD_SCORE)
    .sort((a, b) => b.score - a.score);
  const [first, second] = scored;
  if (!first) return { invoice: null, candidates: [] };
  // One row alone, or one with a clear lead, is picked. Two partial matches score 70 each, so the
  // lead is 0 and both become candidates.
  return !second || first.score - second.score >= CLEAR_LEAD
    ? { invoice: first.row, candidates: [first.row] }
    : { invoice: null, candidates: scored.slice(0, MOST_OFFERED).map(({ row }) => row) };
}

function scoreLoosely(invoice: JsonRecord, asked: string): number {
  const number = normalizeAssistantText(fieldText(invoice.invoice_number));
  // Every text includes the empty string, so without this check an empty query would score 70 on
  // every numbered invoice.
  if (!asked) return 0;
  if (number === asked) return 100;
  // Works in both directions: "12" fits "112", and "112" fits "12". An invoice without a number is
  // excluded, as its empty text would be part of any query.
  if (number && (number.includes(asked) || asked.includes(number))) return 70;
  return invoiceIdForPayment(invoice).toLowerCase() === asked ? 90 : 0;
}

interface Named {
  readonly draft: InvoicePaymentDraft;
  readonly error?: string;
  /** Labels for the answer buttons. */
  readonly names?: readonly string[];
}

/**
 * Ties the draft to a found invoice and ends the choice between offered ones. The description is
 * built anew from `note`, so the remark about zeros isn't added again each time the draft is
 * resolved.
 */
function withInvoice(draft: InvoicePaymentDraft, invoice: JsonRecord): InvoicePaymentDraft {
  const { invoiceQuery: asked = '', note } = draft;
  const number = readInvoiceNumber(invoice);
  const isVariant = classifyInvoiceNumberMatch(asked, number) === 'zero_variant';
  return {
    ...draft,
    invoiceId: invoiceIdForPayment(invoice),
    invoiceNumber: number || asked,
    invoiceLabel: invoiceRowLabel(invoice),
    offered: undefined,
    description: joinFilled([note, isVariant && explainZeroVariantMatch(asked, number)], ' · '),
  };
}

/**
 * Stores the choices in the draft as well as returning their labels, because the next reply is
 * compared with `offered`. The same five at most are used for both.
 */
function offering(draft: InvoicePaymentDraft, candidates: Rows, error: string): Named {
  const offered: readonly SuggestedInvoice[] = candidates.slice(0, MOST_OFFERED).map((invoice) => ({
    id: invoiceIdForPayment(invoice),
    number: readInvoiceNumber(invoice),
    label: invoiceRowLabel(invoice),
  }));
  return { draft: { ...draft, offered }, error, names: offered.map(({ label }) => label) };
}

/** Accepts only the same number, apart from leading zeros. Similar ones are offered as a choice. */
function nameInvoice(draft: InvoicePaymentDraft, invoices: Rows): Named {
  const { invoiceId, invoiceQuery = '' } = draft;
  const known = invoices.find((invoice) => invoiceIdForPayment(invoice) === (invoiceId || invoiceQuery));
  if (known) return { draft: withInvoice(draft, known) };
  // The invoice was found earlier but is no longer in the list. The id is dropped, so the payment
  // can't go ahead on it, and the user is asked for another number.
  if (invoiceId) {
    const name = draft.invoiceNumber || invoiceQuery || invoiceId;
    return {
      draft: { ...draft, invoiceId: undefined },
      error: `Invoice ${name} haina salio tena: imeshalipwa au imefutwa. Andika namba nyingine, au ghairi.`,
    };
  }
  // Not an error yet: `draftMissingField` reports the missing invoice.
  if (!invoiceQuery) return { draft };
  const strictly = findInvoicesByNumberQueryStrict(invoices, invoiceQuery).map(({ row }) => row);
  // The wider search runs only if the strict one finds nothing, so it can't make a strict match
  // ambiguous.
  const same = strictly.length > 0 ? strictly : findInvoicesByTypedNumber(invoices, invoiceQuery);
  const [match] = same;
  if (match && same.length === 1) return { draft: withInvoice(draft, match) };
  // "INV-5" fits both "INV-5" and "0INV-5". Once they are offered, the same reply chooses the
  // first by its exact number, and its id settles the next lookup.
  if (match) {
    const labels = same.slice(0, MOST_OFFERED).map(invoiceRowLabel);
    return offering(
      draft,
      same,
      `Invoice "${invoiceQuery}" — nimepata zaidi ya moja (registration name tofauti — 0/00 mbele ya namba). Eleza namba sahihi. Chaguo: ${labels.join('; ')}`,
    );
  }
  // Only the candidates are used. Even if a single invoice is picked there, it's merely offered,
  // because its number isn't the one typed.
  const { candidates } = pickInvoiceByQuery(invoices, invoiceQuery);
  const resembling = candidates.length > 0 ? ` Zinazofanana: ${candidates.map(invoiceRowLabel).join('; ')}` : '';
  return offering(
    draft,
    candidates,
    `Sikupata invoice "${invoiceQuery}". Angalia namba kutoka Menu → Invoices.${resembling}`,
  );
}

/**
 * The unpaid amount of an invoice. For invoices in shillings, `rate` is a price per unit, not an exchange rate, so it's
 * ignored.
 */
export function readUnpaidInvoiceBalance(invoice: JsonRecord): DualAmount & { readonly rate: number | null } {
  const isInDollars = readInvoiceRowCurrency(invoice) === 'usd' || parseMoneyDigitsOnly(invoice.unpaid_amount_usd) > 0;
  const known = isInDollars ? invoice : { ...invoice, rate: undefined };
  const unpaid = readInvoiceRowUnpaidNumbers(known);
  return { tzs: unpaid.tzs, usd: isInDollars ? unpaid.usd : 0, rate: readInvoiceRowFxTzsPerUsd(known) };
}

/** Fills in the typed amount in both currencies, or else the full balance. */
function fillAmounts(draft: InvoicePaymentDraft, invoice: JsonRecord): Named {
  // Starts from the typed amount, not from `amount`, so resolving a draft again or changing its
  // invoice gives fresh figures.
  const { typedAmount: typed } = draft;
  const { tzs, usd, rate } = readUnpaidInvoiceBalance(invoice);
  const isInDollars = usd > 0 || readInvoiceRowCurrency(invoice) === 'usd';
  // An amount without a currency is in dollars if it isn't more than the balance in dollars.
  const typedCurrency = draft.typedCurrency ?? (typed && typed <= usd ? 'usd' : undefined);
  const paid = (amount: number | null, amountUsd: number | null): Named => ({
    draft: { ...draft, typedCurrency, amount: amount || undefined, amountUsd: amountUsd || undefined },
  });
  if (!typed) return paid(tzs, usd);
  // If the typed shillings equal the balance, the exact dollar balance is used, which avoids a
  // remainder from rounding. Otherwise the rate decides: 2,500,000 at 2,500 gives 1,000 dollars.
  // Without a rate, the dollars stay undefined.
  if (typedCurrency !== 'usd') {
    if (!isInDollars) return paid(typed, null);
    return paid(typed, typed === tzs ? usd : rate && Math.round(typed / rate));
  }
  // The same in the other direction: 3,386 dollars at 2,500 give 8,465,000 shillings.
  const shillings = typed === usd ? tzs : rate && Math.round(typed * rate);
  // An invoice in dollars can be paid without a rate. One in shillings needs the converted amount.
  if (isInDollars || shillings) return paid(shillings, typed);
  return {
    // Keeps the typed amount. Without it, a yes would pay the full balance.
    draft: { ...draft, amount: undefined, amountUsd: undefined },
    error: `Invoice ${draft.invoiceNumber ?? ''} ni ya TZS na haina rate. Andika kiasi kwa TZS.`,
  };
}

/** Finds the supplier or the company's account that received the money. If both have this name, the user is asked. */
function nameSource(draft: InvoicePaymentDraft, suppliers: Rows, accounts: Rows): Named {
  const { paymentType, accountId, accountLabel, supplierId, supplierLabel } = draft;
  const name = paymentType === 'bank' ? accountLabel : supplierLabel;
  if (accountId || supplierId || !name) return { draft };
  const inBanks = accountMatchLevel(accounts, name);
  // Without the word "benk" (bank), a single matching word isn't enough for an account.
  const mayBeBank = paymentType === 'bank' || (paymentType !== 'supplier' && inBanks > 0);
  // Without a typed amount, the full balance is paid, and a dollar part in it makes this a dollar
  // payment. The currency helps to choose between accounts of the same name.
  const isInDollars = draft.typedCurrency === 'usd' || (!draft.typedAmount && draft.amountUsd);
  const currency = isInDollars ? 'USD' : 'TZS';
  const account = mayBeBank ? findAccount(accounts, name, currency) : null;
  const which = mayBeBank ? accountClarificationMessage(accounts, name, currency) : null;
  const supplier = paymentType === 'bank' ? null : findSupplier(suppliers, name);
  // Says which list fits the name better, if both have an answer. An exact account name (2)
  // against a supplier that only contains the words (1) gives 1, so the bank wins. Below 0 the
  // supplier wins, and 0 leads to the question. Null means there's no contest.
  const lead = (account || which) && supplier ? inBanks - supplierMatchLevel(suppliers, name) : null;
  const answers = account ? [account.label] : accountNameSuggestions(accounts, name, currency);
  // The word in front tells the kind, so that choosing a button doesn't raise the same question
  // again.
  const names = answers.map((each) => `benk ${each}`);
  if (supplier && lead === 0) {
    const error = `"${name}" ni supplier na pia akaunti ya benk. Malipo yameingia wapi?`;
    return { draft, error, names: [`supplier ${supplier.label}`, ...names] };
  }
  const isBank = lead === null || lead > 0;
  if (account && isBank) {
    const named = { paymentType: 'bank', accountId: account.id, accountLabel: account.label } as const;
    // The name may have been typed without a kind and so be in `supplierLabel`, which has to be
    // emptied.
    return { draft: { ...draft, ...named, supplierLabel: undefined } };
  }
  if (which && isBank) return { draft, error: which, names };
  if (supplier) {
    return { draft: { ...draft, paymentType: 'supplier', supplierId: supplier.id, supplierLabel: supplier.label } };
  }
  return paymentType === 'bank'
    ? { draft, error: `Sikupata akaunti ya benk "${name}". Mfano: NMB TZS, CRDB USD.`, names }
    : {
        draft,
        error:
          supplierClarificationMessage(suppliers, name) ??
          `Sikupata supplier "${name}". Chaguo: ${supplierMatchHints(suppliers)}`,
        names: supplierNameSuggestions(suppliers, name),
      };
}

export interface ResolvedPayment {
  readonly draft: InvoicePaymentDraft;
  /**
   * In the order of the steps. One reply can cause several, such as an unknown invoice and an
   * unknown supplier.
   */
  readonly errors: readonly string[];
  /**
   * From the first step that has any, so the buttons don't mix invoices with sources.
   */
  readonly names: readonly string[];
}

/** Finds the records for all names, and calculates the amounts from the invoice. */
export function resolveInvoicePaymentDraft(
  draft: InvoicePaymentDraft,
  invoices: Rows,
  suppliers: Rows,
  bankAccounts: Rows,
): ResolvedPayment {
  const named = nameInvoice(draft, invoices);
  const invoice = invoices.find((row) => invoiceIdForPayment(row) === named.draft.invoiceId);
  const paid = invoice ? fillAmounts(named.draft, invoice) : named;
  const sourced = nameSource(paid.draft, suppliers, bankAccounts);
  // Without an invoice, `paid` is the same object as `named`, and listing it twice would repeat
  // its error.
  const steps = [named, ...(invoice ? [paid] : []), sourced];
  return {
    draft: { ...sourced.draft, description: sourced.draft.description?.slice(0, LONGEST_DESCRIPTION) },
    errors: steps.flatMap(({ error }) => error ?? []),
    names: steps.find(({ names = [] }) => names.length > 0)?.names ?? [],
  };
}
