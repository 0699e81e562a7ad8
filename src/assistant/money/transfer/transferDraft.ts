import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { accumulateSlipAmount } from '@/records/documents/mergeSlipHints';
import type { SlipHints } from '@/records/documents/slipHints';
import { supplierMatchHints } from '@/records/matching/suppliers';

import { collapseWhitespace } from '../../language/phrases';
import { mentionsKnownSupplier } from '../../language/supplierLabels';
import { readMentionedAmounts } from '../../reading/mentionedAmounts';
import { readNoteOrPurpose } from '../../reading/readNote';
import { readReplyShillings } from '../../reading/readReplyAmount';
import { readReplyDate, removeDates } from '../../reading/readReplyDate';
import { isCancelText, isConfirmText } from '../../reading/replyWords';
import { removeLeadingAmount } from '../../reading/standardizeMoneyWords';
import { findSupplier, supplierClarificationMessage } from '../suppliers';
import { isBareBalanceTransferStart, parseBareSupplierToRoute, type SupplierRoute } from './transferStart';

/** A transfer of funds from one supplier to another. Each side has been found once its id is set. */
export type BalanceTransferDraft = {
  readonly fromSupplierId?: string;
  /** The name as typed, and later as recorded. */
  readonly fromSupplierLabel?: string;
  readonly toSupplierId?: string;
  readonly toSupplierLabel?: string;
  /** In whole shillings. */
  readonly amount?: number;
  /** An amount that the draft can't take, such as one in dollars. */
  readonly untaken?: string;
  readonly date: string;
  readonly description?: string;
  readonly awaitingConfirmation: boolean;
};

export const OWN_COMPANY = 'QIM';

export function readTransferDraft(stored: JsonRecord): BalanceTransferDraft {
  const text = (field: keyof BalanceTransferDraft) => fieldText(stored[field]) || undefined;
  return {
    fromSupplierId: text('fromSupplierId'),
    fromSupplierLabel: text('fromSupplierLabel'),
    toSupplierId: text('toSupplierId'),
    toSupplierLabel: text('toSupplierLabel'),
    amount: Number(stored.amount) || undefined,
    date: text('date') ?? businessDay(),
    description: text('description'),
    awaitingConfirmation: stored.awaitingConfirmation === true,
  };
}

const OPENING =
  /^(?:(?:fanya|naomba|tafadhali|badilisha|change|iwe|sasa)\s+)*(?:(?:balance transfer|(?:hamisha|transfer|tuma)(?: (?:salio|pesa|balance))?)\b\s*)?(?:ya\s+)?/i;
const SIDE = '\\s+(?:iwe\\s+|ni\\s+)?(?:kwa\\s+)?(?:supplier\\s+)?(.+?)';
const GIVER = new RegExp(`\\b(?:kutoka|from)${SIDE}(?=$|\\s+(?:kwenda|to)\\b)`, 'i');
const RECEIVER = new RegExp(`\\b(?:kwenda|to)${SIDE}(?=$|\\s+(?:kutoka|from)\\b)`, 'i');
const LONGEST_NAME = 5;

/** Words around a name, such as "supplier ni" (the supplier is). */
const AROUND_NAME =
  /^(?:(?:na|and|pia|supplier|receiver|mpokeaji|ni|iwe|it|make|weka|badilisha|change)\b\s*)+|[\s,.;:]+$/gi;
const AFTER_NAME = /\s*(?<!^)\b(?:tarehe|date|kiasi|(?:total\s+)?amount|jumla|leo|today)\b/i;

/** The name before the amount, or after it if the amount comes first. */
function nameIn(text = ''): string | undefined {
  const [amount] = readMentionedAmounts(text);
  const said = amount ? text.slice(0, amount.from).trim() || text.slice(amount.to) : text;
  return collapseWhitespace(said.split(AFTER_NAME)[0] ?? '').replace(AROUND_NAME, '') || undefined;
}

/** Replaces "kwa" by "kwenda", so that "kutoka QIM kwa PUMA" (from QIM to PUMA) names a receiver. */
export function markReceiver(request: string): string {
  return request.replace(/(?<!\b(?:kutoka|from|kwenda|to)\s+)\bkwa\b/gi, 'kwenda');
}

