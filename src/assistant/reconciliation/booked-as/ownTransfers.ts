import { moduleTitle } from '@/assistant/actions/moduleAccess';
import { dayNumber, MOST_DAYS_APART } from '@/assistant/money/booking/paymentsInBooks';
import { findAccount } from '@/assistant/money/names/accounts';
import type {
  BankReconDraft,
  BankReconFinding,
  BankReconLine,
  Ledger,
  OwnTransfer,
} from '@/assistant/reconciliation/reconciliationTypes';
import { scoreAccount } from '@/assistant/reconciliation/statement-file/accountSaid';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { computeCashTransferConvertedAmount, deriveCashTransferExchangeType } from '@/core/money/exchange';
import { formatMoneyWithCents, formatWithCents } from '@/core/money/moneyText';
import { mayBeRate } from '@/records/documents/amounts/exchangedMoney';
import { supplierDisplayName } from '@/records/matching/suppliers';
import {
  readOrderNumber,
  readOrderSupplierId,
  readOrderUnpaidTzs,
  readStockOrderId,
} from '@/records/orders/stockOrders';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import { accountsMeant, EXCHANGED, staysInAccount } from './accountsMeant';

/** Where a line doesn't tell all of it, its user writes it there. */
export type Elsewhere = 'cash-transfers' | 'order-payments' | 'requests-approvals';

const WHY: Readonly<Record<Elsewhere, string>> = {
  'cash-transfers': 'Ni uhamisho kati ya akaunti zenu?',
  'order-payments': 'Ni malipo ya order?',
  'requests-approvals': 'Ni malipo ya ombi hilo?',
};
const ORDER = /\bSO[- ]?(\d{3,})\b/i;
/** Paid as a plain withdrawal, it would stay approved, and be paid once more. */
const PAYMENT_REQUEST = /\bPR-\d{3,}\b/i;
const LONGEST = 45;
/** "Rate 2,600", "kwa 2,600", but no "kwa 10,000 USD" */
const RATE = /(?:\brate|\bkwa|@)\s*:?\s*(\d[\d,]*(?:\.\d+)?)(?![\d,.]|\s*(?:usd|dola|dollars?)\b)/i;
const plain = (figure: string) => Number(figure.replaceAll(',', ''));
/** "Cours 2600", "FX 2.605", but no "REF 2471" */
const BARE_RATE =
  /(?<![\w,./-])(?<!\b(?:ref|no|nr|chq|cheque|trip|safari|batch|slip|id)\W{0,2})\d[.,]?\d{3}(?:\.\d{1,2})?(?![\w/-]|[.,]\d)/gi;
/** Without a word for it, only such a figure is what a dollar is worth. */
const [LEAST_BARE, MOST_BARE] = [2100, 3500];

/** Whatever its bank calls the rate, it is the only figure of that size beside the money that was changed. */
function bareRateIn(narration: string): number | undefined {
  const figures = (narration.match(BARE_RATE) ?? []).map((figure) => plain(figure.replace(/^(\d)\.(?=\d{3})/, '$1')));
  const [rate, another] = new Set(figures.filter((figure) => figure >= LEAST_BARE && figure <= MOST_BARE));
  return another ? undefined : rate;
}

/** "FX SALE RATE 2600 TZS 26,000,000": shillings for a dollar, by the rate or by what stands on the other side. */
function rateIn(narration: string, amount: number, currency: AccountCurrency): number | null {
  const stated = plain(RATE.exec(narration)?.[1] ?? '');
  const rates = (narration.match(/\d[\d,]*(?:\.\d+)?/g) ?? []).map((figure) =>
    currency === 'USD' ? plain(figure) / amount : amount / plain(figure),
  );
  return [stated, ...rates].find(mayBeRate) ?? bareRateIn(narration) ?? null;
}

type OfAccount = Pick<BankReconDraft, 'accountId' | 'currency' | 'rate'>;

/**
 * The transfer that a line is, with what it moved on the other account; null where the line leaves something open. At which rate
 * money was changed, its user may say.
 */
