/*
 * Builds up a personal expense or revenue from chat replies and works out what is still to be
 * asked. A start text becomes a draft with a kind and today's date, and later replies are merged
 * over it as new objects, so no draft is changed in place. Merging stores names as typed labels
 * and clears the ids they replace; resolving then turns labels into ids with lists that the caller
 * has loaded. The missing-field check expects a resolved draft, and its answer selects the prompt
 * or leads on to the summary.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { mergeSlipHints } from '@/records/documents/mergeSlipHints';
import type { SlipHints } from '@/records/documents/slipHints';
import { findTruckOwnerById, truckOwnerDisplayName } from '@/records/matching/truckOwners';

import { readBankName } from '../../language/bankWords';
import { createPhraseRegex, createStartPhraseRegex } from '../../language/phrases';
import { readPurposeText } from '../../reading/canBePurpose';
import { readNote, readNoteOrPurpose } from '../../reading/readNote';
import { readReplyAmount, readReplyShillings } from '../../reading/readReplyAmount';
import { isValidDate, readReplyDate } from '../../reading/readReplyDate';
import { createReplyPartsReader, removeCurrencyFromName } from '../../reading/replyParts';
import { accountNotFoundMessage, exchangeRateNeededMessage, findAccount } from '../accounts';
import { accountMatchLevel } from '../invoice-payment/paymentSource';
import { readStoredDraft } from '../storedDraft';
import { findSupplier, supplierNotFoundMessage } from '../suppliers';
import {
  findOwner,
  ownerNotFoundMessage,
  splitOwnerLabelAndDescription,
  splitOwnerLabelUsingOwners,
} from './ownerNames';
import { PERSONAL_OPENINGS, type PersonalFinanceKind, parseKind } from './personalStart';

type Source = 'supplier' | 'bank';

/** An expense that the company pays for a truck owner, or income that it receives for one. */
export type PersonalFinanceDraft = {
  readonly kind: PersonalFinanceKind;
  /**
   * Undefined while the typed owner hasn't been found. The supplier and account ids work the same
   * way, so a label without its id means a name that still has to be looked up.
   */
  readonly ownerId?: string;
  /** All labels are first as typed, and then as in the records. */
  readonly ownerLabel?: string;
  /**
   * Decides which pair counts, the supplier's or the account's. `from` clears the other pair when
   * the source changes.
   */
  readonly sourceKind?: Source;
  readonly supplierId?: string;
  readonly supplierLabel?: string;
  readonly accountId?: string;
  readonly accountLabel?: string;
  /** In whole shillings. */
  readonly amount?: number;
  /** What the last reply named, but the draft couldn't use. */
  readonly untaken?: string;
  readonly date: string;
  readonly description?: string;
  readonly reference?: string;
  /** The last uploaded picture of a slip. */
  readonly slipUri?: string;
};

/**
 * `resolveSource` falls back to this name when the draft has no supplier label. The conversation's
 * supplier search passes the same name as its fallback, so the two have to be changed together.
 */
const OWN_SUPPLIER = 'Qim';

/**
 * Stored JSON can hold anything, so the two closed sets are checked here, after the spread: a kind
 * other than "revenue" becomes "expense", and an unknown source kind becomes undefined.
 */
export function readPersonalDraft(stored: JsonRecord): PersonalFinanceDraft {
  const names = ['ownerId', 'ownerLabel', 'supplierId', 'supplierLabel', 'accountId', 'accountLabel'] as const;
  return {
    ...readStoredDraft(stored, ...names, 'description', 'reference', 'slipUri'),
    kind: stored.kind === 'revenue' ? 'revenue' : 'expense',
    sourceKind: (['supplier', 'bank'] as const).find((kind) => kind === stored.sourceKind),
  };
}

/**
 * "Kutoka supplier" and "kutoka benk" say what sort of source follows, but "kutoka" alone stands
 * under `source`, which leaves the sort for `sourceIn` to decide.
 */
