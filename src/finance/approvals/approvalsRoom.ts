import { createDesk, type Desk, type Words } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { workflowUnavailableMessage } from '@/core/http/errorSentences';
import { requestMoney } from '@/records/requests/requestSummary';

import type { ApprovalItem } from './approvalItem';
import { type ApprovalsState, FIRST_STATE, NO_PAYOUTS, NOTHING_TOLD } from './approvalsState';
import { canBeSettled } from './decisions';
import { type Inbox, readInbox, readOwnerPayouts } from './inbox';
import { approvalRowStatusLine } from './statusBuckets';

const INBOX = '/requests-approvals/inbox';
const PAYOUTS = '/truck-owner/payout-requests';

export interface Standing {
  readonly text: string;
  /** It waits for no settlement any more. */
  readonly isSettled: boolean;
}

/** What all parts of the desk work with. */
export type ApprovalsRoom = ReturnType<typeof createApprovalsRoom>;

export function createApprovalsRoom(token: string) {
  /** The last decision that is saved, in words: all else that is told and no error asks to be looked at. */
  let done = '';
  const desk: Desk<ApprovalsState> = createDesk<ApprovalsState>(
    FIRST_STATE,
    // What can't be read concerns all requests.
    (text, isError) =>
      setState(({ busy, toldAt }) => ({
        told: { text, isError, isWarning: !isError && text !== done },
        toldAt: busy.has('decision') ? toldAt : '',
      })),
  );
  const { getState, setState } = desk.store;

  /** The newest answer to come. */
  let reading: Promise<Inbox> | undefined;
  const readRequests = readInto(desk, 'inbox', {
    of: [INBOX],
    ask() {
      reading = fetchAuthedResource(getState().includeQa ? `${INBOX}?include_qa=1` : INBOX, token).then(readInbox);
      return reading;
    },
    failure: (error) => workflowUnavailableMessage(error, 'Requests could not be loaded.'),
  });
  readInto(desk, 'payouts', {
    of: [PAYOUTS],
    async ask() {
      const requests = await reading;
      // Most users see none, and may not ask for them either.
      if (!requests?.lists.get('owner_payout')?.length) return NO_PAYOUTS;
      return readOwnerPayouts(await fetchAuthedResource(PAYOUTS, token));
    },
  });

  async function readAgain(): Promise<Inbox> {
    const read = await readRequests();
    if (read.status !== 'ready') throw new Error(read.message);
    return read.value;
  }

  async function standing({ key }: Pick<ApprovalItem, 'key'>): Promise<Standing> {
    const item = [...(await readAgain()).lists.values()].flat().find((one) => one.key === key);
    if (!item) return { text: 'The request is no longer listed here.', isSettled: true };
    const text = `It reads "${approvalRowStatusLine(item)}" now, with ${requestMoney(item.requested, item.currency)} requested.`;
    return { text, isSettled: !canBeSettled(item) };
  }

  function press(
    work: () => Promise<Words | undefined>,
    failure: string,
    button: string,
    toldAt = '',
  ): Promise<boolean> {
    if (!getState().busy.has('decision')) setState({ ...NOTHING_TOLD, toldAt });
    return desk.press('decision', work, (error) => workflowUnavailableMessage(error, failure), button);
  }

  return {
    token,
    desk,
    readRequests,
    readAgain,
    standing,
    press,
    /** For the words of a decision that is saved. */
    asDone(words: string): string {
      done = words;
      return words;
    },
  };
}
