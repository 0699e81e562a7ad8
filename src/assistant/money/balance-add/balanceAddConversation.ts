import { fieldText } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { saveSupplierFundsEntry } from '@/records/suppliers/saveSupplierFundsEntry';
import { fetchSupplierFunds } from '@/records/suppliers/supplierFunds';

import { isQuestionMessage, isRecordViewRequest } from '../../language/questionChecks';
import { loadRequiredList } from '../../lists/loadRequiredList';
import { loadSuppliersForAssistant, supplierSearchHintFromLabel } from '../../lists/supplierLists';
import { invalidDateMessage, RELATIVE_DAY_WORDS } from '../../reading/readReplyDate';
import { keepOnlyParentDrafts } from '../../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { readCommandInPieces } from '../command-frame/readCommandInPieces';
import type { PossibleRecords } from '../command-frame/recordNames';
import type { SendOnce } from '../confirmAndPost';
import { formatBookedPayment } from '../formatBookedPayment';
import { createMoneyConversation, type MoneyConversation } from '../moneyConversation';
import type { BookingReceipt, MoneyConversationConfig } from '../moneyConversationConfig';
import { supplierNameSuggestions } from '../suppliers';
import { supplierTopupConversation } from '../topup/supplierTopupConversation';
import { balanceTransfer } from '../transfer/balanceTransfer';
import { balanceAddCommandFrame } from './balanceAddCommandFrame';
import {
  applySlipHintsToSupplierBalanceAdd,
  BALANCE_ADD_PHRASES,
  draftMissingField,
  formatSupplierBalanceAddIntro,
  formatSupplierBalanceAddSuccess,
  formatSupplierBalanceAddSummary,
  isBareSupplierBalanceAddStart,
  isSupplierBalanceAddStart,
  mergeSupplierBalanceAddDraftFromText,
  promptForMissing,
  readBalanceAddDraft,
  resolveSupplierBalanceAddDraft,
  type SupplierBalanceAddDraft,
  startSupplierBalanceAddDraft,
} from './balanceAddDraft';

type Draft = SupplierBalanceAddDraft;

const CONFIRM = 'Thibitisha? Jibu ndio / yes kuongeza salio (simu: Face ID / alama ya kidole), au ghairi.';

const kind: MoneyConversationConfig<Draft> = {
  slot: 'supplierBalanceAddDraft',
  action: 'supplier_balance_add',
  modules: ['supplier-balances'],
  texts: {
    signIn: 'Tafadhali ingia tena ili kuongeza salio la supplier.',
    refusal: 'Akaunti yako haina ruhusa ya kuongeza salio la supplier. Fungua Menu → Supplier Balances.',
    cancelled: 'Kuongeza salio kumeghairiwa.',
    failed: 'Imeshindikana kuongeza salio la supplier.',
    tellsDeviceCheck: true,
  },
  changeWords: ['kiasi', 'amount', 'tarehe', 'date', 'maelezo', 'note', 'supplier', 'kwa', 'to'],
  loneWords: [...RELATIVE_DAY_WORDS],
  isFor: 'kwa',
  verbs: 'ongez-, wek-, jaz-, add, top.?up, rekodi, andik-, ingiz-, record, enter, post',
  frames: [balanceAddCommandFrame],
  vocabulary: `${BALANCE_ADD_PHRASES}, opening`,
  read: readBalanceAddDraft,
  starts: (turn) =>
    !isRecordViewRequest(turn) &&
    (isSupplierBalanceAddStart(turn.normalizedText) || isSupplierBalanceAddStart(turn.typedText)),
  isBareStart: ({ typedText }) => isBareSupplierBalanceAddStart(typedText),
  start: ({ normalizedText, typedText }) => startSupplierBalanceAddDraft(normalizedText, typedText),
  merge: (draft, { normalizedText, typedText }) =>
    mergeSupplierBalanceAddDraftFromText(draft, normalizedText, typedText),
  takeSlip: (draft, slip, slipUri) => ({ ...applySlipHintsToSupplierBalanceAdd(draft, slip), slipUri }),
  async resolve(draft, { options }) {
    if (draft.supplierId) return { draft, errors: [], names: [], notes: [] };
    const search = supplierSearchHintFromLabel(draft.supplierLabel);
    const suppliers = await loadRequiredList('suppliers', loadSuppliersForAssistant(options.token ?? '', search));
    const resolved = resolveSupplierBalanceAddDraft(draft, suppliers);
    return {
      ...resolved,
      names: resolved.draft.supplierId ? [] : supplierNameSuggestions(suppliers, draft.supplierLabel),
      notes: [],
    };
  },
  missing: draftMissingField,
  prompt(field, { draft, names }, isFirst) {
    if (field === 'date') return invalidDateMessage(draft.date);
    const question = promptForMissing(field);
    if (field !== 'supplier') return question;
    const hints = names.join(', ');
    if (isFirst) return `${formatSupplierBalanceAddIntro(hints)}\n\n${question}`;
    return hints ? `${question}\n\nMfano wa suppliers: ${hints}` : question;
  },
  summary: ({ draft }) => `${formatSupplierBalanceAddSummary(draft)}\n\n${CONFIRM}`,
  isBeside: (sent, changed) => sent.supplierId !== changed.supplierId,
  deviceCheck: () => 'supplier_balance_add',
  post: executeSupplierBalanceAdd,
};

