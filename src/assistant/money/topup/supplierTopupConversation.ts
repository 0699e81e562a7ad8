/*
 * Sets up the conversation that moves money from a bank account to a supplier as a top-up. The
 * config below holds what is particular to top-ups, and `createMoneyConversation` makes the
 * exported conversation from it. Text and slips fill a draft, `resolve` adds ids and offers names
 * for whatever is still open, and the summary puts the result before the user. Posting turns that
 * draft into one submission and answers with a receipt, or with the facts of an earlier booking.
 */
import { formatMoneyWhole } from '@/core/money/moneyText';
import { buildMovementSubmission, TOPUP_PATHS } from '@/records/treasury/buildMovementSubmission';

import { isRecordViewRequest } from '../../language/questionChecks';
import { loadRequiredList } from '../../lists/loadRequiredList';
import { loadBanks } from '../../lists/moneyLists';
import { loadSuppliersForAssistant, supplierSearchHintFromLabel } from '../../lists/supplierLists';
import { invalidDateMessage, RELATIVE_DAY_WORDS } from '../../reading/readReplyDate';
import type { Turn } from '../../turn/turn';
import { shillingAccountSuggestions } from '../accounts';
import type { SendOnce } from '../confirmAndPost';
import { formatBookedPayment } from '../formatBookedPayment';
import { hasDuplicatePayment } from '../hasDuplicatePayment';
import { createMoneyConversation } from '../moneyConversation';
import type { BookingReceipt, MoneyConversationConfig } from '../moneyConversationConfig';
import { supplierNameSuggestions } from '../suppliers';
import { topupCommandFrame } from './topupCommandFrame';
import {
  applySlipHintsToSupplierTopup,
  draftMissingField,
  formatSupplierTopupIntro,
  formatSupplierTopupSummary,
  isBareSupplierTopupStart,
  isSupplierTopupStart,
  mergeSupplierTopupFromText,
  promptForMissing,
  readTopupDraft,
  resolveSupplierTopupDraft,
  type SupplierTopupDraft,
  startSupplierTopupDraft,
  TOPUP_PHRASES,
} from './topupDraft';

type Draft = SupplierTopupDraft;

const CONFIRM = 'Thibitisha? Jibu ndio (+ Face ID). Badilisha: "tarehe …" · "kiasi …" · benk/supplier.';

