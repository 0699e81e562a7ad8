/*
 * Sends the owner's steps on a payout request that already exists: cancelling it, answering a
 * proposed increase, or naming the account to be paid. All three go through `act`, which builds
 * the path, sends the step and makes an unclear ending fail. Naming an account takes two calls:
 * `addDestination` opens the account fields for one request, and `saveDestination` checks and
 * sends what they hold.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { formatUnconfirmedStep, sendStepOnce } from '@/core/http/sendStepOnce';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { codeToWords } from '@/core/text/codeToWords';
import { EMPTY_PAYOUT_ACCOUNT, withPayoutChannel } from '@/records/payouts/payoutAccountDraft';
import type { OwnerPayoutInternals } from './ownerPayoutInternals';
import { buildOwnerDestinationBody, validatePayoutAccount } from './ownerPayoutState';
import { type OwnerPayoutRequest, readOwnerRequests } from './ownerRequest';
import { OWNER_PAYOUT_REQUESTS_PATH, payoutRequestPath } from './sendOwnerRequest';

interface OwnerStep {
  readonly action: string;
  /** How messages to the user name this step. */
  readonly title: string;
  readonly body?: JsonRecord;
}

export function createOwnerRequestActions({ token, viewModel, begin, press }: OwnerPayoutInternals) {
  const { getState, setState } = viewModel.store;

  // Fetches the list instead of using the one in the store, because the step in question may have
  // changed the status on the server.
  async function standing(id: string): Promise<string> {
    const { items } = readOwnerRequests(await fetchAuthedResource(OWNER_PAYOUT_REQUESTS_PATH, token));
    const request = items.find((one) => one.id === id);
    return request ? `The request is now "${codeToWords(request.status)}".` : 'The request is no longer listed.';
  }

  function act(button: string, id: string, { action, title, body }: OwnerStep): Promise<boolean> {
    const work = async () => {
      const path = payoutRequestPath(id) + apiPath`/${action}`;
      // The record is named after the request and not the action, so cancelling request 7 and
      // answering its increase both use `request:7`.
      const end = await sendStepOnce(token, { record: `request:${id}`, path, body, title }, () => standing(id));
      // This has to throw. After a plain return the step would count as done, and
      // `saveDestination` would empty the fields.
      if (end.status === 'unclear') throw new Error(formatUnconfirmedStep(end, end.currentState));
      return '';
    };
    return press(button, work, 'Request failed.');
  }

  return {
    cancelRequest: ({ id }: OwnerPayoutRequest) =>
      act(`cancel ${id}`, id, { action: 'cancel', title: 'The cancellation' }),
    // Declining uses the same action as accepting. Only `accept: false` in the body tells them
    // apart.
    answerIncrease: ({ id }: OwnerPayoutRequest, accept: boolean) =>
      act(`${accept ? 'accept' : 'decline'} ${id}`, id, {
        action: 'accept-increase',
        title: `${accept ? 'Accepting' : 'Declining'} the increase`,
        body: { accept },
      }),
    addDestination({ id }: OwnerPayoutRequest): void {
      begin();
      // The new-request form closes because both forms fill the one `account` in the store.
      setState({ addingTo: id, formStep: 'closed', account: withPayoutChannel(getState().account, 'mobile_money') });
    },
    async saveDestination({ id }: OwnerPayoutRequest): Promise<void> {
      const { account } = getState();
      // Checked before `act`, so an account with a problem is never sent and the message stands
      // with the account.
      const problem = validatePayoutAccount(account);
      if (problem) return setState({ account: { ...account, error: problem } });
      const body = { payout_channel: account.channel, destination: buildOwnerDestinationBody(account) };
      const step = { action: 'destination', title: 'The payout destination', body };
      if (!(await act(`destination ${id}`, id, step))) return;
      // What the owner has changed meanwhile isn't saved, so it stays in the fields.
      if (getState().account.draft === account.draft)
        setState({ addingTo: '', account: EMPTY_PAYOUT_ACCOUNT, editing: null });
    },
  };
}
