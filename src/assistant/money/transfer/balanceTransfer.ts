/*
 * Moves funds from one supplier to another by way of a chat conversation. `kind` holds the steps
 * that createMoneyConversation is given: a message starts or changes a draft, resolving finds the
 * suppliers, and questions fill the gaps. The payer's funds are checked for the summary, and the
 * transfer is then booked through `sendOnce`. The booked transfer is handed back as
 * `lastBalanceTransfer`, from which its files can be made later.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { fetchSupplierFunds } from '@/records/suppliers/supplierFunds';
import { buildTransferSubmission } from '@/records/treasury/buildTransferSubmission';
import { balanceTransferSubmitSpec, clearBalanceTransferSubmissionId } from '@/records/treasury/unconfirmedTransfer';

import { createStartPhraseRegex } from '../../language/phrases';
import { loadRequiredList } from '../../lists/loadRequiredList';
import { loadSuppliersForAssistant, loadSuppliersForBalanceTransfer } from '../../lists/supplierLists';
import { readNote } from '../../reading/readNote';
import { readReplyAmount } from '../../reading/readReplyAmount';
import { invalidDateMessage, isValidDate, RELATIVE_DAY_WORDS } from '../../reading/readReplyDate';
import type { Turn } from '../../turn/turn';
import type { SendOnce } from '../confirmAndPost';
import { createMoneyConversation } from '../moneyConversation';
import type { BookingReceipt, MoneyConversationConfig, ResolvedDraft } from '../moneyConversationConfig';
import { supplierNameSuggestions } from '../suppliers';
import { isTransferFromBank } from '../topup/topupDraft';
import {
  buildLastBalanceTransferRecord,
  exportBalanceTransferRecord,
  formatBalanceTransferSuccessMessage,
  transferFacts,
} from './lastBalanceTransfer';
import { transferCommandFrame } from './transferCommandFrame';
import {
  applySlipHintsToTransfer,
  type BalanceTransferDraft,
  draftMissingField,
  formatBalanceTransferIntro,
  formatDraftSummary,
  markReceiver,
  mergeDraftFromText,
  OWN_COMPANY,
  promptForMissing,
  readTransferDraft,
  resolveDraftSuppliers,
  startBalanceTransferDraft,
  swapTransferSides,
  withDefaultPayer,
} from './transferDraft';
import { isBareBalanceTransferStart, isTransferRequest } from './transferStart';

type Draft = BalanceTransferDraft;

const CONFIRM = [
  'Thibitisha? Jibu ndio / yes kufanya transfer (simu: Face ID / alama ya kidole), au ghairi.',
  'Badilisha tarehe: "tarehe 2026-05-20" au "leo". Pakia slip kwa kiasi (kitufe cha picha).',
  'Unaweza kuongeza maelezo: maelezo: …',
].join('\n');
const VOUCHER_COMES =
  'Voucher PDF inatayarishwa — share screen itaonekana hivi karibuni (au andika "Export voucher PDF").';
/**
 * Shown when the books returned an earlier transfer that matches this one, so nothing new was
 * recorded.
 */
const EQUAL_ONE =
  'Transfer hii haijarekodiwa, kwa sababu tayari kuna nyingine yenye suppliers, kiasi na tarehe hiyo hiyo.';
const CHANGE_IT = 'Kama yako ni nyingine, badilisha kiasi au tarehe. Kama ni hiyo hiyo, andika ghairi.';
const AFTER_SUCCESS = ['Export voucher PDF', 'Export Excel', 'Fungua balance transfers', 'Salio la SELCOM?'];

const MOVES = createStartPhraseRegex('hamisha, transfer');
/** Phrases that swap the two suppliers. */
const TURNS = createStartPhraseRegex(
  'geuza, igeuze, ni kinyume, kinyume, reverse, swap, the other way round, other way round, wrong way round, the wrong way round, turn it round, umegeuza, umekosea upande',
);

/** "Geuza, Kibaha ndio anatoa" (swap them, Kibaha pays), but not "reverse 50000 of it" */
const turns = (words: string) => TURNS.test(words) && readReplyAmount(words) === null && !words.includes('?');

