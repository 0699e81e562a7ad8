/*
 * Reads a payment from a bank account to a supplier out of chat messages and slips, and keeps it
 * as a draft. A message starts a draft or is merged into one, which sets only names and clears the
 * id beside a changed name. Resolving then looks up the records for names without an id and
 * reports what it couldn't find. The questions and the summary work from the same draft. The
 * functions return new drafts or texts and leave the draft they are given unchanged.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { mergeSlipHints } from '@/records/documents/mergeSlipHints';
import type { SlipHints } from '@/records/documents/slipHints';

import { readBankName } from '../../language/bankWords';
import { createPhraseRegex, createPoliteExactPhraseRegex } from '../../language/phrases';
import { readNoteOrPurpose } from '../../reading/readNote';
import { readReplyAmount, readReplyShillings } from '../../reading/readReplyAmount';
import { isValidDate, readReplyDate } from '../../reading/readReplyDate';
import { createReplyPartsReader, removeCurrencyFromName } from '../../reading/replyParts';
import {
  accountClarificationMessage,
  accountQuery,
  exchangeRateNeededMessage,
  findAccount,
  readSlipAccountName,
} from '../accounts';
import { readStoredDraft } from '../storedDraft';
import { findSupplier, supplierNotFoundMessage } from '../suppliers';

/**
 * A payment from one of the company's accounts into a supplier's funds. Each side has been found once its id is set.
 */
export type SupplierTopupDraft = {
  /**
   * Stays unset for a recorded dollar account too, although the label is then filled in.
   */
  readonly fromAccountId?: string;
  /** The name as typed or read from a slip, and later as recorded. */
  readonly fromAccountLabel?: string;
  readonly supplierId?: string;
  readonly supplierLabel?: string;
  /** In whole shillings. */
  readonly amount?: number;
  /** An amount that the draft can't take, such as one in dollars. */
  readonly untaken?: string;
  /**
   * Starts as today's business day. A reply changes it only if a date can be read from it.
   */
  readonly date: string;
  readonly description?: string;
  /** The last picture of a slip. */
  readonly slipUri?: string;
};

const NAMES_SUPPLIER = 'ongeza supplier';
const OPENINGS =
  'supplier topup, supplier top-up, supplier top up, topup supplier, top-up supplier, top up supplier, bank to supplier, ' +
  'benk kwenda supplier';
/**
 * These phrases start a top-up on their own. Plain "ongeza supplier" isn't among them, because it
 * may also ask for a new supplier, so isSupplierTopupStart looks for more evidence there.
 */
const STARTS = createPhraseRegex(`${OPENINGS}, ongeza supplier kutoka benk, weka supplier kutoka benk`);
/** "Topup PUMA", but not "top up supplier balance", which has a draft of its own */
const TOPS_UP = /^top[ -]?up\s+(?!.*\b(?:balance|salio)\b)\p{L}/iu;
const BARE = createPoliteExactPhraseRegex(
  'supplier topup, supplier top-up, topup supplier, top-up supplier, topup, top-up, top up',
);
const FUNDS = createPhraseRegex('benk, bank, akaunti, account, salio, balance');

/**
 * The first list holds the words that open a top-up. Each pair after it gives a side and the words
 * that introduce its name, and the side's key is the field of `named` that
 * mergeSupplierTopupFromText reads.
 */
const partsOf = createReplyPartsReader(
  `${OPENINGS}, topup, top-up, top up, ${NAMES_SUPPLIER}, weka supplier, ongeza salio supplier, weka pesa benk, deposit benk, kuweka benk`,
  [
    'bank',
    'kutoka benk, kutoka bank, kutoka akaunti, from bank, from account, kutoka, from, benk, bank, akaunti, account',
  ],
  [
    'supplier',
    'salio la supplier, salio la, kwenda supplier, kwenda kwa, to supplier, kwa supplier, supplier, wasambazaji, msambazaji, kwenda, to, kwa',
  ],
);
export const TOPUP_PHRASES = partsOf.vocabulary;

/**
 * The bank word must be followed by something more, normally the account's name. "Hamisha 500000
 * kutoka benk" therefore doesn't match, and neither does a payment "kutoka Kibaha", which has no
 * bank word.
 */
const MOVES_FROM_BANK =
  /^(?:fanya\s+|naomba\s+)?(?:hamisha|tuma|transfer|ongeza|weka|peleka)\b.*\b(?:kutoka|from)\s+(?:benki?|bank|akaunti|account)\s+\S/i;

/**
 * True for "hamisha 500000 kutoka benk NMB kwenda PUMA" (transfer 500000 from the bank NMB to PUMA): no supplier pays.
 */