function transferOf(line: BankReconLine, { currency, rate: said }: OfAccount, account: JsonRecord): OwnTransfer | null {
  const other = findAccount([account], '');
  const amount = line.debit || line.credit;
  if (!other || account.status === 'inactive') return null;
  if (other.currency === currency) return { id: other.id, label: other.label, amount };
  const rate = rateIn(`${line.narration} ${line.otherSide?.amount ?? ''}`, amount, currency) ?? said;
  const type = deriveCashTransferExchangeType(currency, other.currency);
  if (!rate) return null;
  return { id: other.id, label: other.label, amount: computeCashTransferConvertedAmount(amount, rate, type), rate };
}

interface Books {
  readonly accounts: readonly JsonRecord[];
  readonly orders: readonly JsonRecord[];
  readonly suppliers: readonly JsonRecord[];
}

export const hasOrder = ({ narration }: Pick<BankReconLine, 'narration'>) => ORDER.test(narration);
export const namesOrder = (line: BankReconLine) => line.debit > 0 && hasOrder(line);

export function orderNamed(text: string, orders: readonly JsonRecord[]): JsonRecord | undefined {
  const number = ORDER.exec(text)?.[1];
  return number === undefined ? undefined : orders.find((each) => ORDER.exec(readOrderNumber(each))?.[1] === number);
}

const FIGURES = /(?<![\d.,])\d{3,}(?![\d.,]*\d)/g;

const owedOf = (orders: readonly JsonRecord[]) => orders.reduce((sum, each) => sum + readOrderUnpaidTzs(each), 0);

/** "SO-0098 na SO-0099 pamoja", "SO-0098/0099": all that are named, where they come to just what was paid; else the first. */
function ordersPaidBy({ narration, debit }: BankReconLine, orders: readonly JsonRecord[]): readonly JsonRecord[] {
  const said: readonly string[] = narration.slice(narration.search(ORDER)).match(FIGURES) ?? [];
  const named = orders.filter((each) => said.includes(ORDER.exec(readOrderNumber(each))?.[1] ?? ''));
  const areTogether = owedOf(named) === debit && new Set(named.map(readOrderSupplierId)).size === 1;
  return areTogether ? named : [orderNamed(narration, orders) ?? []].flat();
}

const isOpen = ({ status, isDoubtful }: BankReconFinding) => status === 'unmatched_bank' && !isDoubtful;

/**
 * Money for an order reaches its supplier, whose funds then pay it: where it is just what the order owes. A part of that stays
 * in the funds, since orders are paid as a whole.
 */
function asOrderPayment(
  finding: BankReconFinding,
  line: BankReconLine,
  { orders, suppliers }: Books,
): BankReconFinding {
  const named = ordersPaidBy(line, orders);
  const [order] = named;
  const supplier = order && suppliers.find(({ id }) => fieldText(id) === readOrderSupplierId(order));
  const owed = owedOf(named);
  if (!supplier || owed < line.debit) return leftToModule(finding, line, 'order-payments');
  const paid = named.map((each) => ({ id: readStockOrderId(each), number: readOrderNumber(each) }));
  const numbers = paid.map(({ number }) => number).join(' na ');
  const label = supplierDisplayName(supplier);
  const money = formatWithCents(line.debit);
  const isPart = owed > line.debit;
  const note = isPart
    ? `Sehemu ya order ${numbers} (${label}) — ${money}: inaingia kwenye salio lao, na order inabaki deni (${formatWithCents(owed)}) hadi ilipwe yote.`
    : `Malipo ya order ${numbers} (${label}) — ${money}`;
  return {
    ...finding,
    ...{ isDoubtful: true, near: 'order', note },
    supplier: { id: fieldText(supplier.id), label, ...(!isPart && { orders: paid }) },
  };
}

/** Such a line waits for its user: the module may be about to book it. */
function leftToModule(finding: BankReconFinding, { narration }: BankReconLine, module: Elsewhere): BankReconFinding {
  const note = `${narration.slice(0, LONGEST)} — ${WHY[module]} Irekodi kwenye ${moduleTitle(module)}.`;
  return { ...finding, isDoubtful: true, near: module === 'requests-approvals' ? 'ombi' : 'uhamisho', note };
}