/** "Kutoka SELCOM" (from SELCOM) names who pays, "kwenda PUMA" (to PUMA) who receives. */
function sidesIn(request: string): SupplierRoute {
  const [from, to] = [nameIn(GIVER.exec(request)?.[1]), nameIn(RECEIVER.exec(request)?.[1])];
  return from || !to ? { from, to } : { from: nameIn(parseBareSupplierToRoute(request).from), to };
}

/**
 * Does a name without a label pay or receive? The side whose name wasn't found or can't be right comes first, then the
 * empty one.
 */
function sideToFill(draft: BalanceTransferDraft): 'from' | 'to' | null {
  if (draft.fromSupplierLabel && !draft.fromSupplierId) return 'from';
  if (!draft.toSupplierId || draft.toSupplierId === draft.fromSupplierId) return 'to';
  return draft.fromSupplierId ? null : 'from';
}

/** Applies a reply. Names, amounts and notes come from `words`, the user's own words. */
export function mergeDraftFromText(draft: BalanceTransferDraft, text: string, words = text): BalanceTransferDraft {
  if (isConfirmText(text) || isCancelText(text) || isBareBalanceTransferStart(text)) return draft;
  const { note, rest } = readNoteOrPurpose(words);
  const request = removeDates(rest.replace(OPENING, ''));
  const sides = markReceiver(removeLeadingAmount(request));
  const route = sidesIn(sides);
  // "PUMA kutoka SELCOM" (PUMA, from SELCOM) names both sides.
  const isBehind = route.from && !route.to && !draft.toSupplierLabel;
  const named = isBehind ? { ...route, to: nameIn(sides.split(GIVER)[0]) } : route;
  const bare = named.from || named.to ? undefined : nameIn(request);
  const side = bare && bare.split(' ').length <= LONGEST_NAME ? sideToFill(draft) : null;
  const from = named.from ?? (side === 'from' ? bare : undefined);
  const to = named.to ?? (side === 'to' ? bare : undefined);
  return {
    ...draft,
    ...(from && { fromSupplierLabel: from, fromSupplierId: undefined }),
    ...(to && { toSupplierLabel: to, toSupplierId: undefined }),
    ...readReplyShillings(rest),
    ...(note && { description: note }),
    date: readReplyDate(rest) ?? draft.date,
  };
}

export function startBalanceTransferDraft(text: string, words = text): BalanceTransferDraft {
  return mergeDraftFromText({ awaitingConfirmation: false, date: businessDay() }, text, words);
}

function knownSupplier(name: string | undefined): string | undefined {
  return name && mentionsKnownSupplier(name) ? name : undefined;
}

/** Adds the slip's amount, and fills only empty fields. Names on the slip count if they are known suppliers. */
export function applySlipHintsToTransfer(draft: BalanceTransferDraft, slip: SlipHints): BalanceTransferDraft {
  return {
    ...draft,
    fromSupplierLabel: draft.fromSupplierLabel ?? knownSupplier(slip.payer),
    toSupplierLabel: draft.toSupplierLabel ?? knownSupplier(slip.beneficiary),
    amount: accumulateSlipAmount(draft.amount, slip.amount),
    // New drafts have today's date, so the user probably didn't type it.
    date: draft.date === businessDay() ? (slip.date ?? draft.date) : draft.date,
    description: draft.description || slip.narration,
  };
}

export function swapTransferSides(draft: BalanceTransferDraft): BalanceTransferDraft {
  return {
    ...draft,
    fromSupplierId: draft.toSupplierId,
    fromSupplierLabel: draft.toSupplierLabel,
    toSupplierId: draft.fromSupplierId,
    toSupplierLabel: draft.fromSupplierLabel,
  };
}

interface ResolvedSide {
  readonly id?: string;
  readonly label?: string;
  readonly error?: string;
}

