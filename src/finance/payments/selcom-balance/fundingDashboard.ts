import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstPresentRecord, nestedRecord } from '@/core/json/recordFields';
import { amountOrZero, amountValue } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import type { CurrencyAmounts } from '@/records/funding/dailyWorkCard';
import { darDateTime } from '@/records/rowDates';

/** An amount that may be unknown. Then it is never shown as 0. */
export interface KnownMoney {
  /** In shillings. Null if unknown. */
  readonly amount: number | null;
  /** When the amount was last checked. May be empty. */
  readonly asOf: string;
  /** True if the server considers the amount out of date. */
  readonly stale: boolean;
  /** Shown instead of an unknown amount. May be empty. */
  readonly label: string;
}

export interface QueueTotals {
  readonly count: number;
  readonly amountByCurrency: CurrencyAmounts;
}

/** The money that is needed for the payments selected on the screen. */
export interface SelectedPaymentsCost {
  readonly principal: number | null;
  readonly fees: KnownMoney | null;
  readonly totalDebit: KnownMoney | null;
  /** The server's warning about these payments. May be empty. */
  readonly message: string;
}

/** Balances of the company's account at Selcom, and the payments that will be made from it. */
export interface FundingDashboard {
  readonly available: KnownMoney | null;
  readonly books: KnownMoney | null;
  readonly difference: KnownMoney | null;
  readonly operatingBankBooks: KnownMoney | null;
  /** Null if the server sent no queues. */
  readonly approvedUnpaid: QueueTotals | null;
  readonly awaitingApproval: QueueTotals | null;
  readonly inProcess: QueueTotals | null;
  readonly selected: SelectedPaymentsCost;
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

function readFigure(value: unknown): number | null {
  const amount = Math.round(amountValue(fieldText(value) || Number.NaN));
  return Number.isFinite(amount) ? amount : null;
}

/** A queue that is missing in the reply counts as empty. */
function readQueue(queues: JsonRecord | null, fields: FieldList): QueueTotals | null {
  if (!queues) return null;
  const queue = firstPresentRecord(queues, fields) ?? {};
  return { count: amountOrZero(queue.count), amountByCurrency: nestedRecord(queue, 'amountByCurrency') ?? {} };
}

/** `error` is filled if Selcom couldn't be asked. */
export interface SelcomBalanceCheck {
  readonly available: KnownMoney;
  readonly error: string;
}

export function readSelcomBalanceCheck(reply: unknown): SelcomBalanceCheck {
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
    formatMoneyWhole(amountOrZero(amount), currency),
  );
  return [count, ...(amounts.length > 0 ? amounts : ['TZS 0'])].join(' · ');
}