/** All but its rate is known of such an exchange. */
function withRateAsked(finding: BankReconFinding, line: BankReconLine, account: JsonRecord): BankReconFinding {
  const way = line.debit > 0 ? 'kwenda' : 'kutoka';
  const money = formatWithCents(line.debit || line.credit);
  const note = `Uhamisho ${way} ${fieldText(account.account_name)} — ${money}: dola moja ilikuwa shilingi ngapi? Sema mf. "rate 2,650".`;
  return { ...finding, isDoubtful: true, near: 'uhamisho', asksRate: true, note };
}

/** A line that names another account of the company, or one of its orders, is no plain withdrawal or deposit. */
export function asOwnMovement(finding: BankReconFinding, draft: OfAccount, books: Books): BankReconFinding {
  const { bankLine: line } = finding;
  if (!line || !isOpen(finding)) return finding;
  if (namesOrder(line)) return asOrderPayment(finding, line, books);
  if (line.debit > 0 && PAYMENT_REQUEST.test(line.narration)) return leftToModule(finding, line, 'requests-approvals');
  const meant = accountsMeant(line, draft, books.accounts);
  if (meant === 'open') return leftToModule(finding, line, 'cash-transfers');
  const [account, another] = meant;
  if (!account && staysInAccount(line, draft.accountId, books.accounts)) {
    const note = `${line.narration.slice(0, LONGEST)} ${formatWithCents(line.debit)} — inaingia akaunti hii hii: si muamala wa kuweka.`;
    return { ...finding, isDoubtful: true, near: 'uhamisho', note };
  }
  if (!account) return EXCHANGED.test(line.narration) ? leftToModule(finding, line, 'cash-transfers') : finding;
  if (another || account.status === 'inactive') return leftToModule(finding, line, 'cash-transfers');
  const transfer = transferOf(line, draft, account);
  return transfer ? asTransfer(finding, line, transfer) : withRateAsked(finding, line, account);
}

export function asTransfer(finding: BankReconFinding, line: BankReconLine, transfer: OwnTransfer): BankReconFinding {
  const way = line.debit > 0 ? 'kwenda' : 'kutoka';
  const { label, amount, rate } = transfer;
  const moved = line.debit || line.credit;
  const other = formatMoneyWithCents(amount, amount > moved ? 'TZS' : 'USD');
  const exchanged = rate ? ` = ${other} kwa rate ${formatWithCents(rate)}` : '';
  const note = `Uhamisho ${way} ${label} — ${formatWithCents(moved)}${exchanged}`;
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
/** "Cash withdraw ya vifaa" tells how the money went out, and names no till. */
const HOW_PAID = /\b(?:cash\s+(?:withdraw\w*|wdl?|out|payments?)|(?:kwa|by|in|ni)\s+cash)\b/gi;
/** "Cash ya stationery" names none, either; "petty cash" and "cash ya Tunduma" do. */
const LONE_CASH = /(?<!\bpetty )\bcash\b/gi;
const SAYS_ACCOUNT = /\b(?:akaunti|account|a\/c|petty|cash|uhamisho|transfer\w*|tumehamisha)\b/i;

/** "Imeenda petty cash dar": the transfer to the other account that a reply names; "unknown" where it leaves something open. */
export function transferSaid(
  said: string,
  line: BankReconLine,
  draft: OfAccount,
  accounts: readonly JsonRecord[],
): OwnTransfer | 'unknown' | null {
  const words = said.replace(HOW_PAID, ' ');
  const named = words.replace(LONE_CASH, ' ');
  const scores = accounts.map((account) => ({ account, score: scoreAccount(account, named) }));
  const most = Math.max(0, ...scores.map(({ score }) => score));
  const best = scores.filter(({ score }) => score === most);
  const isOther = best.every(({ account }) => fieldText(account.id) !== draft.accountId);
  if (!isOther || !(most >= LEAST_SCORE || (most > 0 && SAYS_ACCOUNT.test(words)))) return null;
  const [only, another] = best;
  return (
    (only && !another && transferOf({ ...line, narration: `${said} ${line.narration}` }, draft, only.account)) ||
    'unknown'
  );
}
