import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { saveWithdrawal } from '@/records/treasury/saveCashEntry';
import { moduleTitle } from '../../actions/moduleAccess';
import { isRecordViewRequest } from '../../language/questionChecks';
import { loadRequiredList } from '../../lists/loadRequiredList';
import { loadBanks } from '../../lists/moneyLists';
import { canBePurpose, mentionsPartyOrTruck, readPurposeText } from '../../reading/canBePurpose';
import { readReplyAmount } from '../../reading/readReplyAmount';
import { invalidDateMessage, RELATIVE_DAY_WORDS } from '../../reading/readReplyDate';
import type { Turn } from '../../turn/turn';
import { accountNameSuggestions, splitAccountAndPurpose } from '../accounts';
import type { SendOnce } from '../confirmAndPost';
import { formatBookedPayment } from '../formatBookedPayment';
import { hasDuplicatePayment } from '../hasDuplicatePayment';
import { knownNames } from '../knownNames';
import { createMoneyConversation } from '../moneyConversation';
import type { BookingReceipt, MoneyConversationConfig } from '../moneyConversationConfig';
import { isTripCost, TRIP_COST_REFUSAL } from '../unsupportedPayments';
import { withdrawalCommandFrame } from './withdrawalCommandFrame';
import {
  applySlipHintsToCashWithdraw,
  type CashWithdrawDraft,
  draftMissingField,
  formatCashWithdrawIntro,
  formatCashWithdrawSummary,
  isBareCashWithdrawStart,
  isCashWithdrawStart,
  mergeCashWithdrawFromText,
  promptForMissing,
  readWithdrawalDraft,
  resolveCashWithdrawDraft,
  startCashWithdrawDraft,
  WITHDRAWAL_PHRASES,
} from './withdrawalDraft';

type Draft = CashWithdrawDraft;

const CONFIRM = 'Thibitisha? Jibu ndio (+ Face ID). Unaweza kubadilisha: "kiasi …" · "tarehe …" · "cheque" / "mobile".';

const kind: MoneyConversationConfig<Draft> = {
  slot: 'cashWithdrawDraft',
  action: 'cash_withdraw',
  modules: ['cash-withdraws'],
  texts: {
    signIn: 'Tafadhali ingia tena.',
    refusal: 'Huna ruhusa ya cash withdraw.',
    cancelled: 'Cash withdraw imeghairiwa.',
    failed: 'Imeshindikana.',
  },
  changeWords: ['kiasi', 'amount', 'tarehe', 'date', 'maelezo', 'note', 'notes', 'benk', 'akaunti', 'kutoka', 'from'],
  loneWords: [
    'njia ya simu',
    'kwa simu',
    'cheque',
    'check',
    'mobile',
    'bank',
    'benk',
    'atm',
    'cash',
    ...RELATIVE_DAY_WORDS,
  ],
  isFor: 'benk',
  verbs: 'to-, chuku-, withdraw\\w*, take out',
  frames: [withdrawalCommandFrame],
  vocabulary: `${WITHDRAWAL_PHRASES}, atm, simu, cheki, out, namba, number, no`,
  read: readWithdrawalDraft,
  starts(turn) {
    const { normalizedText, typedText } = turn;
    const takesOut = /^withdraw\b/i.test(typedText) && readReplyAmount(typedText) !== null;
    return (
      !isRecordViewRequest(turn) && (takesOut || isCashWithdrawStart(normalizedText) || isCashWithdrawStart(typedText))
    );
  },
  isBareStart: ({ normalizedText }) => isBareCashWithdrawStart(normalizedText),
  start({ normalizedText, typedText }) {
    const draft = startCashWithdrawDraft(normalizedText, typedText);
    // Without words, the draft comes from a slip.
    return typedText ? draft : { ...draft, method: 'bank' };
  },
  merge: (draft, { normalizedText, typedText }) => mergeCashWithdrawFromText(draft, normalizedText, typedText),
  takeSlip: (draft, slip, slipUri) => ({ ...applySlipHintsToCashWithdraw(draft, slip), slipUri }),
  async resolve(draft, turn) {
    const banks = draft.accountId ? [] : await loadRequiredList('akaunti za benk', loadBanks(turn.options.token ?? ''));
    const resolved = resolveCashWithdrawDraft(await withPurposeNoted(draft, banks, turn), banks);
    const { accountId, accountLabel, currency, notes = '', truck } = resolved.draft;
    if (truck || isTripCost(notes))
      return { ...resolved, errors: [TRIP_COST_REFUSAL], names: [`Fungua ${moduleTitle('expenses')}`] };
    return { ...resolved, names: accountId ? [] : accountNameSuggestions(banks, accountLabel, currency) };
  },
  missing: draftMissingField,
  prompt(field, { draft, notes }, isFirst) {
    if (field === 'date') return invalidDateMessage(draft.date);
    const question = [...notes, promptForMissing(field, draft.currency)].join(' ');
    return isFirst && field === 'bank' ? `${formatCashWithdrawIntro()}\n\n${question}` : question;
  },
  paidFrom: ({ accountId }) => ({ accountId }),
  isBookedAlready: (draft, { options }) => hasDuplicatePayment('cash-withdraws', options.token ?? '', draft),
  summary: ({ draft }) => `${formatCashWithdrawSummary(draft)}\n\n${CONFIRM}`,
  deviceCheck: () => 'cash_withdraw',
  post: executeCashWithdraw,
};

