import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstPresentRecord, nestedRecord } from '@/core/json/recordFields';
import { amountValue, readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import type { CurrencyAmounts } from '@/records/funding/dailyWorkCard';
import { darDateTime } from '@/records/rowDates';

/** An amount that the server may not know. It is never shown as 0 then. */
export interface KnownMoney {
  /** In shillings; null while it isn't known. */
  readonly amount: number | null;
  /** When it was last taken; may be empty. */
  readonly asOf: string;
  /** Older than the server accepts as current. */
  readonly stale: boolean;
  /** What to show while it isn't known; may be empty. */
  readonly label: string;
}

/** The payments of one queue. */
export interface QueueTotals {
  readonly count: number;
  readonly amountByCurrency: CurrencyAmounts;
}

/** What the payments that a screen has selected need. */
export interface SelectedFunding {
  readonly principal: number | null;
  readonly fees: KnownMoney | null;
  readonly totalDebit: KnownMoney | null;
  /** The server's warning about them, if any. */
  readonly message: string;
}

/** The company's account at Selcom, as the provider and the books see it, and what will draw on it. */
export interface FundingDashboard {
  readonly available: KnownMoney | null;
  readonly books: KnownMoney | null;
  readonly difference: KnownMoney | null;
  readonly operatingBankBooks: KnownMoney | null;
  /** Null while the queues aren't known. */
  readonly approvedUnpaid: QueueTotals | null;
  readonly awaitingApproval: QueueTotals | null;
  readonly inProcess: QueueTotals | null;
  readonly selected: SelectedFunding;
  readonly depositRequired: KnownMoney | null;
}

const APPROVED = fieldList('approvedUnpaidSelcom', 'approvedUnpaid');
const AWAITING = fieldList('waitingApprovalSelcomForecast', 'waitingApprovalCashRequests');
const IN_PROCESS = fieldList('reservedInFlight');
const SELECTED = fieldList('selectedFunding', 'selected');

export function readFundingDashboard(reply: unknown): FundingDashboard {
  const dashboard = isJsonRecord(reply) ? reply : {};
  const account = nestedRecord(dashboard, 'selcomDisbursement');
  const queues = nestedRecord(dashboard, 'queues');
  const selected = firstPresentRecord(dashboard, SELECTED);
  return {
    available: readKnownMoney(account?.available),
    books: readKnownMoney(account?.books),
    difference: readKnownMoney(account?.difference),
    operatingBankBooks: readKnownMoney(nestedRecord(dashboard, 'harboOperatingBank')?.books),
    approvedUnpaid: readQueue(queues, APPROVED),
    awaitingApproval: readQueue(queues, AWAITING),
    inProcess: readQueue(queues, IN_PROCESS),
    selected: {
      principal: readFigure(selected?.principal),
      fees: readKnownMoney(selected?.fees),
      totalDebit: readKnownMoney(selected?.totalDebit),
      message: fieldText(selected?.message),
    },
    depositRequired: readKnownMoney(dashboard.depositRequiredForSelectedPayments),
  };
}

export function readKnownMoney(value: unknown): KnownMoney | null {
  return isJsonRecord(value) ? knownMoney(value, fieldText(value.label)) : null;
}

function knownMoney({ known, amount, asOf, stale }: JsonRecord, label: string): KnownMoney {
  return {
    amount: known === true ? readFigure(amount) : null,
    asOf: fieldText(asOf),
    stale: stale === true,
    label,
  };
}

/** A whole amount, or null when there is none that can be read. */
function readFigure(value: unknown): number | null {
  const amount = Math.round(amountValue(fieldText(value) || Number.NaN));
  return Number.isFinite(amount) ? amount : null;
}

/** A queue that the reply leaves out is empty. */
function readQueue(queues: JsonRecord | null, fields: FieldList): QueueTotals | null {
  if (!queues) return null;
  const queue = firstPresentRecord(queues, fields) ?? {};
  return { count: readableAmount(queue.count), amountByCurrency: nestedRecord(queue, 'amountByCurrency') ?? {} };
}

/** What a provider check answered; `error` when the provider could not be asked. */
export interface SelcomBalanceCheck {
  readonly available: KnownMoney;
  readonly error: string;
}

export function readBalanceCheck(reply: unknown): SelcomBalanceCheck {
  const check = isJsonRecord(reply) ? reply : {};
  const label = check.known === true ? 'Selcom available' : 'Unavailable';
  return { available: knownMoney(check, label), error: fieldText(check.error) };
}

/** Such as "TZS 1,250,000 · stale · 05 Mar 2025, 12:30 Tanzania time". */
export function moneyKnown(money: KnownMoney | null, fallback = 'Unavailable'): string {
  if (!money) return fallback;
  const { amount, asOf, stale, label } = money;
  const time = darDateTime(asOf);
  if (amount === null) return `${label || fallback}${time && ` · last ${time}`}`;
  return `${formatMoneyWhole(amount)}${stale ? ' · stale' : ''}${time && ` · ${time}`}`;
}

/** Such as "3 · TZS 1,250,000 · USD 400". */
export function queueText(queue: QueueTotals | null): string {
  if (!queue) return 'Unavailable';
  const { count, amountByCurrency } = queue;
  const amounts = Object.entries(amountByCurrency).map(([currency, amount]) =>
    formatMoneyWhole(readableAmount(amount), currency),
  );
  return [count, ...(amounts.length > 0 ? amounts : ['TZS 0'])].join(' · ');
}