export function isTransferFromBank(words: string): boolean {
  // The wording alone isn't enough. Without an amount this is false, even if an account is named.
  return MOVES_FROM_BANK.test(words) && readReplyAmount(words) !== null;
}

/**
 * "Ongeza supplier Afroil" (add the supplier Afroil) creates a supplier. With an amount or an account, it's a top-up.
 */
export function isSupplierTopupStart(text: string): boolean {
  if (STARTS.test(text) || TOPS_UP.test(text.trim()) || isBareSupplierTopupStart(text) || isTransferFromBank(text))
    return true;
  // "Ongeza supplier Gurudumu 300000 kutoka benk Fuel float" passes because of its amount and the
  // word "benk". "Ongeza supplier Afroil" has no such sign, so it isn't a top-up.
  const adds = createPhraseRegex(NAMES_SUPPLIER).test(text);
  return adds && (FUNDS.test(text) || readBankName(text) !== undefined || readReplyAmount(text) !== null);
}

export function isBareSupplierTopupStart(text: string): boolean {
  return BARE.test(text.trim());
}

export function readTopupDraft(stored: JsonRecord): SupplierTopupDraft {
  // `as const` keeps the exact field names in the type. Without it they would be passed on as
  // plain strings.
  const sides = ['fromAccountId', 'fromAccountLabel', 'supplierId', 'supplierLabel'] as const;
  return readStoredDraft(stored, ...sides, 'description', 'slipUri');
}

const IN_CURRENCY = createPhraseRegex('tzs, usd');

/**
 * Is a name without a label the account or the supplier? The side whose name wasn't found comes first, then the empty
 * one.
 */
function sideToFill(draft: SupplierTopupDraft, name: string, isStart: boolean): 'bank' | 'supplier' | null {
  // An opening such as "topup PUMA" usually names the receiver, so the name goes to the supplier
  // unless it contains a known bank or a currency.
  if (isStart) return readBankName(name) || IN_CURRENCY.test(name) ? 'bank' : 'supplier';
  // A name that wasn't found is corrected before an empty side is filled. After "kutoka Pwani USD"
  // the account has a label but no id, so a following "Kilimo TZS" replaces the account, even if
  // the supplier is still to be named.
  if (draft.fromAccountLabel && !draft.fromAccountId) return 'bank';
  if (draft.supplierLabel && !draft.supplierId) return 'supplier';
  if (!draft.fromAccountId) return 'bank';
  // With both sides found, a lone name changes neither of them. The user has to say which side
  // it's for.
  return draft.supplierId ? null : 'supplier';
}

/** Applies a reply. All values come from `words`, the user's own words. */
export function mergeSupplierTopupFromText(draft: SupplierTopupDraft, text: string, words = text): SupplierTopupDraft {
  // The note is cut off first. Names, amount and date are read from `rest`, so a number or a name
  // inside the note can't change the payment.
  const { note, rest } = readNoteOrPurpose(words);
  const { opening, bare, tail, named } = partsOf(rest);
  // `tail` counts only if neither side was introduced by its own word. Otherwise words that belong
  // to a named side could be taken for a second name.
  const name = bare || (named.bank || named.supplier ? '' : tail);
  const side = name ? sideToFill(draft, name, opening !== '') : null;
  // A name with its own introducing word wins over a lone one. The account keeps a currency in its
  // name, while the supplier's name has it removed.
  const bank = named.bank || (side === 'bank' && name);
  const supplier = removeCurrencyFromName(named.supplier || (side === 'supplier' && name) || '');
  // A new name must clear the id of its side. If the old id stayed, resolveSupplierTopupDraft
  // would skip the lookup, and the payment would still go to or from the earlier record. Values
  // that the reply doesn't contain keep what the draft had.
  return {
    ...draft,
    ...(bank && { fromAccountLabel: bank, fromAccountId: undefined }),
    ...(supplier && { supplierLabel: supplier, supplierId: undefined }),
    ...readReplyShillings(rest),
    ...(note && { description: note }),
    date: readReplyDate(rest) ?? draft.date,
  };
}

export function startSupplierTopupDraft(text: string, words = text): SupplierTopupDraft {
  // The opening message goes through the same merge as later replies, so one sentence can fill in
  // both sides, the amount and the date.
  return mergeSupplierTopupFromText({ date: businessDay() }, text, words);
}

export function applySlipHintsToSupplierTopup(draft: SupplierTopupDraft, slip: SlipHints): SupplierTopupDraft {
  const { date, sourceKind, sourceLabel, beneficiary } = slip;
  const typed = { amount: draft.amount, description: draft.description };
  const { amount, description } = mergeSlipHints(typed, slip, { accumulateAmount: true });
  // The slip's date replaces the draft's, but its names only fill a side that has no label, so a
  // name the user typed stays. The slip's source label is used as the account only if the source
  // is a bank and no account name could be read.
  return {
    ...draft,
    amount,
    description,
    date: date || draft.date,
    fromAccountLabel:
      draft.fromAccountLabel || readSlipAccountName(slip) || (sourceKind === 'bank' ? sourceLabel : undefined),
    supplierLabel: draft.supplierLabel || beneficiary,
  };
}

