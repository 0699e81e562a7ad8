/*
 * Plugs personal expenses and revenues into the shared money conversation and books the confirmed
 * draft. The configuration object decides which texts start it, turns them into drafts, loads the
 * lists to resolve names, and supplies the prompts, the summary and the final posting. The kind
 * held in the draft selects module, device check and request fields, and it may change while the
 * conversation runs. A second way in takes a text with just an owner's name and replays it as a
 * personal expense.
 */
import { formatMoneyWhole } from '@/core/money/moneyText';
import { buildPersonalSubmission } from '@/records/expenses/personal/savePersonalRecord';
import { findTruckOwnerById } from '@/records/matching/truckOwners';

import { canAccessModule } from '../../actions/moduleAccess';
import { beginsWithCommand } from '../../language/commandWords';
import { isQuestionMessage, isRecordViewRequest } from '../../language/questionChecks';
import { loadRequiredList } from '../../lists/loadRequiredList';
import { loadBanks, loadOwners } from '../../lists/moneyLists';
import { loadSuppliersForAssistant, supplierSearchHintFromLabel } from '../../lists/supplierLists';
import { readReplyAmount } from '../../reading/readReplyAmount';
import { invalidDateMessage, RELATIVE_DAY_WORDS } from '../../reading/readReplyDate';
import { readYesOrNo } from '../../reading/readYesOrNo';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { accountNameSuggestions, shillingAccountSuggestions } from '../accounts';
import type { SendOnce } from '../confirmAndPost';
import { readCorrection } from '../corrections';
import { formatBookedPayment } from '../formatBookedPayment';
import { createMoneyConversation } from '../moneyConversation';
import type { BookingReceipt, MoneyConversationConfig } from '../moneyConversationConfig';
import { supplierNameSuggestions } from '../suppliers';
import { withPlateCompletion } from '../withPlateCompletion';
import { findOwnerByTruck } from './findOwnerByTruck';
import { buildLastPersonalFinanceRecord, PERSONAL_RECORD_SUGGESTIONS } from './lastPersonalFinance';
import {
  mentionsTruckOwner,
  ownerNameSuggestions,
  parseBareTruckOwnerLabel,
  splitOwnerLabelUsingOwners,
} from './ownerNames';
import {
  applySlipHintsToPersonalFinance,
  draftMissingField,
  findMissingName,
  formatPersonalFinanceIntro,
  formatPersonalFinanceSummary,
  mergePersonalFinanceFromText,
  PERSONAL_PHRASES,
  type PersonalFinanceDraft,
  promptForMissing,
  readPersonalDraft,
  readPersonalFinanceKind,
  resolvePersonalFinanceDraft,
  startPersonalFinanceDraft,
} from './personalDraft';
import { personalExpenseCommandFrame, personalRevenueCommandFrame } from './personalFinanceCommandFrames';
import {
  isBarePersonalFinanceStart,
  isBarePersonalRevenueStart,
  isPersonalFinanceStart,
  mentionsPersonalFinance,
} from './personalStart';

type Draft = PersonalFinanceDraft;

/**
 * Each kind has its own module. `moduleOf` picks the one for a draft, while `isOwnerOnlyRequest`
 * is content with access to either.
 */
const MODULES = ['personal-expenses', 'personal-revenues'] as const;
const CONFIRM = [
  'Thibitisha? Jibu ndio (+ Face ID), au badilisha kiasi/tarehe/chanzo/maelezo kabla ya ndio.',
  'Mfano: "tarehe 2026-05-20" · "kiasi 600000" · "kutoka supplier PUMA" · "maelezo diesel na toll"',
].join('\n');

function moduleOf({ kind }: Pick<Draft, 'kind'>): (typeof MODULES)[number] {
  return kind === 'revenue' ? 'personal-revenues' : 'personal-expenses';
}

/**
 * This `kind` is the configuration. Inside `moduleOf`, `paidFrom`, `deviceCheck` and
 * `executePersonalFinance` the same name means the draft's expense or revenue.
 */