const MONEY_FOR = /(?:pesa|hela|fedha|cash|money)\s+(?:[yz]a|for)\s+(\p{L}[^\d,;.]*)$/iu;

/** Moves the words after the account's name into the note, while we ask which account is meant. */
async function withPurposeNoted(draft: Draft, banks: readonly JsonRecord[], turn: Turn): Promise<Draft> {
  const { accountId, accountLabel, currency, notes } = draft;
  // "Toa pesa ya chai" (withdraw money for tea) names a purpose, and no account.
  const isUnknown = !accountId && accountLabel && resolveCashWithdrawDraft(draft, banks).errors.length > 0;
  const [, purpose = ''] = (isUnknown && !notes && MONEY_FOR.exec(turn.typedText)) || [];
  if (purpose && purpose === accountLabel && canBePurpose(purpose)) {
    return { ...draft, accountLabel: undefined, notes: purpose };
  }
  const named = accountId || !accountLabel || notes ? null : splitAccountAndPurpose(banks, accountLabel, currency);
  if (!named) return draft;
  const isPurpose = canBePurpose(named.purpose) && !mentionsPartyOrTruck(named.purpose, await knownNames(turn));
  return { ...draft, accountLabel: named.account, notes: (isPurpose && readPurposeText(named.purpose)) || undefined };
}

async function executeCashWithdraw(
  draft: Draft,
  { options }: Turn,
  sendOnce: SendOnce,
): Promise<BookingReceipt<Draft>> {
  const { accountId = '', accountLabel, amount = 0, currency, date, method, notes, reference } = draft;
  const money = formatMoneyWithCents(amount, currency);
  // The number shows if the same slip is sent again.
  const number = notes?.includes(reference ?? '') ? '' : reference;
  const { record, isEarlier } = await sendOnce.book(`${accountLabel} · ${money}`, (form) =>
    saveWithdrawal(options.token ?? '', form, {
      account_id: accountId,
      amount,
      date,
      method,
      notes: joinFilled([notes?.trim(), number?.trim()], ' · ') || 'Via Assistant',
    }),
  );
  if (isEarlier) return { message: formatBookedPayment(record, 'cash-withdraws', currency), isEarlier };
  return {
    message: `Cash withdraw imehifadhiwa! ${money} · ${date}.`,
    suggestions: ['Fungua cash withdraws', 'Cash withdraw'],
  };
}

export const cashWithdraw = createMoneyConversation(kind);
