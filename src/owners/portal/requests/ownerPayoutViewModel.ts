/*
 * Puts together the view model of the owner payout panel from separate groups of actions. All
 * groups get the same `internals`, so they work on one store and share its messages and its check
 * for a running action. The code here adds the loading of three fields and the few actions that
 * need a loader or another group. The returned object merges everything into one flat set of
 * actions.
 */
import { LOADING } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';

import { PAYOUT_AVAILABILITY_PATH, readOwnerPayoutAvailability } from '../ownerPortalRecords';
import { createOwnerPayoutInternals } from './ownerPayoutInternals';
import { type OwnerRequestTab, readOwnerRequestDetails, readOwnerRequests } from './ownerRequest';
import { createOwnerRequestActions } from './ownerRequestActions';
import { createOwnerRequestFormActions } from './ownerRequestFormActions';
import { createOwnerRequestSender } from './ownerRequestSender';
import { createPayoutAccountActions } from './payoutAccountActions';
import { OWNER_PAYOUT_REQUESTS_PATH, payoutRequestPath } from './sendOwnerRequest';

export type OwnerPayoutViewModel = ReturnType<typeof createOwnerPayoutViewModel>;

interface OwnerPayoutSeat {
  readonly token: string;
  /** Id of the signed-in owner. */
  readonly owner: string;
  /** Period of the figures. Empty for all days. */
  readonly from?: string;
  readonly to?: string;
  /**
   * Decides whether the form is open at the start; if left out, it is closed.
   */
  readonly startsWithForm?: boolean;
}

const LOADING_FAILED = 'Could not load owner requests.';

/** An owner's cash with the company, and the requests to pay it out. Nothing is paid here. */
export function createOwnerPayoutViewModel({ token, owner, from = '', to = '', startsWithForm }: OwnerPayoutSeat) {
  const internals = createOwnerPayoutInternals(token, startsWithForm ? 'open' : 'closed');
  const { viewModel, begin } = internals;
  const { getState, setState } = viewModel.store;
  // Made before the sender, which takes these form actions as an argument.
  const newRequest = createOwnerRequestFormActions(internals);
  const sending = createOwnerRequestSender(internals, newRequest, owner);
  // With only one end given, the other is sent as an empty value; with neither, the address stays
  // bare.
  const period = from || to ? `?from=${encodeURIComponent(from)}&to=${encodeURIComponent(to)}` : '';

  autoLoadField(viewModel, 'requests', {
    dependsOn: [OWNER_PAYOUT_REQUESTS_PATH],
    async load() {
      // Has to finish before the list is fetched. If it fails, the list isn't fetched in this
      // load.
      await sending.hearLateAnswer();
      return readOwnerRequests(await fetchAuthedResource(OWNER_PAYOUT_REQUESTS_PATH, token));
    },
    failure: LOADING_FAILED,
  });
  autoLoadField(viewModel, 'availability', {
    dependsOn: [PAYOUT_AVAILABILITY_PATH],
    load: async () => readOwnerPayoutAvailability(await fetchAuthedResource(PAYOUT_AVAILABILITY_PATH + period, token)),
    failure: LOADING_FAILED,
  });
  // The returned function is kept because `toggleDetails` starts this load itself when a request
  // is opened.
  const readDetails = autoLoadField(viewModel, 'details', {
    dependsOn: [OWNER_PAYOUT_REQUESTS_PATH],
    async load() {
      // Read at the time of the load, so the details belong to the request that is open then. An
      // empty id gives null without a fetch.
      const { openId } = getState();
      return openId ? readOwnerRequestDetails(await fetchAuthedResource(payoutRequestPath(openId), token)) : null;
    },
    failure: 'Could not open that request.',
  });
  const accounts = createPayoutAccountActions(internals);

  return {
    ...viewModel,
    ...newRequest,
    ...sending,
    ...accounts,
    ...createOwnerRequestActions(internals),
    // Stops adding an account to an existing request before filling in the favourite, because both
    // uses share the `account` in the state.
    async chooseFavourite(favourite: PayoutDestination): Promise<void> {
      begin();
      setState({ addingTo: '', formStep: 'open' });
      await accounts.fillFrom(favourite);
    },
    chooseTab: (tab: OwnerRequestTab) => setState({ tab }),
    toggleDetails(id: string): void {
      const isOpen = getState().openId === id;
      // Details are set back to loading together with the id, so the last request's details don't
      // show under another one.
      setState({ openId: isOpen ? '' : id, details: LOADING });
      if (!isOpen) void readDetails();
    },
  };
}
