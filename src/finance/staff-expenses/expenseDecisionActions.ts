/*
 * Carries out the one-step decisions on staff expenses: submitting drafts, approving or rejecting,
 * and settling payment requests. The returned methods turn a row into a `Decision`, and `decide`
 * posts it through `sendStepOnce` inside `press`, which ties the step to the card it was started
 * from. If the outcome stays unclear, the user gets a warning with the record's current state
 * instead of a success message. That state comes from the decision's own `loadStatusMessage`,
 * which reads the matching list or line again.
 */
import { apiPath } from '@/core/http/apiPath';
import { formatUnconfirmedStep, sendStepOnce } from '@/core/http/sendStepOnce';
import type { RecordName } from '@/core/http/unconfirmedSubmission';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

import {
  canSettlePaymentRequest,
  fetchMoneyRequests,
  type PaymentRequest,
  requestStatusMessage,
  type TransferRequest,
} from './moneyRequests';
import type { StaffExpenseInternals } from './staffExpenseInternals';
import { fetchStaffExpenseLines, loadExpenseStatusMessage, type StaffExpenseLine } from './staffExpenseLine';
import { paymentCardKey, transferCardKey } from './staffExpenseState';

/**
 * The subject of the messages about a step, chosen by verb. A decision can replace it with its own
 * `title`.
 */
const TITLES = {
  approve: 'The approval',
  reject: 'The rejection',
  submit: 'The line',
  settle: 'The settlement',
} as const;

export type StaffExpenseVerdict = 'approve' | 'reject';

interface Decision {
  /**
   * Names the record the step is for. The prefix tells kinds apart, so payment request 7 is
   * `request:7` and transfer 7 is `transfer-request:7`.
   */
  readonly record: RecordName;
  /** Path of the record. The action, such as "/approve", is added to it. */
  readonly path: string;
  readonly title?: string;
  /** If missing, the server's own message is shown. */
  readonly success?: string;
  /**
   * Passed to `sendStepOnce` as a function, so the state is read when it is needed and not when
   * the button is pressed.
   */
  loadStatusMessage(): Promise<string>;
  /** For a settlement: whether `loadStatusMessage` has found the request settled. */
  isSettled?(): boolean;
}

/** Submits, approves, rejects and settles expenses, payments and transfers. */
export function createExpenseDecisionActions({ token, viewModel, press, asWarning }: StaffExpenseInternals) {
  // The verb is used three times: as the action for `press`, as the last part of the path and as
  // the key of the default title. For example, settling payment request 7 posts to
  // `/staff-expenses/payment-requests/7/settle`.
  function decide(
    place: string,
    verb: keyof typeof TITLES,
    { record, path, title = TITLES[verb], success, loadStatusMessage, isSettled }: Decision,
  ): Promise<boolean> {
    return press(place, verb, async () => {
      // Only a rejection carries a reason, and it is a fixed text. The other steps send an empty
      // object.
      const body = verb === 'reject' ? { reason: 'Rejected' } : {};
      const end = await sendStepOnce(
        token,
        { record, path: `${path}/${verb}`, body, title },
        loadStatusMessage,
        isSettled,
      );
      // Must come before the success text, because an unclear end has no confirmed answer to
      // report.
      if (end.status === 'unclear') return asWarning(formatUnconfirmedStep(end, end.currentState));
      // Falls back to the `banner` of the server's answer, or to an empty string if the answer is
      // not a record.
      return success || (isJsonRecord(end.answer) ? fieldText(end.answer.banner) : '');
    });
  }

  const decideLine = ({ id }: StaffExpenseLine, verb: StaffExpenseVerdict | 'submit', success?: string) =>
    decide(id, verb, {
      record: `staff-expense:${id}`,
      path: apiPath`/staff-expenses/${id}`,
      success,
      loadStatusMessage: () => loadExpenseStatusMessage(token, id),
    });

  return {
    submitLine: (line: StaffExpenseLine) =>
      decideLine(line, 'submit', 'Submitted for expense approval. No cost posted and no money moved.'),
    decideLine: (line: StaffExpenseLine, verdict: StaffExpenseVerdict) => decideLine(line, verdict),

    /** Submits all lines that were saved for the open request. */
    submitRequest(): Promise<boolean> {
      // Read once, so that the path, the record name and the later count of drafts refer to the
      // same request even if the store changes meanwhile.
      const { openRequest } = viewModel.store.getState();
      return decide('entry', 'submit', {
        record: `staff-expense:${openRequest}`,
        path: apiPath`/staff-expenses/requests/${openRequest}`,
        title: 'The request',
        success: 'Request submitted for line-level approval. No payment was created.',
        async loadStatusMessage() {
          const { lines } = await fetchStaffExpenseLines(token, 'draft');
          // Submitting a request moves its lines out of draft, so the remaining drafts show how
          // far it got. With 2 drafts of this request among 5 listed, the message says that 2 are
          // still drafts.
          const drafts = lines.filter(({ requestId }) => requestId === openRequest).length;
          return drafts > 0 ? `${drafts} of its lines are still drafts.` : 'None of its lines is a draft any more.';
        },
      });
    },

    decidePayment(request: PaymentRequest, verb: StaffExpenseVerdict | 'settle'): Promise<boolean> {
      const { id } = request;
      // Starts with the row the user saw, and `loadStatusMessage` replaces it with the fresh list.
      // `isSettled` reads this shared variable, so until a reload it judges the old row. After
      // one, a request counts as settled if it is gone from the list or can no longer be settled.
      let payments: readonly PaymentRequest[] = [request];
      return decide(paymentCardKey(request), verb, {
        record: `request:${id}`,
        path: apiPath`/staff-expenses/payment-requests/${id}`,
        async loadStatusMessage() {
          payments = (await fetchMoneyRequests(token)).payments;
          return requestStatusMessage(payments, id);
        },
        isSettled:
          verb === 'settle' ? () => !payments.some((one) => one.id === id && canSettlePaymentRequest(one)) : undefined,
      });
    },

    decideTransfer(request: TransferRequest, verdict: StaffExpenseVerdict): Promise<boolean> {
      const { id } = request;
      return decide(transferCardKey(request), verdict, {
        record: `transfer-request:${id}`,
        path: apiPath`/staff-expenses/transfers/${id}`,
        // Transfers have no settle step here, so no `isSettled` is given and the reloaded list
        // serves only for the message.
        loadStatusMessage: async () => requestStatusMessage((await fetchMoneyRequests(token)).transfers, id),
      });
    },
  };
}
