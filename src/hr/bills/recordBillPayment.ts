import { createStore } from 'zustand/vanilla';

import { fetchAuthedResourcePost } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { authSessionWasReplaced, currentAuthSessionEpoch, sessionChangeListeners } from '@/core/http/sessionEpoch';
import { closeSubmission, loadUnconfirmedSubmissions, submitOnce } from '@/core/http/submissionMemory';
import { mayStillBeAnswered, type UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import {
  type BillPaidAmount,
  type BillToPay,
  billPaymentTitle,
  readUnifiedPaymentResult,
  type UnifiedPaymentRequest,
  type UnifiedPaymentResult,
} from '@/records/payroll/billPayment';
import {
  BILL_PAYMENTS_PATH,
  type BillPaymentDetails,
  buildBillSubmission,
} from '@/records/payroll/buildBillSubmission';
import { sumWholeShillings } from '@/records/payroll/payrollAmounts';
import { fetchPaidAmounts } from './fetchPaidAmounts';

/** A payment exactly as the user reviewed it. */
export interface ReviewedBillPayment extends BillPaymentDetails {
  readonly key: string;
}

export type BillPaymentOutcome =
  | { readonly status: 'recorded'; readonly total: number }
  /** An earlier, unconfirmed payment turned out to be in the books. `rowIds` are the bills it paid. */
  | { readonly status: 'found'; readonly title: string; readonly rowIds: readonly string[]; readonly total: number }
  /** `isAnswered` means that the server answered and recorded nothing, so there is nothing to confirm again. */
  | { readonly status: 'refused'; readonly message: string; readonly isAnswered?: boolean }
  | { readonly status: 'unclear'; readonly message: string };

type FoundBills = Extract<BillPaymentOutcome, { status: 'found' }>;

/**
 * All bill payments share this name, so a payment after an unconfirmed one reuses its key. The server then books only
 * one of the two.
 */
const FORM = 'bills';
const NOT_RECORDED = 'The payment was not recorded.';
const UNCLEAR =
  "We're not sure whether the payment was recorded. The list doesn't show it yet. Confirm it again. It won't be recorded twice.";

interface Recording {
  /** Describes the payment being recorded. Empty if there is none. */
  readonly title: string;
  /** The message about how the last payment ended. */
  readonly said: string;
}

/** The payment being recorded, from any list of bills. It continues when the user leaves that list. */
export const billRecordingStore = createStore<Recording>(() => ({ title: '', said: '' }));
sessionChangeListeners.add(() => billRecordingStore.setState({ title: '', said: '' }));

export function isRecordingBills(): boolean {
  return billRecordingStore.getState().title !== '';
}

async function openPayment(): Promise<UnconfirmedSubmission | undefined> {
  return (await loadUnconfirmedSubmissions()).find(({ path }) => path === BILL_PAYMENTS_PATH);
}

/** Asks the server what the payment would do. Nothing is recorded. */
export async function reviewBillPayment(
  token: string,
  keyPrefix: string,
  payment: UnifiedPaymentRequest,
): Promise<{ readonly key: string; readonly answer: UnifiedPaymentResult }> {
  // Always a new key, even if another payment is unconfirmed: that one may be settled before this one is confirmed.
  const key = newKey(keyPrefix);
  const body = { confirm: false, ...payment, client_request_key: key };
  const answer = readUnifiedPaymentResult(
    await fetchAuthedResourcePost(BILL_PAYMENTS_PATH, token, body, { onlyReads: true }),
  );
  billRecordingStore.setState({ said: '' });
  return { key, answer };
}

function newKey(prefix: string): string {
  return `${prefix}-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 12)}`;
}

/** Checks whether an unconfirmed payment is in the books. Null if it isn't, or if there is none. */
export async function resolveUnconfirmedBillPayment(token: string): Promise<FoundBills | null> {
  const open = await openPayment();
  const found = open && (await findAmong(token, open.contents));
  if (!found) return null;
  await closeSubmission(open.key);
  return found;
}

/**
 * Records a reviewed payment once. `wordsOf` describes the outcome to users who open a list later. Null while another
 * payment is being recorded.
 */
export async function recordBillPayment(
  token: string,
  reviewed: ReviewedBillPayment,
  wordsOf: (end: BillPaymentOutcome) => string,
): Promise<BillPaymentOutcome | null> {
  if (isRecordingBills()) return null;
  const session = currentAuthSessionEpoch();
  billRecordingStore.setState({ title: titleOf(reviewed), said: '' });
  let end: BillPaymentOutcome = { status: 'unclear', message: UNCLEAR };
  try {
    end = await send(token, reviewed);
  } finally {
    if (!authSessionWasReplaced(session)) billRecordingStore.setState({ title: '', said: wordsOf(end) });
  }
  return end;
}

function titleOf({ payment }: ReviewedBillPayment): string {
  return billPaymentTitle(payment.extras.map(({ amount }) => amount));
}

async function send(token: string, reviewed: ReviewedBillPayment): Promise<BillPaymentOutcome> {
  const { payment, key } = reviewed;
  const earlier = await openPayment();
  if (earlier) {
    try {
      const found = await resolveUnconfirmedBillPayment(token);
      if (found) return found;
    } catch (error) {
      return {
        status: 'unclear',
        message: parseApiError(error, "Couldn't load the list, so nothing was sent. Try again."),
      };
    }
    // Both payments would have the same key, and the other tab would mistake this payment's answer for its own.
    if (mayStillBeAnswered(earlier)) {
      const message = `Another payment is still being recorded: ${earlier.title}. Wait a moment, then confirm again.`;
      return { status: 'refused', message };
    }
  }
  const submission = buildBillSubmission(token, reviewed);
  const { content } = submission;
  const outcome = await submitOnce(token, { ...submission, form: FORM, newKey: key });
  switch (outcome.status) {
    case 'held':
      return {
        status: 'refused',
        message: `An earlier payment for one of these bills isn't confirmed yet: ${outcome.unconfirmed.title}. Settle that one first.`,
      };
    case 'unknown': {
      const found = await resolveUnconfirmedBillPayment(token).catch(() => null);
      return found ?? { status: 'unclear', message: UNCLEAR };
    }
  }
  const isBooked = outcome.status !== 'refused';
  const recorded: BillPaymentOutcome = {
    status: 'recorded',
    total: sumWholeShillings(payment.extras, ({ amount }) => amount),
  };
  const refused: BillPaymentOutcome = {
    status: 'refused',
    message: isBooked ? '' : refusalWords(outcome),
    isAnswered: !isBooked && outcome.error === undefined,
  };
  if (!earlier) return isBooked ? recorded : refused;
  // The answer may be about the earlier payment with the same key. The list shows which one is in the books.
  const found = await findAmong(token, [...earlier.contents, content]).catch(() => undefined);
  if (found?.isLatest) return recorded;
  if (found) return found;
  const isSame = earlier.contents.every((sent) => JSON.stringify(sent) === JSON.stringify(content));
  if (isBooked && isSame) return recorded;
  return isBooked ? { status: 'unclear', message: `${NOT_RECORDED} Check the list, then review it again.` } : refused;
}

function refusalWords({ answer, error }: { readonly answer?: unknown; readonly error?: unknown }): string {
  if (error !== undefined) return parseApiError(error, NOT_RECORDED);
  return readUnifiedPaymentResult(answer).blockReason || 'Nothing was recorded.';
}

/** Finds the newest payment that reached the books: its bills show exactly its amounts as newly paid. */
async function findAmong(
  token: string,
  contents: readonly JsonRecord[],
): Promise<(FoundBills & { readonly isLatest: boolean }) | null> {
  const lists = new Map<string, Promise<readonly BillPaidAmount[]>>();
  for (const content of contents.toReversed()) {
    const month = fieldText(content.month);
    const list = lists.get(month) ?? fetchPaidAmounts(token, month);
    lists.set(month, list);
    const now = new Map((await list).map(({ id, paid }) => [id, paid]));
    const amounts = readRecords(content.extras).map(({ amount }) => amountOrZero(amount));
    const rows = readRecords(content.rows).map(({ id, paid }) => ({ id: fieldText(id), paid: amountOrZero(paid) }));
    const isBooked = rows.every(({ id, paid }, at) => now.get(id) === paid + (amounts[at] ?? 0));
    if (isBooked && amounts.some((amount) => amount > 0)) {
      return {
        status: 'found',
        title: billPaymentTitle(amounts),
        rowIds: rows.map(({ id }) => id),
        total: sumWholeShillings(amounts, (amount) => amount),
        isLatest: content === contents.at(-1),
      };
    }
  }
  return null;
}

export function readBillPaidAmounts(bills: readonly BillToPay[]): readonly BillPaidAmount[] {
  return bills.map(({ row }) => row);
}