const kind: MoneyConversationConfig<Draft> = {
  slot: 'balanceTransferDraft',
  action: 'balance_transfer',
  modules: ['bank-transfers'],
  texts: {
    signIn: 'Tafadhali ingia tena ili kufanya balance transfer.',
    refusal: 'Akaunti yako haina ruhusa ya balance transfer. Fungua Menu → Balance Transfers ikiwa una access.',
    cancelled: 'Balance transfer imeghairiwa. Unaweza kuanza tena wakati wowote.',
    failed: 'Balance transfer imeshindikana.',
  },
  changeWords: ['kiasi', 'amount', 'tarehe', 'date', 'kutoka', 'from', 'kwenda', 'to', 'maelezo', 'note'],
  loneWords: [...RELATIVE_DAY_WORDS],
  isFor: 'kwenda',
  verbs: 'hamisha, hamisheni, rudish-, rejesh-, transfer, move, shift, hamish-, tum[ae], send, pelek-, lip-, pay',
  frames: [transferCommandFrame],
  // If the user hasn't said who pays, and names "SELCOM" and then "PUMA", SELCOM may be the one that pays.
  mayMean: ({ fromSupplierLabel, toSupplierLabel }, name) =>
    fromSupplierLabel === OWN_COMPANY && toSupplierLabel ? [`kutoka ${toSupplierLabel} kwenda ${name}`] : [],
  vocabulary:
    'balance transfer, hamisha salio, uhamisho, uhamishaji, tuma, transfer, supplier, funds, receiver, mpokeaji',
  read: readTransferDraft,
  starts({ normalizedText, typedText }) {
    // The amount is looked for without the note, so a number in the note doesn't make the message
    // a transfer.
    const { rest } = readNote(typedText);
    // "Hamisha 300000 kutoka benk Fuel float kwenda Gurudumu" begins like a transfer, but the
    // money comes from a bank account, so it's left to the top-up. This has to come before the
    // tests below, which look at similar words.
    if (isTransferFromBank(rest)) return false;
    const hasAmount = readReplyAmount(rest) !== null;
    // Only a message with an amount that begins with "hamisha" or "transfer" goes through
    // markReceiver. Both forms of the text are treated alike, so that isTransferRequest compares
    // like with like.
    const plain = (request: string) => (hasAmount && MOVES.test(request) ? markReceiver(request) : request);
    return (
      isBareBalanceTransferStart(normalizedText) ||
      isTransferRequest({ normalizedText: plain(normalizedText), typedText: plain(rest) }, hasAmount)
    );
  },
  start: ({ normalizedText, typedText }) => startBalanceTransferDraft(normalizedText, typedText),
  merge: (draft, { normalizedText, typedText }) => mergeDraftFromText(draft, normalizedText, typedText),
  takeSlip: applySlipHintsToTransfer,
  paidTo: ({ toSupplierLabel }) => toSupplierLabel,
  adjusts: (_, words) => turns(words),
  // A swap uses nothing else from the message. That's why `turns` refuses messages with an amount
  // or a question mark, whose content would be lost here.
  own: async (draft, { typedText }) => (turns(typedText) ? { draft: swapTransferSides(draft) } : null),
  async resolve(typed, { options }) {
    // `typed` is kept beside the draft with the default payer, because the end of this method must
    // know whether the user named a payer.
    const draft = withDefaultPayer(typed);
    const token = options.token ?? '';
    // With both ids set there's nothing to look up, so the supplier list isn't loaded again on
    // each reply.
    const isKnown = draft.fromSupplierId && draft.toSupplierId;
    const suppliers = isKnown ? [] : await loadRequiredList('suppliers', loadSuppliersForBalanceTransfer(token, draft));
    const resolved = resolveDraftSuppliers(draft, suppliers);
    const giver = resolved.draft.fromSupplierId;
    const { fromSupplierLabel, toSupplierLabel, toSupplierId } = resolved.draft;
    // Suggestions are for the side that's still open. Once the payer is found, they are for the
    // receiver and leave out the payer, who can't be both. Until then they resemble the payer's
    // name.
    const namesIn = (rows: readonly JsonRecord[]) =>
      giver
        ? supplierNameSuggestions(rows, toSupplierId ? '' : toSupplierLabel).filter(
            (name) => name !== fromSupplierLabel,
          )
        : supplierNameSuggestions(rows, fromSupplierLabel);
    const isUnclear = resolved.errors.length > 0;
    // If a name wasn't found, the list that's already loaded is tried first. The second list is
    // loaded only if that gives no names, or if no receiver has been named yet. A clear draft with
    // a receiver costs no extra request.
    let names = isUnclear ? namesIn(suppliers) : [];
    if (names.length === 0 && (isUnclear || !toSupplierLabel)) {
      names = namesIn(await loadRequiredList('suppliers', loadSuppliersForAssistant(token)));
    }
    // `slice(1)` below drops the first error, which would complain about a payer the user never
    // named. It relies on resolveDraftSuppliers putting the payer's error before the receiver's.
    const found = { ...resolved, names, notes: [] };
    // The company pays by default. If it isn't among the suppliers, we ask who pays.
    return giver || typed.fromSupplierLabel
      ? found
      : { ...found, draft: { ...found.draft, fromSupplierLabel: undefined }, errors: found.errors.slice(1) };
  },
  // The date is checked last, once draftMissingField has nothing more to ask for.
  missing: (draft) => draftMissingField(draft) ?? (isValidDate(draft.date) ? null : 'date'),
  prompt(field, { draft, names }, isFirst) {
    if (field === 'date') return invalidDateMessage(draft.date);
    const question = promptForMissing(field);
    // The first question comes with the intro, which already contains the names, so they aren't
    // added a second time. A first question about the amount goes without the intro, as the
    // suppliers are known by then.
    if (isFirst && field !== 'amount') return `${formatBalanceTransferIntro(names.join(', '))}\n\n${question}`;
    return names.length > 0 ? `${question}\n\nMfano wa suppliers: ${names.join(', ')}` : question;
  },
  lastCheck: checkFunds,
  // Empty parts are removed before joining, so a summary without notes has no gap in the middle.
  summary: ({ draft, notes }) => [formatDraftSummary(draft), notes.join('\n'), CONFIRM].filter(Boolean).join('\n\n'),
  deviceCheck: () => 'balance_transfer',
  post: executeBalanceTransfer,
};

