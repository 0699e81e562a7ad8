import { createStore } from 'zustand/vanilla';

import { fetchAuthedResourcePost } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isAwaited, type OpenSubmission } from '@/core/http/openSubmission';
import { authSessionWasReplaced, currentAuthSessionEpoch, sessionChanged } from '@/core/http/sessionEpoch';
import { closeSubmission, readSubmissions, submitOnce } from '@/core/http/submissionMemory';
import { fieldText, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import {
  type BillMark,
  type BillToPay,
  paymentTitle,
  readUnifiedPaymentResult,
  type UnifiedPaymentRequest,
  type UnifiedPaymentResult,
} from '@/records/payroll/billPayment';
import { BILL_PAYMENTS, type BillsPaid, billSubmission } from '@/records/payroll/billSubmission';
import { sumOf } from '@/records/payroll/payrollAmounts';
import { fetchMarks } from './billLists';

/** A payment as it was reviewed: just this is recorded. */
export interface ReviewedBills extends BillsPaid {
  readonly key: string;
}

/** What became of a payment that was to be recorded. */
export type BillEnd =
  | { readonly status: 'recorded'; readonly total: number }
  /** One had no clear answer, and its bills show that it is in the books. `rowIds` are those in the list. */
  | { readonly status: 'found'; readonly title: string; readonly rowIds: readonly string[]; readonly total: number }
  /** `isAnswered` when the server took it and recorded nothing: there is nothing to confirm again. */
  | { readonly status: 'refused'; readonly message: string; readonly isAnswered?: boolean }
  | { readonly status: 'unclear'; readonly message: string };

type FoundBills = Extract<BillEnd, { status: 'found' }>;

/** Whatever is paid after a lost answer goes out under that one's key, so that the books take only one of the two. */
const FORM = 'bills';
const NOT_RECORDED = 'The payment was not recorded.';
const UNCLEAR =
  'No clear answer came, and the list does not show the payment yet. Confirm it again: it is recorded only once.';

interface Recording {
  /** In the user's words; empty while nothing is being recorded. */
  readonly title: string;
  /** How the last one ended. */
  readonly said: string;
}

/** The payment that is under way, whatever list it came from: it outlives its list. */
export const billRecording = createStore<Recording>(() => ({ title: '', said: '' }));
sessionChanged.add(() => billRecording.setState({ title: '', said: '' }));

export function isRecordingBills(): boolean {
  return billRecording.getState().title !== '';
}

async function openPayment(): Promise<OpenSubmission | undefined> {
  return (await readSubmissions()).find(({ path }) => path === BILL_PAYMENTS);
}

/** Asks what recording a payment would do. Nothing is written. */
export async function reviewBills(
  token: string,
  keyPrefix: string,
  payment: UnifiedPaymentRequest,
): Promise<{ readonly key: string; readonly answer: UnifiedPaymentResult }> {
  // Its own, also while another payment has no clear answer: that one may have ended before this one is confirmed.
  const key = newKey(keyPrefix);
  const body = { confirm: false, ...payment, client_request_key: key };
  const answer = readUnifiedPaymentResult(
    await fetchAuthedResourcePost(BILL_PAYMENTS, token, body, { onlyReads: true }),
  );
  billRecording.setState({ said: '' });
  return { key, answer };
}

function newKey(prefix: string): string {
  return `${prefix}-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 12)}`;
}

/** Looks whether a payment without a clear answer is in the books. Null when there is none, or it isn't there. */
export async function findLostPayment(token: string): Promise<FoundBills | null> {
  const open = await openPayment();
  const found = open && (await findAmong(token, open.contents));
  if (!found) return null;
  await closeSubmission(open.key);
  return found;
}

/**
 * Records a reviewed payment, once. `wordsOf` tells the end to whoever opens a list only afterwards. Null while another
 * one is under way.
 */
export async function recordBills(
  token: string,
  reviewed: ReviewedBills,
  wordsOf: (end: BillEnd) => string,
): Promise<BillEnd | null> {
  if (isRecordingBills()) return null;
  const session = currentAuthSessionEpoch();
  billRecording.setState({ title: titleOf(reviewed), said: '' });
  let end: BillEnd = { status: 'unclear', message: UNCLEAR };
  try {
    end = await send(token, reviewed);
  } finally {
    if (!authSessionWasReplaced(session)) billRecording.setState({ title: '', said: wordsOf(end) });
  }
  return end;
}

function titleOf({ payment }: ReviewedBills): string {
  return paymentTitle(payment.extras.map(({ amount }) => amount));
}

async function send(token: string, reviewed: ReviewedBills): Promise<BillEnd> {
  const { payment, key } = reviewed;
  const earlier = await openPayment();
  if (earlier) {
    try {
      const found = await findLostPayment(token);
      if (found) return found;
    } catch (error) {
      return { status: 'unclear', message: parseApiError(error, 'The list could not be read. Nothing was sent.') };
    }
    // Both have one key: while another tab waits, it would take the answer to this one for its own.
    if (isAwaited(earlier)) {
      const message = `Another payment is still being recorded: ${earlier.title}. Wait a moment, then confirm again.`;
      return { status: 'refused', message };
    }
  }
  const submission = billSubmission(token, reviewed);
  const { content } = submission;
  const outcome = await submitOnce(token, { ...submission, form: FORM, newKey: key });
  switch (outcome.status) {
    case 'held':
      return {
        status: 'refused',
        message: `${outcome.open.title} had no clear answer, and pays one of these bills. Settle that one first.`,
      };
    case 'unknown': {
      const found = await findLostPayment(token).catch(() => null);
      return found ?? { status: 'unclear', message: UNCLEAR };
    }
  }
  const isBooked = outcome.status !== 'refused';
  const recorded: BillEnd = { status: 'recorded', total: sumOf(payment.extras, ({ amount }) => amount) };
  const refused: BillEnd = {
    status: 'refused',
    message: isBooked ? '' : refusalWords(outcome),
    isAnswered: !isBooked && outcome.error === undefined,
  };
  if (!earlier) return isBooked ? recorded : refused;
  // The answer may be that of the earlier try: the list tells which of them is in the books.
  const found = await findAmong(token, [...earlier.contents, content]).catch(() => undefined);
  if (found?.isLatest) return recorded;
  if (found) return found;
  const isSame = earlier.contents.every((sent) => JSON.stringify(sent) === JSON.stringify(content));
  if (isBooked && isSame) return recorded;
  return isBooked ? { status: 'unclear', message: `${NOT_RECORDED} Look at the list, and review it again.` } : refused;
}

function refusalWords({ answer, error }: { readonly answer?: unknown; readonly error?: unknown }): string {
  if (error !== undefined) return parseApiError(error, NOT_RECORDED);
  return readUnifiedPaymentResult(answer).blockReason || 'Nothing was recorded.';
}

/** Which of these contents is in the books, the latest first: each of its bills has been paid just that much more. */
async function findAmong(
  token: string,
  contents: readonly JsonRecord[],
): Promise<(FoundBills & { readonly isLatest: boolean }) | null> {
  const lists = new Map<string, Promise<readonly BillMark[]>>();
  for (const content of contents.toReversed()) {
    const month = fieldText(content.month);
    const list = lists.get(month) ?? fetchMarks(token, month);
    lists.set(month, list);
    const now = new Map((await list).map(({ id, paid }) => [id, paid]));
    const amounts = recordsIn(content.extras).map(({ amount }) => readableAmount(amount));
    const rows = recordsIn(content.rows).map(({ id, paid }) => ({ id: fieldText(id), paid: readableAmount(paid) }));
    const isBooked = rows.every(({ id, paid }, at) => now.get(id) === paid + (amounts[at] ?? 0));
    if (isBooked && amounts.some((amount) => amount > 0)) {
      return {
        status: 'found',
        title: paymentTitle(amounts),
        rowIds: rows.map(({ id }) => id),
        total: sumOf(amounts, (amount) => amount),
        isLatest: content === contents.at(-1),
      };
    }
  }
  return null;
}

export function marksOf(bills: readonly BillToPay[]): readonly BillMark[] {
  return bills.map(({ row }) => row);
}