const kind: MoneyConversationConfig<Draft> = {
  slot: 'personalFinanceDraft',
  action: 'personal_finance',
  modules: MODULES,
  moduleOf,
  texts: {
    signIn: 'Tafadhali ingia tena.',
    refusal: 'Huna ruhusa ya personal expense/revenue.',
    cancelled: 'Personal finance imeghairiwa.',
    failed: 'Imeshindikana.',
  },
  changeWords: [
    ...[
      'kiasi',
      'amount',
      'tarehe',
      'date',
      'maelezo',
      'note',
      'kutoka',
      'from',
      'supplier',
      'benk',
      'bank',
      'akaunti',
    ],
    ...['mmiliki', 'truck owner', 'owner', 'kwa', 'to', 'chanzo'],
  ],
  loneWords: ['wasambazaji', 'account', 'revenue', 'expense', ...RELATIVE_DAY_WORDS],
  isFor: 'mmiliki',
  verbs:
    'lip-, mpe, mpatie, give, pay, tum[ae], send, to-, personal.expenses?, expenses?, gharama, matumizi, personal.revenues?, revenues?, mapato',
  frames: [personalExpenseCommandFrame, personalRevenueCommandFrame],
  vocabulary: `${PERSONAL_PHRASES}, ongeza, ingiza, add, enter, put, mwenye, gari, lori`,
  // "Ni mapato yake" only states the kind, so nothing is left over from it. Other words come back
  // unchanged.
  besides: (words) => (readPersonalFinanceKind(words) ? '' : words),
  adjusts: (_, words) => readPersonalFinanceKind(readCorrection(words).meant) !== null,
  read: readPersonalDraft,
  starts(turn) {
    const { normalizedText, typedText } = turn;
    // "Gharama za mmiliki" (an owner's expenses) without an amount asks for a list.
    const isMeant = mentionsPersonalFinance(normalizedText) || readReplyAmount(typedText) !== null;
    // One of the two forms of the text is enough. "Gharama mmiliki 50000" starts a draft because
    // of its amount, although it contains none of the exact phrases.
    return (
      isMeant &&
      !isRecordViewRequest(turn) &&
      (isPersonalFinanceStart(normalizedText) || isPersonalFinanceStart(typedText))
    );
  },
  isBareStart: ({ normalizedText }) =>
    isBarePersonalFinanceStart(normalizedText) || isBarePersonalRevenueStart(normalizedText),
  // The kind is read from the normalized text, but names and numbers come from what was typed. No
  // owner id is passed, since `resolve` works out the default owner.
  start: ({ normalizedText, typedText }) => startPersonalFinanceDraft(normalizedText, undefined, typedText),
  merge: (draft, { normalizedText, typedText }) => mergePersonalFinanceFromText(draft, normalizedText, typedText),
  takeSlip: (draft, slip, slipUri) => ({ ...applySlipHintsToPersonalFinance(draft, slip), slipUri }),
  own: otherOwner,
  async resolve(draft, { options, typedText }) {
    const token = options.token ?? '';
    const { ownerId, sourceKind, accountId, supplierId, supplierLabel } = draft;
    const isBank = sourceKind === 'bank';
    // A supplier name without an id may turn out to be an account, so `resolveSource` needs the
    // accounts as well.
    const mayBeBank = supplierLabel !== undefined && !supplierId;
    // The fallback must be the default supplier of `resolvePersonalFinanceDraft`, or that supplier
    // might not be in the loaded list.
    const search = supplierSearchHintFromLabel(supplierLabel, 'Qim');
    // Loads side by side just what the draft still needs; a known id makes its list unnecessary.
    // The accounts are required if a bank was chosen. If they only serve to check a supplier's
    // name, a failed load counts as no accounts and doesn't stop the turn.
    const [{ owners, isComplete }, banks, suppliers] = await Promise.all([
      ownerId ? { owners: [], isComplete: false } : loadRequiredList('truck owners', loadOwners(token)),
      isBank && !accountId
        ? loadRequiredList('akaunti za benk', loadBanks(token))
        : mayBeBank
          ? loadBanks(token).catch(() => [])
          : [],
      isBank || supplierId ? [] : loadRequiredList('suppliers', loadSuppliersForAssistant(token, search)),
    ]);
    // If users who are truck owners name nobody, the record is for themselves.
    const isOwner = isComplete && findTruckOwnerById(owners, options.userId ?? '') !== null;
    // Stays undefined if the draft has an `ownerId`, because `isComplete` is then false and no
    // owners were loaded.
    const defaultOwnerId = isOwner ? options.userId : undefined;
    const resolved = resolvePersonalFinanceDraft(draft, { suppliers, banks, owners, defaultOwnerId, words: typedText });
    const found = resolved.draft;
    const named = found.accountLabel;
    // Revenue may go into an account in any currency, but an expense from a dollar account is
    // refused, so only shilling accounts are suggested for it.
    const accounts =
      found.kind === 'revenue'
        ? accountNameSuggestions(banks, named)
        : shillingAccountSuggestions(banks, moduleOf(found), named);
    const names = {
      owner: ownerNameSuggestions(owners, splitOwnerLabelUsingOwners(found.ownerLabel ?? '', owners).owner),
      bank: accounts,
      supplier: supplierNameSuggestions(suppliers, found.supplierLabel),
    };
    // `mergePersonalFinanceFromText` uses the same function to decide what a loose reply means.
    // Suggestions for another field would be read as the wrong name.
    const asked = findMissingName(found);
    return { ...resolved, names: asked ? names[asked] : [], notes: [] };
  },
  // The owner is required even though `resolve` may supply a default, since users who aren't
  // owners themselves get none.
  missing: (draft) => draftMissingField(draft, true),
  prompt(field, { draft }, isFirst) {
    // A draft has a date from the start, so "date" means an invalid one, and the message shows it.
    if (field === 'date') return invalidDateMessage(draft.date);
    const question = promptForMissing(field, draft.kind);
    // The introduction appears once, and not if just the amount is lacking, as the user then
    // already knows how to phrase the request.
    return isFirst && field !== 'amount' ? `${formatPersonalFinanceIntro(draft.kind)}\n\n${question}` : question;
  },
  summary: ({ draft }) => `${formatPersonalFinanceSummary(draft)}\n\n${CONFIRM}`,
  isBeside: (sent, changed) => sent.kind !== changed.kind,
  // Revenue takes no money out of an account or supplier, so there is no payer to report.
  paidFrom: ({ kind, accountId, supplierId }) => (kind === 'revenue' ? {} : { accountId, supplierId }),
  deviceCheck: ({ kind }) => (kind === 'revenue' ? 'personal_revenue' : 'personal_expense'),
  post: executePersonalFinance,
};