const partsOf = createReplyPartsReader(
  PERSONAL_OPENINGS,
  ['supplier', 'kutoka supplier, from supplier, kwenye supplier, via supplier, supplier, wasambazaji, msambazaji'],
  [
    'bank',
    'kutoka benk, kutoka bank, kutoka akaunti, from bank, from account, kwenye benk, kwenye akaunti, via bank, benk, bank, ' +
      'akaunti, account',
  ],
  ['source', 'kutoka, from, kwenye, via, kupitia, chanzo'],
  ['owner', 'kwa mmiliki, to truck owner, kwa truck owner, truck owner, mmiliki, owner, kwa, to, for, mpaka'],
);
export const PERSONAL_PHRASES = partsOf.vocabulary;
/**
 * A currency marks a source as an account: "kutoka NMB TZS" is read as a bank, not as a supplier.
 */
const IN_CURRENCY = createPhraseRegex('tzs, usd');
/**
 * As in "hii ni income yake" (this is his income) and "ameuza, ni mapato yake sio matumizi" (he sold it, it's his
 * income, not an expense).
 */
const ONLY_KIND =
  /^(?:[^,;\d]{2,40}[,;]\s*)?(?:(?:hii|hiyo|hayo|that|it)\s+)?(?:(?:ni|is)\s+)?(?:(?:her|his|their)\s+)?(?:(?<expense>expenses?|gharama|matumizi)|mapato|pato|kipato|revenues?|income|earnings)(?:\s+(?:yake|lake|chake|zake|yao))?$/i;
const DENIES = createStartPhraseRegex('sio, siyo, si, not');

/**
 * The pattern spans the whole reply, so a text with anything more, such as an amount, gives null.
 * "Hii ni income yake" matches without the `expense` group and gives "revenue".
 */
export function readPersonalFinanceKind(reply: string): PersonalFinanceKind | null {
  const said = ONLY_KIND.exec(reply);
  return said && (said.groups?.expense ? 'expense' : 'revenue');
}

/** A newly named source replaces the previous one. */
function sourceIn({ named, opening }: ReturnType<typeof partsOf>, draft: PersonalFinanceDraft, bare: string) {
  const { supplier, bank, source } = named;
  if (bank !== undefined) return from('bank', bank);
  // An empty string means that the label was typed without a name after it. The loose words may
  // then be the supplier, but only once the owner is known; before that they could be the owner's
  // name.
  if (supplier !== undefined) return from('supplier', supplier || (draft.ownerId ? bare : ''));
  // After a plain "kutoka", a bank name, a currency or a draft still waiting for its account
  // points to a bank. Anything else is first taken as a supplier, which `resolveSource` can still
  // turn into an account.
  if (source) {
    const isBank =
      readBankName(source) || IN_CURRENCY.test(source) || (draft.sourceKind === 'bank' && !draft.accountId);
    return from(isBank ? 'bank' : 'supplier', source);
  }
  // In "toa kutoka supplier PUMA" the label is already part of the opening phrase, so the loose
  // words are the supplier. Null leaves the draft's source as it is.
  return /supplier$/i.test(opening) ? from('supplier', bare) : null;
}

/**
 * The undefined fields are there on purpose: spread over a draft, they erase the previous source's
 * ids and labels. Leaving them out would keep, say, an old `accountId` beside a new supplier. The
 * currency is cut from a supplier's name but kept in an account's, as in "NMB TZS".
 */
function from(sourceKind: Source, name: string): Partial<PersonalFinanceDraft> {
  const isBank = sourceKind === 'bank';
  return {
    sourceKind,
    supplierId: undefined,
    supplierLabel: isBank ? undefined : removeCurrencyFromName(name) || undefined,
    accountId: undefined,
    accountLabel: isBank ? name || undefined : undefined,
  };
}

/** Which name a reply without a label answers: one that wasn't found, otherwise the first that is missing. */
export function findMissingName(draft: PersonalFinanceDraft): 'owner' | Source | null {
  const { ownerId, ownerLabel, sourceKind, supplierId, supplierLabel, accountId, accountLabel } = draft;
  // A label that failed the lookup comes before a name that was never given, because the user has
  // just been told about it.
  if (ownerLabel && !ownerId) return 'owner';
  if (accountLabel && !accountId) return 'bank';
  if (supplierLabel && !supplierId) return 'supplier';
  if (!ownerId) return 'owner';
  // A missing supplier isn't reported, since `resolveSource` fills in the default one. Null means
  // that no name is open, and loose words then become the description.
  return sourceKind === 'bank' && !accountId ? 'bank' : null;
}

