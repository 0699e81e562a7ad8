import { createLatestGate } from '@/core/actions/latestGate';
import { failed, LOADING, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { Choice } from '@/ui/typeahead/choicePickerProps';

import { readOpenRoutes } from './documentReview';
import { NOBODY } from './reviewEdit';
import type { UploadInternals } from './uploadInternals';

export function createTruckRoutes({ token, viewModel, change }: UploadInternals) {
  const { getState, setState } = viewModel.store;
  const asked = createLatestGate();

  async function readRoutes(): Promise<void> {
    const pass = asked.enter();
    const { id } = getState().entry.truck;
    setState({ routes: id ? LOADING : null });
    if (!id) return;
    try {
      const reply = await fetchAuthedResource(apiPath`/document-reviews/trucks/${id}/open-routes`, token);
      if (pass.current) setState({ routes: ready(readOpenRoutes(reply)) });
    } catch (error) {
      const message = parseApiError(error, 'Could not look up open routes.');
      if (pass.current) setState({ routes: failed(LOADING, message) });
    }
  }

  return {
    readRoutes,
    chooseTruck(truck: Choice): void {
      const isOther = truck.id !== getState().entry.truck.id;
      change(isOther ? { truck, route: NOBODY } : { truck });
      if (isOther) void readRoutes();
    },
  };
}
