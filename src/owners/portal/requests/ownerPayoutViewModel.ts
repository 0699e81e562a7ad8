import { LOADING } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { readInto } from '@/core/view-models/readInto';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';

import { PAYOUT_AVAILABILITY, readOwnerAvailability } from '../ownerPortalRecords';
import { createAccountSteps } from './accountSteps';
import { createRequestForm } from './newRequest';
import { createOwnerPayoutCore } from './ownerPayoutCore';
import { type OwnerRequestTab, readOwnerRequestDetails, readOwnerRequests } from './ownerRequest';
import { createRequestSending } from './requestSending';
import { createRequestSteps } from './requestSteps';
import { PAYOUT_REQUESTS, pathTo } from './sendOwnerRequest';

export type OwnerPayoutViewModel = ReturnType<typeof createOwnerPayoutViewModel>;

interface OwnerPayoutSeat {
  readonly token: string;
  /** Id of the signed-in owner. */
  readonly owner: string;
  /** Period of the figures. Empty for all days. */
  readonly from?: string;
  readonly to?: string;
  readonly startsWithForm?: boolean;
}

const LOADING_FAILED = 'Could not load owner requests.';

/** An owner's cash with the company, and the requests to pay it out. Nothing is paid here. */
export function createOwnerPayoutViewModel({ token, owner, from = '', to = '', startsWithForm }: OwnerPayoutSeat) {
  const core = createOwnerPayoutCore(token, startsWithForm ? 'open' : 'closed');
  const { viewModel, begin } = core;
  const { getState, setState } = viewModel.store;
  const newRequest = createRequestForm(core);
  const sending = createRequestSending(core, newRequest, owner);
  const period = from || to ? `?from=${encodeURIComponent(from)}&to=${encodeURIComponent(to)}` : '';

  readInto(viewModel, 'requests', {
    of: [PAYOUT_REQUESTS],
    async ask() {
      await sending.hearLateAnswer();
      return readOwnerRequests(await fetchAuthedResource(PAYOUT_REQUESTS, token));
    },
    failure: LOADING_FAILED,
  });
  readInto(viewModel, 'availability', {
    of: [PAYOUT_AVAILABILITY],
    ask: async () => readOwnerAvailability(await fetchAuthedResource(PAYOUT_AVAILABILITY + period, token)),
    failure: LOADING_FAILED,
  });
  const readDetails = readInto(viewModel, 'details', {
    of: [PAYOUT_REQUESTS],
    async ask() {
      const { openId } = getState();
      return openId ? readOwnerRequestDetails(await fetchAuthedResource(pathTo(openId), token)) : null;
    },
    failure: 'Could not open that request.',
  });
  const accounts = createAccountSteps(core);

  return {
    ...viewModel,
    ...newRequest,
    ...sending,
    ...accounts,
    ...createRequestSteps(core),
    async chooseFavourite(favourite: PayoutDestination): Promise<void> {
      begin();
      setState({ addingTo: '', formStep: 'open' });
      await accounts.fillFrom(favourite);
    },
    chooseTab: (tab: OwnerRequestTab) => setState({ tab }),
    toggleDetails(id: string): void {
      const isOpen = getState().openId === id;
      setState({ openId: isOpen ? '' : id, details: LOADING });
      if (!isOpen) void readDetails();
    },
  };
}
