import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { computeCashTransferConvertedAmount, deriveCashTransferExchangeType } from '@/core/money/exchange';
import { formatWithCents } from '@/core/money/moneyText';
import { splitIntoNameWords } from '@/records/matching/assistantText';
import { supplierDisplayName } from '@/records/matching/suppliers';
import {
  readOrderNumber,
  readOrderSupplierId,
  readOrderUnpaidTzs,
  readStockOrderId,
} from '@/records/orders/stockOrders';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';

import { moduleTitle } from '../actions/moduleAccess';
import { findAccount } from '../money/accounts';
import { mentionsAccountNumber, normalizeAccountNumber } from './accountNumbers';
import { daysSinceEpoch, MOST_DAYS_APART } from './pairEntries';
import type { BankReconDraft, BankReconFinding, BankReconLine, Ledger, OwnTransfer } from './reconciliationTypes';
import { scoreAccountMention } from './scoreAccountMention';

/** Modules where users record what the line alone doesn't explain. */
export type ManualEntryModule = 'cash-transfers' | 'order-payments';

const WHY: Readonly<Record<ManualEntryModule, string>> = {
  'cash-transfers': 'Ni uhamisho kati ya akaunti zenu?',
  'order-payments': 'Ni malipo ya order?',
};
const ORDER = /\bSO[- ]?(\d{3,})\b/i;
const LONGEST = 45;

const nameWords = (account: JsonRecord) => splitIntoNameWords(fieldText(account.account_name));

/** The first two words name the owner: "HARBO LOGISTICS operations" is an account of Harbo Logistics. */
const ownerOf = (account: JsonRecord) => nameWords(account).slice(0, 2).join(' ');

/** A deposit "from Kopa to Harbo Logistics" comes from a customer, not from another account of Harbo Logistics. */
function isOtherSide(text: string, owner: string, { credit }: BankReconLine): boolean {
  const words = ` ${splitIntoNameWords(text).join(' ')} `;
  const at = words.indexOf(` ${owner} `);
  const before = words.slice(0, at + 1);
  return (
    owner.includes(' ') &&
    at >= 0 &&
    !(credit > 0 ? / (?:to|kwenda|for) /.test(before) : / (?:from|kutoka|by) /.test(before))
  );
}

/** The company's other accounts that a line may mean: by number, or else by the most shared words. */
function accountsMeant(line: BankReconLine, accountId: string, accounts: readonly JsonRecord[]): readonly JsonRecord[] {
  const { narration } = line;
  const own = accounts.find(({ id }) => fieldText(id) === accountId);
  const others = accounts.filter((account) => account !== own);
  const numbered = others.filter(({ account_number }) =>
    mentionsAccountNumber(narration, normalizeAccountNumber(account_number)),
  );
  if (numbered.length > 0) return numbered;
  const said = new Set(splitIntoNameWords(narration));
  const sharedBy = (account: JsonRecord) => nameWords(account).filter((word) => said.has(word)).length;
  const isWhole = (account: JsonRecord) => sharedBy(account) === nameWords(account).length;
  const named = others.filter(
    (account) =>
      isOtherSide(narration, ownerOf(account), line) && (ownerOf(account) !== ownerOf(own ?? {}) || isWhole(account)),
  );
  const most = Math.max(0, ...named.map(sharedBy));
  return named.filter((account) => sharedBy(account) === most);
}

/** Lowest and highest plausible exchange rate, in shillings per dollar. */
const RATES = [500, 10_000] as const;
const isRate = (rate: number) => rate >= RATES[0] && rate <= RATES[1];
const RATE = /(?:\brate|\bkwa|@)\s*:?\s*(\d[\d,]*(?:\.\d+)?)/i;
const plain = (figure: string) => Number(figure.replaceAll(',', ''));

/**
 * Finds the shillings per dollar, as in "FX SALE RATE 2600 TZS 26,000,000". The amount in the other currency may also
 * tell it.
 */
function rateIn(narration: string, amount: number, currency: AccountCurrency): number | null {
  const stated = plain(RATE.exec(narration)?.[1] ?? '');
  const rates = (narration.match(/\d[\d,]*(?:\.\d+)?/g) ?? []).map((figure) =>
    currency === 'USD' ? plain(figure) / amount : amount / plain(figure),
  );
  return [stated, ...rates].find(isRate) ?? null;
}

/** Null if the other account is inactive or the exchange rate is unknown. */
function transferOf(line: BankReconLine, currency: AccountCurrency, account: JsonRecord): OwnTransfer | null {
  const other = findAccount([account], '');
  const amount = line.debit || line.credit;
  if (!other || account.status === 'inactive') return null;
  if (other.currency === currency) return { id: other.id, label: other.label, amount };
  const rate = rateIn(line.narration, amount, currency);
  const type = deriveCashTransferExchangeType(currency, other.currency);
  if (!rate) return null;
  return { id: other.id, label: other.label, amount: computeCashTransferConvertedAmount(amount, rate, type), rate };
}