/** Adds what a reply says to the draft. Names, numbers and notes are read from `words`, the user's own text. */
export function mergePersonalFinanceFromText(
  draft: PersonalFinanceDraft,
  text: string,
  words = text,
): PersonalFinanceDraft {
  // The note is cut off first, so that names, amounts and dates inside it aren't taken for fields
  // of the draft.
  const { note, rest } = readNoteOrPurpose(words);
  const parts = partsOf(rest);
  const { named, tail } = parts;
  const said = readPersonalFinanceKind(`${parts.opening} ${parts.bare}`.trim());
  // The note is cut from this text too; otherwise a note that mentions "mapato" could switch an
  // expense to revenue.
  const kind = parseKind(readNote(text).rest) ?? said;
  const source = sourceIn(parts, draft, parts.bare);
  // True if `sourceIn` has used the loose words as the supplier's name. They mustn't be read a
  // second time as an owner or a description.
  const isTaken = source?.supplierLabel !== undefined && source.supplierLabel === removeCurrencyFromName(parts.bare);
  // "Sio Esther" (not Esther) isn't a note.
  const left = isTaken || said || DENIES.test(parts.bare) ? '' : parts.bare;
  // Words after an opening phrase name the owner, as in "personal expense Asha". Without an
  // opening they answer whichever name the draft, as it was before this reply, still lacks.
  const open = left ? (parts.opening ? 'owner' : findMissingName(draft)) : null;
  // If the reply also names a source, its other words can only be the owner.
  const field = source && open !== 'owner' ? null : open;
  const bare = source && !field ? '' : left;
  // A labelled owner ("kwa Asha") wins over loose words. The purpose may follow the name directly,
  // so it is split off next.
  const person = removeCurrencyFromName(named.owner || (field === 'owner' ? bare : ''));
  const { owner, description: purpose } = splitOwnerLabelAndDescription(person);
  // The first filled one wins: the explicit note, the purpose after the owner's name, then
  // leftover words, and last the earlier description. With all names settled, the reply "diesel na
  // toll" thus becomes the description.
  const description =
    note || purpose || removeCurrencyFromName(tail || (field === null ? bare : '')) || draft.description;
  // The order of the spreads matters: later ones override earlier ones, so a newly named source
  // also clears the `accountId` that the kind step may have kept. Parts that the reply doesn't
  // mention add no keys and leave the draft's values standing. A new owner label drops the old id,
  // which forces a new lookup.
  return {
    ...draft,
    // An account in dollars can receive revenues but not pay expenses, so it has to be checked again.
    ...(kind && { kind, accountId: kind === draft.kind ? draft.accountId : undefined }),
    ...(owner && { ownerLabel: owner, ownerId: undefined }),
    ...(source ?? ((field === 'supplier' || field === 'bank') && from(field, bare))),
    ...readReplyShillings(rest),
    ...(description && { description }),
    date: readReplyDate(rest) ?? draft.date,
  };
}

/**
 * The kind falls back to expense and the date to today, so neither has to be asked for. The same
 * text is then merged like any reply, which picks up names, amount and source.
 */
export function startPersonalFinanceDraft(text: string, ownerId?: string, words = text): PersonalFinanceDraft {
  const empty = { kind: parseKind(text) ?? 'expense', ownerId, date: businessDay() };
  return mergePersonalFinanceFromText(empty, text, words);
}

/**
 * What the user typed about the source wins over the slip, which fills gaps only. The date works
 * the other way round: a draft has one from the start, so a date read from the slip replaces it.
 */
export function applySlipHintsToPersonalFinance(draft: PersonalFinanceDraft, slip: SlipHints): PersonalFinanceDraft {
  const { sourceLabel } = slip;
  const sourceKind = draft.sourceKind ?? slip.sourceKind;
  return {
    ...mergeSlipHints({ ...draft, date: slip.date || draft.date }, slip, { accumulateAmount: true }),
    sourceKind,
    supplierLabel: draft.supplierLabel || (slip.sourceKind === 'supplier' ? sourceLabel : undefined),
    accountLabel: draft.accountLabel || (slip.sourceKind === 'bank' ? sourceLabel : undefined),
  };
}

/**
 * Rows for the lookups. A list may be empty if the draft already holds the id that it would
 * supply.
 */