async function executeSupplierBalanceAdd(
  draft: Draft,
  { options }: Turn,
  sendOnce: SendOnce,
): Promise<BookingReceipt<Draft>> {
  const { supplierId = '', supplierLabel = '', date, description } = draft;
  const amount = Math.round(draft.amount ?? 0);
  const token = options.token ?? '';
  const entry = { amount, date, description: description?.trim() || 'Via Assistant', currency: 'TZS' } as const;
  const { record, isEarlier } = await sendOnce.book(`${supplierLabel} · ${formatMoneyWhole(amount)}`, (form) =>
    saveSupplierFundsEntry(token, form, supplierId, entry),
  );
  if (isEarlier) return { message: formatBookedPayment(record, 'supplier-balances'), isEarlier };
  // The cached list of suppliers still has the funds from before this entry.
  const funds = await fetchSupplierFunds(token, supplierId).catch(() => null);
  return {
    message: formatSupplierBalanceAddSuccess(draft, funds?.available_amount),
    suggestions: [`Salio la ${supplierLabel}?`, 'Fungua supplier balances', 'Fanya balance transfer'],
  };
}

const entries = createMoneyConversation(kind);

const LEADS_FROM = /\b(?:kutoka|toka|from|tumia|chukua|use|out of)\s+(?:(?:kwa|supplier|the)\s+)*$/i;

/**
 * If the user names a source, the entry becomes a top-up ("kutoka NMB", from the account NMB) or a transfer ("kutoka
 * Fundi", from the supplier Fundi).
 */
async function takeItFrom(turn: Turn): Promise<AssistantTurnResult | null> {
  const draft = entries.openIn(turn.session);
  // While we ask which supplier is meant, "ya Tunduma" (the one in Tunduma) is the answer.
  if (!draft?.supplierId || !draft.supplierLabel || !turn.typedText || isQuestionMessage(turn.typedText)) return null;
  const { words: said, pieces } = await readCommandInPieces(turn, turn.typedText);
  // "Yule supplier QIM" (that supplier QIM) only repeats who receives the money.
  const isReceiver = (party: PossibleRecords | undefined) =>
    party?.records.some(({ row, label }) => fieldText(row.id) === draft.supplierId || label === draft.supplierLabel);
  const others = pieces.flatMap((piece) =>
    piece.is === 'name' && !isReceiver(piece.named.supplier) && (piece.named.account || piece.named.supplier)
      ? piece
      : [],
  );
  const [source, another] = others;
  const isAccount = source?.named.account !== undefined;
  if (!source || another || !(isAccount || LEADS_FROM.test(said.slice(0, source.from)))) return null;
  const { supplierLabel, description } = draft;
  const name = said.slice(source.from, source.to);
  const amount = pieces.flatMap((piece) => (piece.is === 'amount' ? piece.value : []))[0] ?? draft.amount;
  const date = pieces.flatMap((piece) => (piece.is === 'day' ? piece.day : []))[0] ?? draft.date;
  const words = [
    isAccount ? `supplier topup kutoka benk ${name} kwenda supplier` : `balance transfer kutoka ${name} kwenda`,
    supplierLabel,
    amount && `kiasi ${amount}`,
    `tarehe ${date}`,
    description && `maelezo ${description}`,
  ]
    .filter(Boolean)
    .join(' ');
  const kindOfMoney = isAccount ? supplierTopupConversation : balanceTransfer;
  return (await kindOfMoney.readOrder({ ...turn, typedText: words, normalizedText: words })).answer(
    keepOnlyParentDrafts(turn.session),
  );
}

export const balanceAddConversation: MoneyConversation<Draft> = {
  ...entries,
  answer: async (turn) => (await takeItFrom(turn)) ?? entries.answer(turn),
  takes: async (turn) => (await takeItFrom(turn)) ?? entries.takes?.(turn) ?? null,
};