/** Finds the records for the names in the draft. */
export function resolveSupplierTopupDraft(
  draft: SupplierTopupDraft,
  suppliers: readonly JsonRecord[],
  banks: readonly JsonRecord[],
  words = '',
): { readonly draft: SupplierTopupDraft; readonly errors: readonly string[] } {
  const { fromAccountId, fromAccountLabel, supplierId, supplierLabel } = draft;
  // The result has three states, here and for the supplier: undefined means there was nothing to
  // look up, null that the name wasn't found, and a record that it was. Only null leads to a "not
  // found" error below.
  const account = !fromAccountId && fromAccountLabel ? findAccount(banks, fromAccountLabel) : undefined;
  const supplier = !supplierId && supplierLabel ? findSupplier(suppliers, supplierLabel) : undefined;
  // A dollar account is found but not accepted: its id is withheld and an error is reported, while
  // its label is kept. An amount in the same message is dropped. After "5 laki" and then "kutoka
  // Pwani USD", the second message has no amount, so the earlier shillings stay.
  const inDollars = account?.currency === 'USD';
  // The recorded names replace the typed ones. Errors that don't apply are false or undefined, and
  // flatMap drops them, so an empty list means that no lookup failed and no rate is needed.
  return {
    draft: {
      ...draft,
      ...(account && { fromAccountId: inDollars ? undefined : account.id, fromAccountLabel: account.label }),
      ...(supplier && { supplierId: supplier.id, supplierLabel: supplier.label }),
      // An amount that was typed for a dollar account must not become shillings.
      amount: inDollars && readReplyAmount(words) !== null ? undefined : draft.amount,
    },
    errors: [
      account === null &&
        (accountClarificationMessage(banks, fromAccountLabel ?? '') ??
          `Sikupata benk "${accountQuery(fromAccountLabel ?? '')}".`),
      inDollars && exchangeRateNeededMessage(account.label, 'supplier-topups'),
      supplier === null && supplierNotFoundMessage(suppliers, supplierLabel ?? ''),
    ].flatMap((error) => error || []),
  };
}

/**
 * The order here is the order of the questions. A side counts as given once it has a label, even
 * without an id, since an unknown name is reported by resolveSupplierTopupDraft and not asked for
 * as if it were empty.
 */
export function draftMissingField(draft: SupplierTopupDraft) {
  if (!draft.fromAccountId && !draft.fromAccountLabel) return 'bank';
  if (!draft.supplierId && !draft.supplierLabel) return 'supplier';
  // Written as "not above 0" so that an absent amount, zero, a negative number and NaN all lead to
  // the question.
  if (!((draft.amount ?? 0) > 0)) return 'amount';
  return isValidDate(draft.date) ? null : 'date';
}

/**
 * Any field other than the three named here gets the question for the date.
 */
export function promptForMissing(field: string): string {
  if (field === 'bank') return 'Kutoka benk gani? Mfano: NMB TZS, CRDB USD.';
  if (field === 'supplier') return 'Kwenda supplier gani? Mfano: Qim, SELCOM, PUMA.';
  return field === 'amount' ? 'Kiasi (TZS)? Mfano: 500000, 2 milioni.' : 'Tarehe? YYYY-MM-DD au "leo".';
}

export function formatSupplierTopupIntro(): string {
  return [
    'Supplier topup — benk → supplier. Thibitisha kwa ndio (+ Face ID).',
    '• Mfano: Supplier topup kutoka NMB TZS kwenda Qim 500000',
    '• Pakia slip — nitachukua kiasi na tarehe',
    '• Chagua tarehe: YYYY-MM-DD au "leo"',
  ].join('\n');
}

export function formatSupplierTopupSummary(draft: SupplierTopupDraft): string {
  // Each side shows its label, else its id, else a dash. A blank description gets no line at all.
  const { fromAccountId, fromAccountLabel, supplierId, supplierLabel, amount = 0, date, description } = draft;
  return [
    'Thibitisha supplier topup:',
    `Kutoka benk: ${fromAccountLabel || fromAccountId || '—'}`,
    `Kwenda supplier: ${supplierLabel || supplierId || '—'}`,
    `Kiasi: ${formatMoneyWhole(amount)}`,
    `Tarehe: ${date || businessDay()}`,
    ...(description?.trim() ? [`Maelezo: ${description.trim()}`] : []),
  ].join('\n');
}
