import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole, formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { mergeSlipHints } from '@/records/documents/mergeSlipHints';
import type { SlipHints } from '@/records/documents/slipHints';
import { type AccountCurrency, normalizeAccountCurrency } from '@/records/treasury/accountCurrency';

import {
  createExactPhraseRegex,
  createPhraseRegex,
  createPoliteExactPhraseRegex,
  createStartPhraseRegex,
} from '../../language/phrases';
import { readNoteOrPurpose } from '../../reading/readNote';
import { readAmountCurrency, readReplyAmount } from '../../reading/readReplyAmount';
import { isValidDate, readReplyDate } from '../../reading/readReplyDate';
import { createReplyPartsReader } from '../../reading/replyParts';
import { isBankChargeNarration } from '../../reconciliation/bankCharges';
import { accountNotFoundMessage, findAccount, readSlipAccountName } from '../accounts';
import { readStoredDraft } from '../storedDraft';

/** A withdrawal from one of the company's accounts. The account has been found once `accountId` is set. */
export type CashWithdrawDraft = {
  readonly accountId?: string;
  /** The name as typed or read from a slip, and later as recorded. */
  readonly accountLabel?: string;
  readonly amount?: number;
  /** Currency of `amount`. Follows the account as soon as one is chosen. */
  readonly currency?: AccountCurrency;
  /** An amount that the draft can't take, such as one in another currency. */
  readonly untaken?: string;
  readonly date: string;
  readonly method: WithdrawalMethod;
  readonly notes?: string;
  readonly reference?: string;
  /** The last picture of a slip. */
  readonly slipUri?: string;
  /** The plate on a slip. A truck's costs are booked with its trip, and not as a withdrawal. */
  readonly truck?: string;
};

/** The first method that fits is used. */
const METHODS = [
  ['check', 'cheque, check, chaki, cheki, hundi'],
  ['mobile', 'mobile, mpesa, tigo, airtel, vodacom'],
  ['atm', 'atm'],
  ['cash', 'cash, fedha taslimu'],
  ['bank', 'bank, benk, transfer'],
] as const;
const METHOD_TESTS = METHODS.map(([method, words]) => [method, createPhraseRegex(words)] as const);
const ONLY_METHOD = createExactPhraseRegex(METHODS.map(([, words]) => words).join(','));

/** A method after the account's name, as in "NMB cheque 500000". */
const ENDS_WITH_METHOD = /\s+(?:cheque|check|chaki|cheki|mobile|mpesa|atm)$/i;

type WithdrawalMethod = (typeof METHODS)[number][0];

const OPENINGS =
  'cash withdraw, cash withdrawal, bank withdraw, bank withdrawal, toa benk, toa kutoka benk, withdraw cheque, ' +
  'withdraw check, cheque withdraw, bank slip, toa pesa benk, toa pesa kutoka benk, withdraw from bank, toa fedha benk, ' +
  'withraw, widraw, cash widraw, withdraw slip';
const STARTS = createPhraseRegex(OPENINGS);
const SLIP_STARTS = /\bslip(?:\W+\w+){0,3}\W+toa pesa\b|\btoa pesa(?:\W+\w+){0,3}\W+slip\b/i;
const TAKES_MONEY = createStartPhraseRegex('toa pesa, toa fedha, toa hela, kutoa pesa');
const BARE = createPoliteExactPhraseRegex(
  'cash withdraw, cash withdrawal, bank withdraw, bank withdrawal, toa benk, toa pesa, toa hela, kutoa pesa, withdraw',
);

const partsOf = createReplyPartsReader(
  `${OPENINGS}, withdraw, nimetoa, tumetoa, toa pesa, toa hela, toa fedha, toa`,
  ['account', 'kutoka benk, kutoka akaunti, from bank, benk, bank, akaunti, account, kutoka, from'],
  ['method', 'kwa, njia, njia ya, by, via'],
);
export const WITHDRAWAL_PHRASES = partsOf.vocabulary;

export function isCashWithdrawStart(text: string): boolean {
  return STARTS.test(text) || SLIP_STARTS.test(text) || TAKES_MONEY.test(text.trim()) || isBareCashWithdrawStart(text);
}

export function isBareCashWithdrawStart(text: string): boolean {
  return BARE.test(text.trim());
}

