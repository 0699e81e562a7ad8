/*
 * Describes to the shared money conversation how a supplier top-up is read, completed, shown and
 * booked. A draft starts from typed words or takes hints from a slip, and `resolve` matches its
 * names against the loaded lists to find the ids that booking sends. What is still missing is
 * asked for, then the summary asks for a yes. `executeSupplierTopup` submits the draft and words
 * the receipt.
 */
import { formatMoneyWhole } from '@/core/money/moneyText';
import { movementSubmission, TOPUP_PATHS } from '@/records/treasury/saveMovement';

import { asksForRecords } from '../../language/questionTests';
import { loadBanks } from '../../lists/moneyLists';
import { neededList } from '../../lists/neededList';
import { loadSuppliersForAssistant, supplierSearchHintFromLabel } from '../../lists/supplierLists';
import { askForRealDay, DAY_WORDS } from '../../reading/readReplyDate';
import type { Turn } from '../../turn/turn';
import { shillingAccounts } from '../accounts';
import { isAlreadyListed } from '../bookedAlike';
import { bookedFacts } from '../bookedFacts';
import type { SendOnce } from '../confirmAndPost';
import { moneyConversation } from '../moneyConversation';
import type { MoneyKind, Receipt } from '../moneyKind';
import { supplierNames } from '../suppliers';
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
import { topupOrder } from './topupOrder';

type Draft = SupplierTopupDraft;

const CONFIRM = 'Thibitisha? Jibu ndio (+ Face ID). Badilisha: "tarehe …" · "kiasi …" · benk/supplier.';

const kind: MoneyKind<Draft> = {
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
  loneWords: [...DAY_WORDS],
  isFor: 'kwenda',
  verbs: 'top.?up, ongez-, wek-, jaz-, add, deposit, hamish-, tum[ae], transfer, send, pelek-, lip-, pay',
  frames: [topupOrder],
  vocabulary: TOPUP_PHRASES,
  read: readTopupDraft,
  // Either form of the message may start a top-up, but a request for records comes first, even
  // where it has the words of one.
  starts: (turn) => !asksForRecords(turn) && (isSupplierTopupStart(turn.text) || isSupplierTopupStart(turn.words)),
  isBareStart: ({ text }) => isBareSupplierTopupStart(text),
  start: ({ text, words }) => startSupplierTopupDraft(text, words),
  merge: (draft, { text, words }) => mergeSupplierTopupFromText(draft, text, words),
  // `slipUri` is set last, so the draft points to this slip whatever the hints brought along.
  takeSlip: (draft, slip, slipUri) => ({ ...applySlipHintsToSupplierTopup(draft, slip), slipUri }),
  async resolve(draft, { options, words }) {
    const token = options.token ?? '';
    // With an id the supplier is settled and needs no search; else the label narrows the list that
    // is loaded.
    const search = draft.supplierId ? '' : supplierSearchHintFromLabel(draft.supplierLabel);
    // Only the side without an id is loaded, both at once where both lack one.
    const [suppliers, banks] = await Promise.all([
      draft.supplierId ? [] : neededList('suppliers', loadSuppliersForAssistant(token, search)),
      draft.fromAccountId ? [] : neededList('akaunti za benk', loadBanks(token)),
    ]);
    const resolved = resolveSupplierTopupDraft(draft, suppliers, banks, words);
    const { fromAccountId, fromAccountLabel, supplierId } = resolved.draft;
    const accounts = fromAccountId ? [] : shillingAccounts(banks, 'supplier-topups', fromAccountLabel);
    // The account comes before the supplier: while it is open, only accounts are suggested, and
    // the full supplier list isn't loaded.
    if (!fromAccountId) return { ...resolved, names: accounts, notes: [] };
    // `suppliers` may have only those that resemble the name, but we want to suggest others, too.
    const all = supplierId ? [] : await neededList('suppliers', loadSuppliersForAssistant(token));
    return { ...resolved, names: supplierNames(all, draft.supplierLabel), notes: [] };
  },
  missing: draftMissingField,
  // The intro stands above the bank question only if that is the first one; asked later, the
  // question comes alone. A date has its own text, which takes up the day that was given.
  prompt(field, { draft }, isFirst) {
    if (field === 'date') return askForRealDay(draft.date);
    const question = promptForMissing(field);
    return isFirst && field === 'bank' ? `${formatSupplierTopupIntro()}\n\n${question}` : question;
  },
  paidTo: ({ supplierLabel }) => supplierLabel,
  // `tellWhatIsLeft` finds the account's label by this id. As there is no `owed` here, it can tell
  // only of the account's balance, not of a debt.
  paidFrom: ({ fromAccountId }) => ({ accountId: fromAccountId }),
  // The draft calls its source `fromAccountId`; the check is given it as `accountId`.
  isBookedAlready: (draft, { options }) =>
    isAlreadyListed('supplier-topups', options.token ?? '', { ...draft, accountId: draft.fromAccountId }),
  summary: ({ draft }) => `${formatSupplierTopupSummary(draft)}\n\n${CONFIRM}`,
  deviceCheck: () => 'supplier_topup',
  post: executeSupplierTopup,
};

/**
 * A function declaration, so `kind` can name it further up. The label serves the title and the
 * messages only, while the booking itself goes by the ids.
 */
async function executeSupplierTopup(draft: Draft, { options }: Turn, sendOnce: SendOnce): Promise<Receipt<Draft>> {
  const { fromAccountId, supplierId, supplierLabel = 'supplier', date, description } = draft;
  // Rounded once, so that what is sent, the title and the receipt agree: 1,500.6 is 1,501 in all
  // three.
  const amount = Math.round(draft.amount ?? 0);
  const money = formatMoneyWhole(amount);
  const body = {
    from_account_id: fromAccountId,
    supplier_id: supplierId,
    amount,
    date,
    description: description?.trim() || 'Via Assistant',
  };
  const { record, isEarlier } = await sendOnce.submit({
    ...movementSubmission(options.token ?? '', TOPUP_PATHS, body),
    title: `${supplierLabel} · ${money}`,
  });
  // For an earlier booking the message is made from its record, not from this draft, which may
  // differ from it.
  if (isEarlier) return { message: bookedFacts(record, 'supplier-topups'), isEarlier };
  return {
    message: `Supplier topup imehifadhiwa! ${money} → ${supplierLabel}.`,
    suggestions: [`Salio la ${supplierLabel}?`, 'Fungua supplier topups'],
  };
}

export const supplierTopup = moneyConversation(kind);
