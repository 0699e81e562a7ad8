/*
 * Carries out what an owner decides about one listed payout request and reports how it ended. The
 * public functions differ in action, title and body, while `act` does the sending for all of them.
 * If the outcome stays unclear, the message is completed with the status that `standing` reads
 * from the server. For a payout destination, `addDestination` must come first, as it sets which
 * request the fields belong to.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { takeStep, unclearStepWords } from '@/core/http/takeStep';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { codeWords } from '@/core/text/codeWords';
import { EMPTY_ACCOUNT, withChannel } from '@/records/payouts/accountEntry';
import type { OwnerPayoutInternals } from './ownerPayoutInternals';
import { accountProblem, destinationBody } from './ownerPayoutState';
import { type OwnerPayoutRequest, readOwnerRequests } from './ownerRequest';
import { PAYOUT_REQUESTS, pathTo } from './sendOwnerRequest';

interface OwnerStep {
  readonly action: string;
  /** How messages to the user name this step. */
  readonly title: string;
  readonly body?: JsonRecord;
}

export function createRequestSteps({ token, viewModel, begin, press }: OwnerPayoutInternals) {
  const { getState, setState } = viewModel.store;

  // A request that has left the list is an expected result with its own sentence, not a failure.
  async function standing(id: string): Promise<string> {
    const { items } = readOwnerRequests(await fetchAuthedResource(PAYOUT_REQUESTS, token));
    const request = items.find((one) => one.id === id);
    return request ? `The request is now "${codeWords(request.status)}".` : 'The request is no longer listed.';
  }

  // `button` contains the request's id, as in `accept 7`, so the same step on two requests has two
  // names.
  function act(button: string, id: string, { action, title, body }: OwnerStep): Promise<boolean> {
    const work = async () => {
      const path = pathTo(id) + apiPath`/${action}`;
      const end = await takeStep(token, { record: `request:${id}`, path, body, title }, () => standing(id));
      // Turned into an error so that `press` doesn't take the step as done. The owner is told the
      // outcome is open and what the status is now.
      if (end.status === 'unclear') throw new Error(unclearStepWords(end, end.now));
      return '';
    };
    return press(button, work, 'Request failed.');
  }

  return {
    cancelRequest: ({ id }: OwnerPayoutRequest) =>
      act(`cancel ${id}`, id, { action: 'cancel', title: 'The cancellation' }),
    // One action covers both answers: the body carries true to accept and false to decline.
    answerIncrease: ({ id }: OwnerPayoutRequest, accept: boolean) =>
      act(`${accept ? 'accept' : 'decline'} ${id}`, id, {
        action: 'accept-increase',
        title: `${accept ? 'Accepting' : 'Declining'} the increase`,
        body: { accept },
      }),
    addDestination({ id }: OwnerPayoutRequest): void {
      begin();
      // The fields start on mobile money. The form for a new request is closed, since it uses the
      // same `account`.
      setState({ addingTo: id, formStep: 'closed', account: withChannel(getState().account, 'mobile_money') });
    },
    async saveDestination({ id }: OwnerPayoutRequest): Promise<void> {
      const { account } = getState();
      const problem = accountProblem(account);
      // Stops before anything is sent. The entries stay as they are, with the problem added.
      if (problem) return setState({ account: { ...account, error: problem } });
      const body = { payout_channel: account.channel, destination: destinationBody(account) };
      const step = { action: 'destination', title: 'The payout destination', body };
      // After a failed step `addingTo` and the account are left alone, so the owner can try again
      // without retyping.
      if (!(await act(`destination ${id}`, id, step))) return;
      // What the owner has changed meanwhile isn't saved, so it stays in the fields.
      if (getState().account.draft === account.draft) setState({ addingTo: '', account: EMPTY_ACCOUNT, editing: null });
    },
  };
}