/** Checks the current funds of the supplier who pays. If they can't be loaded, the summary doesn't mention them. */
async function checkFunds(at: ResolvedDraft<Draft>, { options }: Turn): Promise<ResolvedDraft<Draft>> {
  const { draft } = at;
  const { fromSupplierId = '', fromSupplierLabel: from = '', toSupplierLabel: to = '', amount = 0 } = draft;
  const funds = await fetchSupplierFunds(options.token ?? '', fromSupplierId).catch(() => null);
  // Null means that the funds are unknown, and the transfer may go on. Zero is kept as a real
  // balance, so any amount above it is refused.
  const available = funds?.available_amount ?? null;
  // An amount equal to the funds is allowed: 500,000 out of 500,000 leaves 0.
  if (available !== null && amount > available) {
    const error = `${from} ina ${formatMoneyWhole(available)} tu. Punguza kiasi au chagua supplier mwingine wa kutoa.`;
    // The user can now name another supplier. A new amount is tried with the same one.
    return { ...at, draft: { ...draft, fromSupplierId: undefined }, errors: [error] };
  }
  const left =
    available !== null && `${from} baada ya transfer: ${formatMoneyWhole(available - amount)} (salio linalobaki).`;
  // With unknown funds `left` is false and is dropped, so only the line about the receiver
  // remains.
  return { ...at, notes: [left, `${to} itapokea ${formatMoneyWhole(amount)}.`].flatMap((note) => note || []) };
}

async function executeBalanceTransfer(
  draft: Draft,
  { options }: Turn,
  sendOnce: SendOnce,
): Promise<BookingReceipt<Draft>> {
  const token = options.token ?? '';
  // Amount and description are settled once here. The submission, the clearing of its id and the
  // comparison with the booked record all use these values, so they must not be worked out
  // separately.
  const transfer = {
    fromId: draft.fromSupplierId ?? '',
    toId: draft.toSupplierId ?? '',
    amount: Math.round(draft.amount ?? 0),
    date: draft.date,
    description: draft.description?.trim() || 'Via Assistant',
  };
  const title = `${draft.fromSupplierLabel} → ${draft.toSupplierLabel} · ${formatMoneyWhole(transfer.amount)}`;
  const booked = await sendOnce.submit({ ...(await buildTransferSubmission(token, transfer, new Set())), title });
  // Reached only after `submit` has returned. If it throws, the submission's id isn't cleared. The
  // clearing isn't awaited, so it doesn't delay the answer.
  void clearBalanceTransferSubmissionId(balanceTransferSubmitSpec(transfer));
  // The record prefers what the books returned to what the draft says, so after an earlier booking
  // it describes that one.
  const last = buildLastBalanceTransferRecord(booked.record, draft);
  if (booked.isEarlier) {
    // Tells apart two cases of an earlier booking. If the draft says 700,000 and the books hold
    // 500,000, the user is shown the held transfer as the result. If they're equal, this may be a
    // second, intended transfer, so the draft is handed back as `rest` and the user can change or
    // cancel it.
    const isEqual =
      last.amount === transfer.amount && last.date === transfer.date && last.toSupplierId === transfer.toId;
    const held = transferFacts(last).join('\n');
    return isEqual
      ? {
          message: `${EQUAL_ONE}\n\n${held}\n\n${CHANGE_IT}`,
          rest: draft,
          suggestions: ['ghairi', 'Export voucher PDF', 'Fungua balance transfers'],
          last: { lastBalanceTransfer: last },
        }
      : { message: held, last: { lastBalanceTransfer: last }, isEarlier: true };
  }
  // Not awaited, so the success message doesn't wait for the PDF. A failed export returns an
  // outcome that's ignored here, and the booking still counts as done.
  void exportBalanceTransferRecord(token, last, 'voucher_pdf');
  return {
    message: formatBalanceTransferSuccessMessage(last, VOUCHER_COMES),
    suggestions: AFTER_SUCCESS,
    last: { lastBalanceTransfer: last },
  };
}

export const balanceTransfer = createMoneyConversation(kind);
