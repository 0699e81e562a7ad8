import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoney, formatWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { mergeSlipHints } from '@/records/documents/mergeSlipHints';
import type { SlipHints } from '@/records/documents/slipHints';
import { supplierMatchHints } from '@/records/matching/suppliers';

import { createPhraseRegex, createPoliteExactPhraseRegex } from '../../language/phrases';
import { readNoteOrPurpose } from '../../reading/readNote';
import { readReplyShillings } from '../../reading/readReplyAmount';
import { isValidDate, readReplyDate } from '../../reading/readReplyDate';
import { createReplyPartsReader, removeCurrencyFromName } from '../../reading/replyParts';
import { readStoredDraft } from '../storedDraft';
import { findSupplier, supplierClarificationMessage } from '../suppliers';

/** An amount that is added to a supplier's funds by hand. The supplier has been found once `supplierId` is set. */
export type SupplierBalanceAddDraft = {
  readonly supplierId?: string;
  /** The name as typed, and later as recorded. */
  readonly supplierLabel?: string;
  /** In whole shillings. */
  readonly amount?: number;
  /** An amount that the draft can't take, such as one in dollars. */
  readonly untaken?: string;
  readonly date: string;
  readonly description?: string;
  /** The last picture of a slip. */
  readonly slipUri?: string;
};

const ADDS = createPhraseRegex('add, ongeza, weka, increase, top up');
const ASKS = createPhraseRegex('salio la, balance of, what is, kiasi gani, available balance');
const MOVES = /\b(?:hamisha|transfer|kutoka|kwenda)\b|\bfrom\b.*\bto\b/i;
const FUNDS = createPhraseRegex('balance, salio');
const OPENINGS =
  'add balance, add supplier balance, ongeza salio, ongeza balance, weka salio, increase balance, ' +
  'top up supplier balance, supplier balance add, balance entry, opening balance';
const STARTS = createPhraseRegex(OPENINGS);
const BARE = createPoliteExactPhraseRegex('add balance, ongeza salio, ongeza balance, weka salio');

const partsOf = createReplyPartsReader(OPENINGS, [
  'supplier',
  'to supplier, kwa supplier, la supplier, supplier, wasambazaji, msambazaji, to, kwa, for, la, ya',
]);
export const BALANCE_ADD_PHRASES = partsOf.vocabulary;

export function isSupplierBalanceAddStart(text: string): boolean {
  if (ASKS.test(text) && !ADDS.test(text)) return false;
  return STARTS.test(text) && !(MOVES.test(text) && FUNDS.test(text));
}

export function isBareSupplierBalanceAddStart(text: string): boolean {
  return BARE.test(text.trim().replace(/ (?:leo|today)(?=[.!?]*$)/i, ''));
}

export function readBalanceAddDraft(stored: JsonRecord): SupplierBalanceAddDraft {
  return readStoredDraft(stored, 'supplierId', 'supplierLabel', 'description', 'slipUri');
}

/** Applies a reply. All values come from `words`, the user's own words. */
export function mergeSupplierBalanceAddDraftFromText(
  draft: SupplierBalanceAddDraft,
  text: string,
  words = text,
): SupplierBalanceAddDraft {
  const { note, rest } = readNoteOrPurpose(words);
  const { bare, tail, named } = partsOf(rest);
  const supplier = removeCurrencyFromName(named.supplier || (draft.supplierId ? '' : bare || tail));
  return {
    ...draft,
    ...(supplier && { supplierLabel: supplier, supplierId: undefined }),
    ...readReplyShillings(rest),
    ...(note && { description: note }),
    date: readReplyDate(rest) ?? draft.date,
  };
}

export function startSupplierBalanceAddDraft(text: string, words = text): SupplierBalanceAddDraft {
  return mergeSupplierBalanceAddDraftFromText({ date: businessDay() }, text, words);
}

export function applySlipHintsToSupplierBalanceAdd(
  draft: SupplierBalanceAddDraft,
  slip: SlipHints,
): SupplierBalanceAddDraft {
  const typed = { amount: draft.amount, description: draft.description };
  const { amount, description } = mergeSlipHints(typed, slip, { accumulateAmount: true });
  const supplierLabel = draft.supplierLabel || slip.beneficiary;
  return { ...draft, amount, description, supplierLabel, date: slip.date || draft.date };
}

export function resolveSupplierBalanceAddDraft(
  draft: SupplierBalanceAddDraft,
  suppliers: readonly JsonRecord[],
): { readonly draft: SupplierBalanceAddDraft; readonly errors: readonly string[] } {
  const { supplierId, supplierLabel } = draft;
  if (supplierId || !supplierLabel) return { draft, errors: [] };
  const supplier = findSupplier(suppliers, supplierLabel);
  return supplier
    ? { draft: { ...draft, supplierId: supplier.id, supplierLabel: supplier.label }, errors: [] }
    : {
        draft,
        errors: [
          supplierClarificationMessage(suppliers, supplierLabel) ??
            `Sikupata supplier "${supplierLabel}". Chaguo: ${supplierMatchHints(suppliers)}`,
        ],
      };
}

export function draftMissingField({ supplierId, supplierLabel, amount = 0, date }: SupplierBalanceAddDraft) {
  if (!supplierId && !supplierLabel) return 'supplier';
  if (!(amount > 0)) return 'amount';
  return isValidDate(date) ? null : 'date';
}

export function promptForMissing(field: string): string {
  if (field === 'supplier') return 'Ni supplier gani? Mfano: QIM, SELCOM, PUMA.';
  return field === 'amount'
    ? 'Kiasi ni kipi? Mfano: 20000000, 2 milioni, au 500000.'
    : 'Eleza zaidi — supplier na kiasi.';
}

export function formatSupplierBalanceAddIntro(hints = ''): string {
  return [
    'Ongeza salio la supplier (manual balance entry):',
    '• Mfano: Add balance to QIM 20000000',
    '• Mfano: Ongeza salio SELCOM 2 milioni',
    ...(hints ? ['', `Suppliers: ${hints}`] : []),
  ].join('\n');
}

function entryFacts({ supplierLabel, amount = 0, date }: SupplierBalanceAddDraft): readonly string[] {
  return [
    `• Supplier: ${supplierLabel || '—'}`,
    `• Kiasi: TZS ${formatWhole(amount)}`,
    `• Tarehe: ${date || businessDay()}`,
  ];
}

export function formatSupplierBalanceAddSummary(draft: SupplierBalanceAddDraft): string {
  const description = draft.description?.trim();
  return [
    'Thibitisha kuongeza salio:',
    ...entryFacts(draft),
    ...(description ? [`• Maelezo: ${description}`] : []),
  ].join('\n');
}

export function formatSupplierBalanceAddSuccess(
  draft: SupplierBalanceAddDraft,
  availableAfter?: number | null,
): string {
  return [
    'Salio limeongezwa kwa mafanikio! / Balance added successfully.',
    '',
    ...entryFacts(draft),
    ...(typeof availableAfter === 'number' ? [`• Salio jipya (available): ${formatMoney(availableAfter)}`] : []),
  ].join('\n');
}