export async function isKnownOwnerName({ typedText, options }: Pick<Turn, 'typedText' | 'options'>): Promise<boolean> {
  // Accepts two to five words of letters, apostrophes, dots and hyphens: "Esther Swai" passes,
  // "Esther" and "kiasi 600000" don't. This comes before loading, so that most replies don't need
  // the owners.
  if (readYesOrNo(typedText) !== null || !/^[a-z'.-]+(?: [a-z'.-]+){1,4}$/i.test(typedText)) return false;
  const known = await loadOwners(options.token ?? '').catch(() => null);
  return known !== null && mentionsTruckOwner(typedText, known.owners);
}

/** A name after the summary, such as "Esther Swai", replaces the owner. It isn't a note. */
async function otherOwner(draft: Draft, { typedText, options }: Turn) {
  // The typed owner wasn't found or wasn't clear, so the reply may point to the owner through a
  // truck.
  const isAsked = draft.ownerLabel !== undefined && draft.ownerId === undefined;
  const ownerLabel = isAsked ? await findOwnerByTruck(draft.ownerLabel, typedText, options.token ?? '') : null;
  // Only the label changes. The id is still undefined, so `resolveOwner` looks the new label up.
  if (ownerLabel) return { draft: { ...draft, ownerLabel } };
  const name = readCorrection(typedText).meant;
  // Applies once an owner is settled; before that, `mergePersonalFinanceFromText` reads a loose
  // name as the owner anyway. Null means that the reply doesn't change the owner here.
  const isOther = draft.ownerId !== undefined && (await isKnownOwnerName({ typedText: name, options }));
  return isOther ? { draft: { ...draft, ownerLabel: name, ownerId: undefined } } : null;
}