interface Books {
  readonly accounts: readonly JsonRecord[];
  readonly orders: readonly JsonRecord[];
  readonly suppliers: readonly JsonRecord[];
}

export const mentionsStockOrder = ({ narration, debit }: BankReconLine) => debit > 0 && ORDER.test(narration);

const isOpen = ({ status, isDoubtful }: BankReconFinding) => status === 'unmatched_bank' && !isDoubtful;

/**
 * Money for an order tops up the supplier's funds, which then pay the order. The amount must be exactly what is owed.
 */
function asOrderPayment(
  finding: BankReconFinding,
  line: BankReconLine,
  { orders, suppliers }: Books,
): BankReconFinding {
  const number = ORDER.exec(line.narration)?.[1];
  const order = orders.find((each) => ORDER.exec(readOrderNumber(each))?.[1] === number);
  const supplier = order && suppliers.find(({ id }) => fieldText(id) === readOrderSupplierId(order));
  if (!supplier || readOrderUnpaidTzs(order) !== line.debit) return leftToModule(finding, line, 'order-payments');
  const paid = { id: readStockOrderId(order), number: readOrderNumber(order) };
  const label = supplierDisplayName(supplier);
  const note = `Malipo ya order ${paid.number} (${label}) — ${formatWithCents(line.debit)}`;
  return {
    ...finding,
    ...{ isDoubtful: true, near: 'order', note },
    supplier: { id: fieldText(supplier.id), label, order: paid },
  };
}

/** Not posted, because the user may be about to record the line in this module. */
function leftToModule(
  finding: BankReconFinding,
  { narration }: BankReconLine,
  module: ManualEntryModule,
): BankReconFinding {
  const note = `${narration.slice(0, LONGEST)} — ${WHY[module]} Irekodi kwenye ${moduleTitle(module)}.`;
  return { ...finding, isDoubtful: true, near: 'uhamisho', note };
}

/** A line that names the company's other account or order isn't a plain withdrawal or deposit. */
export function markTransferOrOrderPayment(
  finding: BankReconFinding,
  { accountId, currency }: Pick<BankReconDraft, 'accountId' | 'currency'>,
  books: Books,
): BankReconFinding {
  const { bankLine: line } = finding;
  if (!line || !isOpen(finding)) return finding;
  if (mentionsStockOrder(line)) return asOrderPayment(finding, line, books);
  const [account, another] = accountsMeant(line, accountId, books.accounts);
  if (!account) return finding;
  const transfer = another ? null : transferOf(line, currency, account);
  if (!transfer) return leftToModule(finding, line, 'cash-transfers');
  const way = line.debit > 0 ? 'kwenda' : 'kutoka';
  const note = `Uhamisho ${way} ${transfer.label} — ${formatWithCents(line.debit || line.credit)}`;
  return { ...finding, isDoubtful: true, near: 'uhamisho', transfer, note };
}

/**
 * If the other account already has its part of the transfer as plain cash, posting it would book that part twice. So
 * the user has to record it.
 */
export function markHalfBookedTransfer(finding: BankReconFinding, ledger: Ledger | null): BankReconFinding {
  const { transfer, bankLine: line } = finding;
  if (!transfer || !line) return finding;
  const moved = line.debit > 0 ? transfer.amount : -transfer.amount;
  const isNear = (date: string) => Math.abs(daysSinceEpoch(date) - daysSinceEpoch(line.date)) <= MOST_DAYS_APART;
  const entry = ledger?.entries.find(
    ({ amount, category, date }) => amount === moved && isNear(date) && /deposit|withdraw/i.test(category),
  );
  if (ledger && !entry) return finding;
  const { transfer: _, ...left } = leftToModule(finding, line, 'cash-transfers');
  const there = entry && ` Kwenye ${transfer.label} tayari kuna ${formatWithCents(transfer.amount)} ya ${entry.date}.`;
  return { ...left, note: `${left.note}${there ?? ''}` };
}

/** "Tunduma" alone may be part of a supplier's name, so one word isn't enough to name an account. */
const LEAST_SCORE = 4;
const SAYS_ACCOUNT = /\b(?:akaunti|account|a\/c|petty|cash|uhamisho|transfer\w*|tumehamisha)\b/i;

/** "Imeenda petty cash dar" (it went to petty cash Dar) names another account of the company. */
export function mentionsOtherAccount(
  words: string,
  { accountId }: BankReconDraft,
  accounts: readonly JsonRecord[],
): boolean {
  const scores = accounts.map((account) => ({ account, score: scoreAccountMention(account, words) }));
  const most = Math.max(0, ...scores.map(({ score }) => score));
  const best = scores.filter(({ score }) => score === most);
  const isOther = best.every(({ account }) => fieldText(account.id) !== accountId);
  return isOther && (most >= LEAST_SCORE || (most > 0 && SAYS_ACCOUNT.test(words)));
}