/** "Sio cheque, cash" (not cheque, cash) means cash. */
function parseMethod(text: string): WithdrawalMethod | undefined {
  const said = text.replace(/\b(?:sio|siyo|si|not)\s+\w+/gi, ' ');
  return METHOD_TESTS.find(([, words]) => words.test(said))?.[0];
}

/** In "benk NMB" (the bank NMB), "benk" introduces a name, and is no method. In "bank withdraw", it is one. */
function methodIn(said: string): WithdrawalMethod | undefined {
  const method = parseMethod(said);
  const isName = /^(?:benki?|bank)\s/i.test(said) && !ONLY_METHOD.test(said) && !STARTS.test(said);
  return method === 'bank' && isName ? undefined : method;
}

/** The method in an order's first words: "cash withdraw" means cash, "toa benk" (withdraw from the bank) a transfer. */
export function readOpeningMethod(words: string): WithdrawalMethod | undefined {
  return methodIn(partsOf(words).opening);
}

export function readWithdrawalDraft(stored: JsonRecord): CashWithdrawDraft {
  return {
    ...readStoredDraft(stored, 'accountId', 'accountLabel', 'notes', 'reference', 'slipUri', 'truck'),
    currency: normalizeAccountCurrency(stored.currency) ?? undefined,
    method: METHODS.find(([method]) => method === stored.method)?.[0] ?? 'check',
  };
}

/** "Njia ya simu" (by phone) is a method. "Vocha ya simu" (airtime) is something to buy. */
const PHONE = createExactPhraseRegex('simu, ya simu');

