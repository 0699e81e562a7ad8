import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { computeCashTransferConvertedAmount, deriveCashTransferExchangeType } from '@/core/money/exchange';
import { formatWithCents } from '@/core/money/moneyText';
import { wordsOf } from '@/records/matching/assistantText';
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
import { isNumberIn, plainNumber } from './accountNumbers';
import { scoreAccount } from './accountSaid';
import { dayNumber, MOST_DAYS_APART } from './pairEntries';
import type { BankReconDraft, BankReconFinding, BankReconLine, Ledger, OwnTransfer } from './reconciliationTypes';

/** Where a line doesn't tell all of it, its user writes it there. */
export type Elsewhere = 'cash-transfers' | 'order-payments';

const WHY: Readonly<Record<Elsewhere, string>> = {
  'cash-transfers': 'Ni uhamisho kati ya akaunti zenu?',
  'order-payments': 'Ni malipo ya order?',
};
const ORDER = /\bSO[- ]?(\d{3,})\b/i;
const LONGEST = 45;

const nameWords = (account: JsonRecord) => wordsOf(fieldText(account.account_name));

/** "HARBO LOGISTICS operations" is an account of Harbo Logistics, "Petty cash Tunduma" one of the petty cash. */
const ownerOf = (account: JsonRecord) => nameWords(account).slice(0, 2).join(' ');

/** Names of both sides may stand there: "from Kopa to Harbo Logistics" comes from a customer. */
function isOtherSide(text: string, owner: string, { credit }: BankReconLine): boolean {
  const words = ` ${wordsOf(text).join(' ')} `;
  const at = words.indexOf(` ${owner} `);
  const before = words.slice(0, at + 1);
  return (
    owner.includes(' ') &&
    at >= 0 &&
    !(credit > 0 ? / (?:to|kwenda|for) /.test(before) : / (?:from|kutoka|by) /.test(before))
  );
}

/** The other accounts of the company that a line may mean: by their number, else those of whose name it has most. */
function accountsMeant(line: BankReconLine, accountId: string, accounts: readonly JsonRecord[]): readonly JsonRecord[] {
  const { narration } = line;
  const own = accounts.find(({ id }) => fieldText(id) === accountId);
  const others = accounts.filter((account) => account !== own);
  const numbered = others.filter(({ account_number }) => isNumberIn(narration, plainNumber(account_number)));
  if (numbered.length > 0) return numbered;
  const said = new Set(wordsOf(narration));
  const sharedBy = (account: JsonRecord) => nameWords(account).filter((word) => said.has(word)).length;
  const isWhole = (account: JsonRecord) => sharedBy(account) === nameWords(account).length;
  const named = others.filter(
    (account) =>
      isOtherSide(narration, ownerOf(account), line) && (ownerOf(account) !== ownerOf(own ?? {}) || isWhole(account)),
  );
  const most = Math.max(0, ...named.map(sharedBy));
  return named.filter((account) => sharedBy(account) === most);
}

/** No dollar was ever had for less, or more. */
const RATES = [500, 10_000] as const;
const isRate = (rate: number) => rate >= RATES[0] && rate <= RATES[1];
const RATE = /(?:\brate|\bkwa|@)\s*:?\s*(\d[\d,]*(?:\.\d+)?)/i;
const plain = (figure: string) => Number(figure.replaceAll(',', ''));

/** "FX SALE RATE 2600 TZS 26,000,000": shillings for a dollar, by the rate or by what stands on the other side. */
function rateIn(narration: string, amount: number, currency: AccountCurrency): number | null {
  const stated = plain(RATE.exec(narration)?.[1] ?? '');
  const rates = (narration.match(/\d[\d,]*(?:\.\d+)?/g) ?? []).map((figure) =>
    currency === 'USD' ? plain(figure) / amount : amount / plain(figure),
  );
  return [stated, ...rates].find(isRate) ?? null;
}

/** The transfer that a line is, with what it moved on the other account; null where the line leaves something open. */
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

export const namesOrder = ({ narration, debit }: BankReconLine) => debit > 0 && ORDER.test(narration);

const isOpen = ({ status, isDoubtful }: BankReconFinding) => status === 'unmatched_bank' && !isDoubtful;

/** Money for an order reaches its supplier, whose funds then pay it: where it is just what the order owes. */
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

/** Such a line waits for its user: the module may be about to book it. */
function leftToModule(finding: BankReconFinding, { narration }: BankReconLine, module: Elsewhere): BankReconFinding {
  const note = `${narration.slice(0, LONGEST)} — ${WHY[module]} Irekodi kwenye ${moduleTitle(module)}.`;
  return { ...finding, isDoubtful: true, near: 'uhamisho', note };
}

/** A line that names another account of the company, or one of its orders, is no plain withdrawal or deposit. */
export function asOwnMovement(
  finding: BankReconFinding,
  { accountId, currency }: Pick<BankReconDraft, 'accountId' | 'currency'>,
  books: Books,
): BankReconFinding {
  const { bankLine: line } = finding;
  if (!line || !isOpen(finding)) return finding;
  if (namesOrder(line)) return asOrderPayment(finding, line, books);
  const [account, another] = accountsMeant(line, accountId, books.accounts);
  if (!account) return finding;
  const transfer = another ? null : transferOf(line, currency, account);
  if (!transfer) return leftToModule(finding, line, 'cash-transfers');
  const way = line.debit > 0 ? 'kwenda' : 'kutoka';
  const note = `Uhamisho ${way} ${transfer.label} — ${formatWithCents(line.debit || line.credit)}`;
  return { ...finding, isDoubtful: true, near: 'uhamisho', transfer, note };
}

/** Whoever has entered one side of a transfer as plain cash would have it twice: such a line is left to a person. */
export function onOneSide(finding: BankReconFinding, ledger: Ledger | null): BankReconFinding {
  const { transfer, bankLine: line } = finding;
  if (!transfer || !line) return finding;
  const moved = line.debit > 0 ? transfer.amount : -transfer.amount;
  const isNear = (date: string) => Math.abs(dayNumber(date) - dayNumber(line.date)) <= MOST_DAYS_APART;
  const entry = ledger?.entries.find(
    ({ amount, category, date }) => amount === moved && isNear(date) && /deposit|withdraw/i.test(category),
  );
  if (ledger && !entry) return finding;
  const { transfer: _, ...left } = leftToModule(finding, line, 'cash-transfers');
  const there = entry && ` ${transfer.label} ina ${formatWithCents(transfer.amount)} ya ${entry.date} peke yake.`;
  return { ...left, note: `${left.note}${there ?? ''}` };
}

/** So many words tell that another account is meant: "Tunduma" alone may be a supplier's. */
const LEAST_SCORE = 4;
const SAYS_ACCOUNT = /\b(?:akaunti|account|a\/c|petty|cash|uhamisho|transfer\w*|tumehamisha)\b/i;

/** "Imeenda petty cash dar": the other account that a reply names. */
export function otherAccountSaid(
  words: string,
  { accountId }: BankReconDraft,
  accounts: readonly JsonRecord[],
): boolean {
  const scores = accounts.map((account) => ({ account, score: scoreAccount(account, words) }));
  const most = Math.max(0, ...scores.map(({ score }) => score));
  const best = scores.filter(({ score }) => score === most);
  const isOther = best.every(({ account }) => fieldText(account.id) !== accountId);
  return isOther && (most >= LEAST_SCORE || (most > 0 && SAYS_ACCOUNT.test(words)));
}
