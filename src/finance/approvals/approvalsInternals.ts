import { fetchAuthedResource } from '@/core/http/authedCalls';
import { workflowUnavailableMessage } from '@/core/http/errorSentences';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { type ActionMessage, createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { formatRequestAmount } from '@/records/requests/requestSummary';
import { canSettleApprovalItem } from './approvalDecisions';
import { type ApprovalInbox, readApprovalInbox, readPayoutDetailsByRequest } from './approvalInbox';
import type { ApprovalItem } from './approvalItem';
import {
  type ApprovalsState,
  CLEARED_MESSAGE_STATE,
  INITIAL_APPROVALS_STATE,
  NO_PAYOUT_DETAILS,
} from './approvalsState';
import { approvalRowStatusLine } from './statusBuckets';

const INBOX = '/requests-approvals/inbox';
const PAYOUTS = '/truck-owner/payout-requests';

export interface ApprovalRequestStatus {
  readonly text: string;
  /** True if the request doesn't wait for a settlement any more. */
  readonly isSettled: boolean;
}

/** Shared by all parts of the approvals view model. */
export type ApprovalsInternals = ReturnType<typeof createApprovalsInternals>;

export function createApprovalsInternals(token: string) {
  /** Message about the last saved decision. Any other message that isn't an error is shown as a warning. */
  let done = '';
  const viewModel: ViewModel<ApprovalsState> = createViewModel<ApprovalsState>(
    INITIAL_APPROVALS_STATE,
    // A loading error concerns all requests, so it isn't shown on a single card.
    (text, isError) =>
      setState(({ busy, messageRequestKey }) => ({
        message: { text, isError, isWarning: !isError && text !== done },
        messageRequestKey: busy.has('decision') ? messageRequestKey : '',
      })),
  );
  const { getState, setState } = viewModel.store;

  /** The inbox that is loading, or that was loaded last. */
  let reading: Promise<ApprovalInbox> | undefined;
  const readRequests = autoLoadField(viewModel, 'inbox', {
    dependsOn: [INBOX],
    load() {
      reading = fetchAuthedResource(getState().includeQa ? `${INBOX}?include_qa=1` : INBOX, token).then(
        readApprovalInbox,
      );
      return reading;
    },
    failure: (error) => workflowUnavailableMessage(error, 'Requests could not be loaded.'),
  });
  autoLoadField(viewModel, 'payouts', {
    dependsOn: [PAYOUTS],
    async load() {
      const requests = await reading;
      // Most users see no owner payouts, and aren't allowed to load their list either.
      if (!requests?.lists.get('owner_payout')?.length) return NO_PAYOUT_DETAILS;
      return readPayoutDetailsByRequest(await fetchAuthedResource(PAYOUTS, token));
    },
  });

  async function reload(): Promise<ApprovalInbox> {
    const read = await readRequests();
    if (read.status !== 'ready') throw new Error(read.message);
    return read.value;
  }

  async function standing({ key }: Pick<ApprovalItem, 'key'>): Promise<ApprovalRequestStatus> {
    const item = [...(await reload()).lists.values()].flat().find((one) => one.key === key);
    if (!item) return { text: 'The request is no longer in the list.', isSettled: true };
    const text = `The request's status is now "${approvalRowStatusLine(item)}", with ${formatRequestAmount(item.requested, item.currency)} requested.`;
    return { text, isSettled: !canSettleApprovalItem(item) };
  }

  function press(
    work: () => Promise<ActionMessage | undefined>,
    failure: string,
    button: string,
    toldAt = '',
  ): Promise<boolean> {
    if (!getState().busy.has('decision')) setState({ ...CLEARED_MESSAGE_STATE, messageRequestKey: toldAt });
    return viewModel.runAction('decision', work, (error) => workflowUnavailableMessage(error, failure), button);
  }

  return {
    token,
    viewModel,
    readRequests,
    reload,
    standing,
    press,
    /** Marks a message as a success. Other messages are shown as warnings. */
    asDone(words: string): string {
      done = words;
      return words;
    },
  };
}