function resolveSide(suppliers: readonly JsonRecord[], { id, label }: ResolvedSide, side: 'from' | 'to'): ResolvedSide {
  if (id || !label) return { id, label };
  const supplier = findSupplier(suppliers, label);
  if (supplier) return supplier;
  const examples = side === 'from' ? 'SELCOM, PUMA' : 'PUMA, NUVIK MIRLO';
  const error =
    supplierClarificationMessage(suppliers, label) ??
    `Hakuna supplier "${label}" kwenye mfumo. Andika jina jipya la ${side}-supplier (mfano ${examples}), au ghairi kufuta. ` +
      `Walio po: ${supplierMatchHints(suppliers)}`;
  return { label, error };
}

/** If nobody is named, the company itself pays. */
export function withDefaultPayer(draft: BalanceTransferDraft): BalanceTransferDraft {
  return draft.fromSupplierId || draft.fromSupplierLabel ? draft : { ...draft, fromSupplierLabel: OWN_COMPANY };
}

/** Finds the suppliers for the names in the draft. */
export function resolveDraftSuppliers(
  draft: BalanceTransferDraft,
  suppliers: readonly JsonRecord[],
): { readonly draft: BalanceTransferDraft; readonly errors: readonly string[] } {
  const { fromSupplierId, fromSupplierLabel } = withDefaultPayer(draft);
  const from = resolveSide(suppliers, { id: fromSupplierId, label: fromSupplierLabel }, 'from');
  const to = resolveSide(suppliers, { id: draft.toSupplierId, label: draft.toSupplierLabel }, 'to');
  const isSame = from.id !== undefined && from.id === to.id;
  return {
    draft: {
      ...draft,
      fromSupplierId: from.id,
      fromSupplierLabel: from.label,
      toSupplierId: to.id,
      toSupplierLabel: to.label,
    },
    errors: [from.error, to.error, isSame && 'From and to supplier must be different.'].flatMap((error) => error || []),
  };
}

export function draftMissingField(draft: BalanceTransferDraft): 'from' | 'to' | 'amount' | null {
  if (!draft.fromSupplierId && !draft.fromSupplierLabel) return 'from';
  if (!draft.toSupplierId && !draft.toSupplierLabel) return 'to';
  return (draft.amount ?? 0) > 0 ? null : 'amount';
}

export function formatDraftSummary(draft: BalanceTransferDraft): string {
  const { amount, date, description = '' } = draft;
  return [
    'Balance transfer (supplier → supplier):',
    `Kutoka: ${draft.fromSupplierLabel || draft.fromSupplierId || '—'}`,
    `Kwenda: ${draft.toSupplierLabel || draft.toSupplierId || '—'}`,
    `Kiasi: ${amount === undefined ? '—' : formatMoneyWhole(amount)}`,
    `Tarehe: ${date || businessDay()}`,
    ...(description.trim() ? [`Maelezo: ${description.trim()}`] : []),
  ].join('\n');
}

export function formatBalanceTransferIntro(hints = ''): string {
  return [
    'Balance transfer — kutoka supplier kwenda supplier.',
    'Chagua supplier yoyote iliyopo na kiasi chochote unachotaka.',
    '',
    'Unaweza:',
    '• Chanzo cha default: QIM (andika "kutoka SELCOM" ikiwa tofauti)',
    '• "balance transfer cash yard 400000" — kutoka QIM kwenda Cash Yard',
    '• "Fanya transfer kutoka SELCOM kwenda PUMA kiasi 500000"',
    '• "Fanya balance transfer" — nitakuuliza hatua kwa hatua',
    '• Thibitisha kwa ndio, ghairi kusitisha',
    '• Chagua tarehe: YYYY-MM-DD au "leo"',
    '• Pakia slip (picha) — nitachukua kiasi',
    '• Baada ya mafanikio: nitatoa voucher PDF / Excel',
    ...(hints.trim() ? ['', `Suppliers kwenye mfumo (mfano): ${hints}`] : []),
  ].join('\n');
}

export function promptForMissing(field: string): string {
  if (field === 'from') return 'Kutoka — ni supplier gani? (mfano SELCOM, PUMA, NUVIK MIRLO…)';
  if (field === 'to') return 'Kwenda — ni supplier gani? (jina tofauti na supplier wa kutoka)';
  return 'Kiasi ni kipi (TZS)? Mfano 500000, 750000, 1.5 milioni, milioni 3…';
}
