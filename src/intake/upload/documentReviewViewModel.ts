import type { ViewModel } from '@/core/view-models/viewModel';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';

import { createDocumentPostingActions } from './documentPostingActions';
import type { DocumentReviewDraft } from './documentReviewDraft';
import {
  createDocumentReviewInternals,
  type DocumentReviewState,
  INITIAL_REVIEW_STATE,
} from './documentReviewInternals';
import { createDocumentUploadActions } from './documentUploadActions';
import { createTruckRouteActions } from './truckRouteActions';

export interface DocumentReviewViewModel extends ViewModel<DocumentReviewState> {
  change(change: Partial<DocumentReviewDraft>): void;
  chooseTruck(truck: PickerChoice): void;
  /** Reloads the open routes of the chosen truck after a failure. */
  readRoutes(): Promise<void>;
  upload(): Promise<void>;
  /** Asks the server to review the amounts. If they were already reviewed, posts them. */
  confirmAndPost(isDifferent: boolean): Promise<void>;
  startAnother(): void;
}

export function createDocumentReviewViewModel(token: string): DocumentReviewViewModel {
  const internals = createDocumentReviewInternals(token);
  const { viewModel, change } = internals;
  const routes = createTruckRouteActions(internals);
  return {
    ...viewModel,
    change,
    ...routes,
    ...createDocumentUploadActions(internals),
    ...createDocumentPostingActions(internals),
    startAnother() {
      viewModel.store.setState(INITIAL_REVIEW_STATE);
      void routes.readRoutes();
    },
  };
}