interface PersonalLists {
  readonly suppliers: readonly JsonRecord[];
  readonly banks: readonly JsonRecord[];
  readonly owners: readonly JsonRecord[];
  /** The owner if nobody is named. */
  readonly defaultOwnerId?: string;
  /**
   * The reply as typed, needed to tell whether an amount came together with an account in dollars.
   */
  readonly words?: string;
}

/**
 * Even with an error the draft comes back, so that the label which wasn't found is still there for
 * suggestions and the next reply.
 */
interface ResolvedPart {
  readonly draft: PersonalFinanceDraft;
  readonly error?: string;
}

export function resolvePersonalFinanceDraft(
  draft: PersonalFinanceDraft,
  { suppliers, banks, owners, defaultOwnerId, words = '' }: PersonalLists,
): { readonly draft: PersonalFinanceDraft; readonly errors: readonly string[] } {
  // The source is resolved on the owner's result, even if the owner wasn't found, so one answer
  // can report both errors. `flatMap` drops the undefined ones.
  const owned = resolveOwner(draft, owners, defaultOwnerId);
  const paid = resolveSource(owned.draft, suppliers, banks, words);
  return { draft: paid.draft, errors: [owned.error, paid.error].flatMap((error) => error ?? []) };
}

function resolveOwner(draft: PersonalFinanceDraft, owners: PersonalLists['owners'], defaultId?: string): ResolvedPart {
  const { ownerLabel, description } = draft;
  // The default owner applies only if nobody was named. A typed name that can't be found must lead
  // to an error, not to a record for someone else.
  const id = draft.ownerId ?? (ownerLabel ? undefined : defaultId);
  if (id || !ownerLabel) {
    const known = id && !ownerLabel ? findTruckOwnerById(owners, id) : null;
    return { draft: { ...draft, ownerId: id, ownerLabel: known ? truckOwnerDisplayName(known) : ownerLabel } };
  }
  // With the owners at hand, the label can be split again by real names. In "asha bint juma tyre"
  // the extra "tyre" moves to the front of the description.
  const split = splitOwnerLabelUsingOwners(ownerLabel, owners);
  const found = findOwner(owners, split.owner);
  if (!found) return { draft, error: ownerNotFoundMessage(owners, split.owner) };
  return {
    draft: {
      ...draft,
      ownerId: fieldText(found.row.id),
      ownerLabel: found.label,
      description: readPurposeText(joinFilled([split.description, description], ' ')) || undefined,
    },
  };
}

function resolveSource(
  draft: PersonalFinanceDraft,
  suppliers: PersonalLists['suppliers'],
  banks: PersonalLists['banks'],
  words: string,
): ResolvedPart {
  const { kind, accountId, accountLabel, supplierId } = draft;
  if (draft.sourceKind === 'bank') {
    // Either the account is settled or there is no name to look up; in the second case
    // `draftMissingField` asks for the bank.
    if (accountId || !accountLabel) return { draft };
    const account = findAccount(banks, accountLabel);
    if (!account) return { draft, error: accountNotFoundMessage(banks, accountLabel) };
    if (account.currency === 'USD' && kind === 'expense') {
      // An amount typed together with an account in dollars isn't in shillings.
      const amount = readReplyAmount(words) === null ? draft.amount : undefined;
      // `accountId` stays unset, so `findMissingName` gives "bank" and a loose reply can name
      // another account. With "kutoka benk CRDB USD 200" the 200 is dropped, as it would otherwise
      // be booked as 200 shillings; an amount from an earlier reply is kept.
      return { draft: { ...draft, amount }, error: exchangeRateNeededMessage(account.label, 'personal-expenses') };
    }
    return { draft: { ...draft, accountId: account.id, accountLabel: account.label } };
  }
  // A draft without any source also ends up here and gets the default supplier.
  const supplierLabel = draft.supplierLabel ?? OWN_SUPPLIER;
  const named = { ...draft, sourceKind: 'supplier', supplierLabel } as const;
  if (supplierId) return { draft: named };
  const supplier = findSupplier(suppliers, supplierLabel);
  // The name may also be an account: "kutoka Fuel float" (from Fuel float).
  if (!supplier && accountMatchLevel(banks, supplierLabel) > 0) {
    // This goes round once at most: the copy has source kind "bank", so the second call returns
    // from the branch above.
    const account = { ...draft, sourceKind: 'bank', accountLabel: supplierLabel, supplierLabel: undefined } as const;
    return resolveSource(account, suppliers, banks, words);
  }
  return supplier
    ? { draft: { ...named, supplierId: supplier.id, supplierLabel: supplier.label } }
    : { draft: named, error: supplierNotFoundMessage(suppliers, supplierLabel) };
}

