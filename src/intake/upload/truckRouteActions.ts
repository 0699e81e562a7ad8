import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { failed, LOADING, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';

import { readTruckOpenRoutes } from './documentReview';
import { EMPTY_RECORD_CHOICE } from './documentReviewDraft';
import type { DocumentReviewInternals } from './documentReviewInternals';

export function createTruckRouteActions({ token, viewModel, change }: DocumentReviewInternals) {
  const { getState, setState } = viewModel.store;
  const asked = createLatestRequestGuard();

  async function readRoutes(): Promise<void> {
    const pass = asked.enter();
    const { id } = getState().entry.truck;
    setState({ routes: id ? LOADING : null });
    if (!id) return;
    try {
      const reply = await fetchAuthedResource(apiPath`/document-reviews/trucks/${id}/open-routes`, token);
      if (pass.current) setState({ routes: ready(readTruckOpenRoutes(reply)) });
    } catch (error) {
      const message = parseApiError(error, 'Could not look up open routes.');
      if (pass.current) setState({ routes: failed(LOADING, message) });
    }
  }

  return {
    readRoutes,
    chooseTruck(truck: PickerChoice): void {
      const isOther = truck.id !== getState().entry.truck.id;
      change(isOther ? { truck, route: EMPTY_RECORD_CHOICE } : { truck });
      if (isOther) void readRoutes();
    },
  };
}