/** The "2026" in "cheque 2026-05-20" belongs to a date. */
const CHEQUE_NUMBER =
  /\b(?:cheque|check|chaki|cheki|hundi)\s*(?:(?:no|namba|number)\b\.?|#)?\s*[:-]?\s*(?!20\d\d-\d\d-\d\d\b)(\d{3,12})\b/i;

/** Applies a reply. All values come from `words`, the user's own words. */
export function mergeCashWithdrawFromText(draft: CashWithdrawDraft, text: string, words = text): CashWithdrawDraft {
  const { note, rest: said } = readNoteOrPurpose(words);
  const [cheque = '', number = ''] = CHEQUE_NUMBER.exec(said) ?? [];
  // In "cheque 500000", the number is the amount, and not the cheque's number.
  const isNumber = /\b(?:no|namba|number)\b|#/i.test(cheque) || readReplyAmount(said.replace(cheque, ' ')) !== null;
  const reference = number && isNumber ? number : undefined;
  const rest = reference ? said.replace(reference, ' ') : said;
  const { opening, bare, tail, named } = partsOf(rest);
  const isAccountOpen = !draft.accountId || opening !== '';
  const answer = isAccountOpen ? [bare, tail].find((part) => part && !ONLY_METHOD.test(part)) : undefined;
  const [ending = ''] = ENDS_WITH_METHOD.exec(named.account || answer || '') ?? [];
  const account = (named.account || answer)?.replace(ending, '');
  const amount = readReplyAmount(rest, draft.currency);
  const currency =
    amount === null ? draft.currency : (readAmountCurrency(rest) ?? (account ? undefined : draft.currency));
  // "Benk NMB TZS" names an account, and doesn't change the method.
  const method =
    (PHONE.test(named.method ?? '') ? 'mobile' : undefined) ??
    parseMethod(`${named.method ?? ''} ${ending} ${tail === account ? '' : tail}`) ??
    methodIn(account ? opening : rest);
  return {
    ...draft,
    ...(account && { accountLabel: account }),
    accountId: account || currency !== draft.currency ? undefined : draft.accountId,
    ...(amount !== null && { amount }),
    currency,
    ...(method && { method }),
    ...(reference && { reference, method: 'check' as const }),
    notes: note ?? draft.notes ?? (isBankChargeNarration(rest) ? 'BANK CHARGES' : undefined),
    date: readReplyDate(rest) ?? draft.date,
  };
}

export function startCashWithdrawDraft(text: string, words = text): CashWithdrawDraft {
  return mergeCashWithdrawFromText({ date: businessDay(), method: 'check' }, text, words);
}

const PHONE_MONEY = createPhraseRegex('mobile, mpesa, tigo, airtel, vodacom, selcom');

export function applySlipHintsToCashWithdraw(draft: CashWithdrawDraft, slip: SlipHints): CashWithdrawDraft {
  const { sourceLabel, reference, date, transactionKind, rawText = '' } = slip;
  const { currency = 'TZS' } = draft;
  // Amounts on slips are in shillings.
  const paid = currency === 'TZS' ? slip : { ...slip, amount: undefined };
  const added = mergeSlipHints({ amount: draft.amount }, paid, { accumulateAmount: true });
  const isPaidByPhone = ['withdraw', 'payment'].includes(transactionKind ?? '') && PHONE_MONEY.test(rawText);
  return {
    ...draft,
    amount: added.amount,
    currency,
    date: date || draft.date,
    accountLabel: draft.accountLabel || readSlipAccountName(slip) || sourceLabel,
    reference: reference || draft.reference,
    truck: slip.truckPlate || draft.truck,
    method: isPaidByPhone ? 'mobile' : draft.method,
  };
}

const IS_TILL = createPhraseRegex('cash, petty cash, taslimu');
/** Petty cash has neither cheques nor bank transfers. */
export const isPettyCash = (account: string) => IS_TILL.test(account);

export function resolveCashWithdrawDraft(
  draft: CashWithdrawDraft,
  banks: readonly JsonRecord[],
): { readonly draft: CashWithdrawDraft; readonly errors: readonly string[]; readonly notes: readonly string[] } {
  const { accountId, accountLabel, amount, currency: before } = draft;
  if (accountId || !accountLabel) return { draft, errors: [], notes: [] };
  const account = findAccount(banks, accountLabel, before);
  if (!account) return { draft, errors: [accountNotFoundMessage(banks, accountLabel, before)], notes: [] };
  const { id, label, currency } = account;
  // If the account has another currency, the amount has to be entered again.
  const isOther = before !== undefined && before !== currency;
  const method = isPettyCash(label) && ['check', 'bank'].includes(draft.method) ? 'cash' : draft.method;
  const named = { ...draft, accountId: id, accountLabel: label, currency, method };
  if (!isOther || !amount) return { draft: { ...named, amount: isOther ? undefined : amount }, errors: [], notes: [] };
  const note = `${label} ni akaunti ya ${currency}, si ${before}.`;
  return {
    draft: { ...named, amount: undefined, untaken: `${formatMoneyWhole(amount, before)}: ${note}` },
    errors: [],
    notes: [note],
  };
}

export function draftMissingField({ accountId, accountLabel, amount = 0, date }: CashWithdrawDraft) {
  if (!accountId && !accountLabel) return 'bank';
  if (!(amount > 0)) return 'amount';
  return isValidDate(date) ? null : 'date';
}

export function promptForMissing(field: string, currency: AccountCurrency = 'TZS'): string {
  if (field === 'bank') return 'Ni akaunti gani ya benk? Mfano: NMB TZS, CRDB USD.';
  if (field === 'amount') return `Kiasi cha kutoa (${currency})? Mfano: 500${currency === 'TZS' ? '000' : ''}.`;
  return 'Tarehe? Andika YYYY-MM-DD au "leo".';
}

export function formatCashWithdrawIntro(): string {
  return [
    'Cash withdraw kutoka benk — thibitisha kwa ndio (+ Face ID).',
    '• Mfano: Cash withdraw NMB TZS 500000',
    '• Pakia cheque / slip — nitachukua kiasi',
    '• Njia: cheque, mobile, bank, atm, cash (chagua au acha default cheque)',
  ].join('\n');
}

/** The details of the withdrawal, each on its own line. */
export function withdrawalFacts(draft: CashWithdrawDraft): readonly string[] {
  const { accountLabel, accountId, amount = 0, currency, date, method, notes, reference } = draft;
  return [
    `Benk: ${accountLabel || accountId || '—'}`,
    `Kiasi: ${formatMoneyWithCents(amount, currency)}`,
    `Tarehe: ${date || businessDay()}`,
    `Njia: ${method}`,
    ...(notes?.trim() ? [`Maelezo: ${notes.trim()}`] : []),
    ...(reference?.trim() ? [`Rejea: ${reference.trim()}`] : []),
  ];
}

export function formatCashWithdrawSummary(draft: CashWithdrawDraft): string {
  return ['Thibitisha cash withdraw:', ...withdrawalFacts(draft)].join('\n');
}