/**
 * Expects a draft that has been resolved and has no missing field: the ids go into the request
 * without another check.
 */
async function executePersonalFinance(
  draft: Draft,
  { options }: Turn,
  sendOnce: SendOnce,
): Promise<BookingReceipt<Draft>> {
  const { kind, ownerId, ownerLabel, supplierId, accountId, date, description, reference } = draft;
  const isRevenue = kind === 'revenue';
  const amount = Math.round(draft.amount ?? 0);
  const money = formatMoneyWhole(amount);
  // Exactly one of `supplier_id` and `account_id` is sent, and the supplier wins if its id is set.
  // The reference is sent only if there is no description: with reference "A12" the text becomes
  // "Via Assistant · A12".
  const body = {
    owner_id: ownerId,
    amount,
    description: description?.trim() || ['Via Assistant', reference?.trim()].filter(Boolean).join(' · '),
    ...(supplierId ? { supplier_id: supplierId } : { account_id: accountId }),
    [isRevenue ? 'revenue_date' : 'expense_date']: date,
  };
  // The id comes from `sendOnce`, not from here, so that a repeated confirmation refers to the
  // same record.
  const submission = buildPersonalSubmission(options.token ?? '', {
    kind: isRevenue ? 'revenues' : 'expenses',
    id: sendOnce.id,
    body,
    wasSent: false,
  });
  const { record, isEarlier } = await sendOnce.submit({ ...submission, title: `${ownerLabel} · ${money}` });
  // The booking already existed, so the message is built from the returned record and not from the
  // draft.
  if (isEarlier) return { message: formatBookedPayment(record, moduleOf(draft)), isEarlier };
  return {
    message: `${isRevenue ? 'Personal revenue' : 'Personal expense'} imehifadhiwa! ${money} · ${date}.`,
    suggestions: PERSONAL_RECORD_SUGGESTIONS,
    last: { lastPersonalFinance: buildLastPersonalFinanceRecord(record, draft) },
  };
}

/** If two owners share a name, "mwenye 509 DUC" (the owner of 509 DUC) tells which one is meant. */
export const personalFinanceConversation = withPlateCompletion(
  createMoneyConversation(kind),
  /\b(?:mwenye|gari|lori|truck)\b/i,
);

/** Whether a text is just an owner's name, perhaps with a purpose and an amount: "Asha bint Juma tyre 50000". */
export async function isOwnerOnlyRequest(turn: Turn): Promise<boolean> {
  const { typedText, options } = turn;
  const name = parseBareTruckOwnerLabel(typedText);
  // These checks need no request, so they run before the owners are loaded.
  const mayRecord = options.token && MODULES.some((id) => canAccessModule(id, options.role, options.showAllModules));
  if (!name || !mayRecord || isQuestionMessage(typedText) || beginsWithCommand(typedText) || isRecordViewRequest(turn))
    return false;
  // If the owners can't be loaded, the text is treated as not naming one, and no expense is
  // started.
  const known = await loadOwners(options.token ?? '').catch(() => null);
  return known !== null && mentionsTruckOwner(name, known.owners);
}

/** Starts a personal expense if a text only names an owner. */
export async function startOwnerExpense(turn: Turn): Promise<AssistantTurnResult | null> {
  if (!(await isOwnerOnlyRequest(turn))) return null;
  // The added words act as the opening phrase, so what follows is read as the owner. "Asha bint
  // Juma tyre 50000" gives the owner, the purpose "tyre" and the amount.
  return personalFinanceConversation.answer(
    createTurn(`Personal expense ${turn.typedText}`, turn.session, turn.options),
  );
}