/**
 * Gives the first gap in the order in which the user is asked. A label counts as filled here,
 * because a failed lookup is reported by the resolve step. Resolving also sets the source kind, so
 * "source" comes only from an unresolved draft.
 */
export function draftMissingField(draft: PersonalFinanceDraft, ownerRequired: boolean) {
  const { ownerId, ownerLabel, sourceKind, supplierId, supplierLabel, accountId, accountLabel, amount = 0 } = draft;
  if (ownerRequired && !ownerId && !ownerLabel) return 'owner';
  if (!sourceKind) return 'source';
  if (sourceKind === 'supplier' && !supplierId && !supplierLabel) return 'supplier';
  if (sourceKind === 'bank' && !accountId && !accountLabel) return 'bank';
  // Written as a negation so that NaN counts as missing too, like zero and negative amounts.
  if (!(amount > 0)) return 'amount';
  return isValidDate(draft.date) ? null : 'date';
}

function titleOf(kind: PersonalFinanceKind): string {
  return kind === 'revenue' ? 'Personal revenue' : 'Personal expense';
}

/**
 * The cases match the results of `draftMissingField`; any other string gets the general question.
 */
export function promptForMissing(field: string, kind: PersonalFinanceKind): string {
  switch (field) {
    case 'source':
      return `${titleOf(kind)}: Chanzo ni supplier au benk? Mfano "kutoka supplier Qim" au "kutoka benk NMB TZS".`;
    case 'supplier':
      return 'Ni supplier gani? Mfano: Qim, SELCOM, PUMA.';
    case 'bank':
      return 'Ni akaunti gani ya benk? Mfano: NMB TZS, CRDB USD, SELCOM.';
    case 'amount':
      return 'Kiasi ni kipi (TZS)? Mfano: 500000, 2 milioni.';
    case 'date':
      return 'Tarehe? Andika YYYY-MM-DD au "leo".';
    case 'owner':
      return 'Ni truck owner gani? Andika jina la mmiliki.';
    default:
      return 'Eleza zaidi — chanzo (supplier/benk), kiasi, na tarehe.';
  }
}

/**
 * The default source named in this text has to agree with `OWN_SUPPLIER`.
 */
export function formatPersonalFinanceIntro(kind: PersonalFinanceKind): string {
  return [
    `${titleOf(kind)} — thibitisha kwa ndio (+ Face ID).`,
    '• Chanzo cha default: supplier Qim (andika "kutoka benk …" ikiwa unataka benk)',
    '• Mfano: Personal expense to Tuvi 500000',
    '• Mfano: Personal expense asha bint juma tyre (tyre = maelezo)',
    '• Mfano: Personal expense kutoka supplier SELCOM 500000',
    '• Mfano: Personal revenue kutoka benk NMB TZS 1 milioni',
    '• Pakia slip (kitufe cha picha) — nitachukua kiasi na tarehe ikiwezekana',
    '• Tarehe: andika YYYY-MM-DD au "leo"',
  ].join('\n');
}

export function formatPersonalFinanceSummary(draft: PersonalFinanceDraft): string {
  const { kind, sourceKind, ownerLabel, amount = 0, date, description, reference } = draft;
  // Shows the id if there is no label, and a dash if there is neither, so a gap is visible before
  // the user confirms.
  const sources = {
    supplier: `Supplier: ${draft.supplierLabel || draft.supplierId || '—'}`,
    bank: `Benk: ${draft.accountLabel || draft.accountId || '—'}`,
  };
  return [
    `Thibitisha ${titleOf(kind)}:`,
    sourceKind ? sources[sourceKind] : 'Chanzo: —',
    `Truck owner: ${ownerLabel?.trim() || '—'}`,
    `Kiasi: ${formatMoneyWhole(amount)}`,
    `Tarehe: ${date || businessDay()}`,
    ...(description?.trim() ? [`Maelezo: ${description.trim()}`] : []),
    ...(reference?.trim() ? [`Rejea: ${reference.trim()}`] : []),
  ].join('\n');
}