const kind: MoneyConversationConfig<Draft> = {
  slot: 'supplierTopupDraft',
  action: 'supplier_topup',
  modules: ['supplier-topups'],
  texts: {
    signIn: 'Tafadhali ingia tena.',
    refusal: 'Huna ruhusa ya supplier topup.',
    cancelled: 'Supplier topup imeghairiwa.',
    failed: 'Imeshindikana.',
  },
  changeWords: [
    ...['kiasi', 'amount', 'tarehe', 'date', 'maelezo', 'note', 'benk', 'bank', 'akaunti', 'supplier'],
    ...['kutoka', 'from', 'kwenda', 'to'],
  ],
  loneWords: [...RELATIVE_DAY_WORDS],
  isFor: 'kwenda',
  verbs: 'top.?up, ongez-, wek-, jaz-, add, deposit, hamish-, tum[ae], transfer, send, pelek-, lip-, pay',
  frames: [topupCommandFrame],
  vocabulary: TOPUP_PHRASES,
  read: readTopupDraft,
  // Without the first test, a request to see top-ups could open a new draft because it has the
  // same words.
  starts: (turn) =>
    !isRecordViewRequest(turn) && (isSupplierTopupStart(turn.normalizedText) || isSupplierTopupStart(turn.typedText)),
  isBareStart: ({ normalizedText }) => isBareSupplierTopupStart(normalizedText),
  start: ({ normalizedText, typedText }) => startSupplierTopupDraft(normalizedText, typedText),
  merge: (draft, { normalizedText, typedText }) => mergeSupplierTopupFromText(draft, normalizedText, typedText),
  // The hints are merged into the draft first and the slip's own address after them, so that this
  // one wins.
  takeSlip: (draft, slip, slipUri) => ({ ...applySlipHintsToSupplierTopup(draft, slip), slipUri }),
  async resolve(draft, { options, typedText }) {
    const token = options.token ?? '';
    // An empty search goes with a supplier that is already known; the list isn't loaded then.
    const search = draft.supplierId ? '' : supplierSearchHintFromLabel(draft.supplierLabel);
    // A draft with a supplier but no account loads only the banks and passes an empty supplier
    // list on. Whatever has an id isn't looked up again.
    const [suppliers, banks] = await Promise.all([
      draft.supplierId ? [] : loadRequiredList('suppliers', loadSuppliersForAssistant(token, search)),
      draft.fromAccountId ? [] : loadRequiredList('akaunti za benk', loadBanks(token)),
    ]);
    // From here on the ids are read from `resolved.draft`, as this reply may have settled what
    // `draft` still lacked.
    const resolved = resolveSupplierTopupDraft(draft, suppliers, banks, typedText);
    const { fromAccountId, fromAccountLabel, supplierId } = resolved.draft;
    const accounts = fromAccountId ? [] : shillingAccountSuggestions(banks, 'supplier-topups', fromAccountLabel);
    // One question at a time: with both sides open, accounts are offered now, and suppliers once
    // `fromAccountId` is set.
    if (!fromAccountId) return { ...resolved, names: accounts, notes: [] };
    // `suppliers` may have only those that resemble the name, but we want to suggest others, too.
    const all = supplierId ? [] : await loadRequiredList('suppliers', loadSuppliersForAssistant(token));
    return { ...resolved, names: supplierNameSuggestions(all, draft.supplierLabel), notes: [] };
  },
  missing: draftMissingField,
  // Asking for a date passes on what the draft has as its day, so the answer can refer to it.
  // `isFirst` keeps the intro from being repeated above a bank question that comes later.
  prompt(field, { draft }, isFirst) {
    if (field === 'date') return invalidDateMessage(draft.date);
    const question = promptForMissing(field);
    return isFirst && field === 'bank' ? `${formatSupplierTopupIntro()}\n\n${question}` : question;
  },
  paidTo: ({ supplierLabel }) => supplierLabel,
  // The key has to be `accountId`: that is where `tellWhatIsLeft` looks for the source whose
  // balance it tells.
  paidFrom: ({ fromAccountId }) => ({ accountId: fromAccountId }),
  // The whole draft goes along, with its source account added under the name `accountId`.
  isBookedAlready: (draft, { options }) =>
    hasDuplicatePayment('supplier-topups', options.token ?? '', { ...draft, accountId: draft.fromAccountId }),
  summary: ({ draft }) => `${formatSupplierTopupSummary(draft)}\n\n${CONFIRM}`,
  deviceCheck: () => 'supplier_topup',
  post: executeSupplierTopup,
};

/**
 * Expects a draft whose ids are settled: they go into the body as they are, with no check here.
 * The default label is only for the texts and never reaches the body.
 */
async function executeSupplierTopup(
  draft: Draft,
  { options }: Turn,
  sendOnce: SendOnce,
): Promise<BookingReceipt<Draft>> {
  const { fromAccountId, supplierId, supplierLabel = 'supplier', date, description } = draft;
  // 250,000.4 is sent as 250,000, and the title and receipt show that same figure. An amount that
  // isn't there counts as 0.
  const amount = Math.round(draft.amount ?? 0);
  const money = formatMoneyWhole(amount);
  // `||` rather than `??`, since a description of nothing but spaces is trimmed to an empty string
  // and has to get the default, too.
  const body = {
    from_account_id: fromAccountId,
    supplier_id: supplierId,
    amount,
    date,
    description: description?.trim() || 'Via Assistant',
  };
  // `title` follows the spread, so it replaces one that the built submission may have.
  const { record, isEarlier } = await sendOnce.submit({
    ...buildMovementSubmission(options.token ?? '', TOPUP_PATHS, body),
    title: `${supplierLabel} · ${money}`,
  });
  // Nothing new was booked in this case, so the message that a top-up was saved must not be
  // reached.
  if (isEarlier) return { message: formatBookedPayment(record, 'supplier-topups'), isEarlier };
  return {
    message: `Supplier topup imehifadhiwa! ${money} → ${supplierLabel}.`,
    suggestions: [`Salio la ${supplierLabel}?`, 'Fungua supplier topups'],
  };
}

export const supplierTopupConversation = createMoneyConversation(kind);
