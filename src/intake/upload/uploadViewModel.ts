import type { ViewModel } from '@/core/view-models/viewModel';
import type { Choice } from '@/ui/typeahead/choicePickerProps';

import { createDocumentPosting } from './documentPosting';
import { createDocumentUpload } from './documentUpload';
import type { ReviewEntry } from './reviewEdit';
import { createTruckRoutes } from './truckRoutes';
import { createUploadInternals, NO_DOCUMENT, type UploadState } from './uploadInternals';

export interface UploadViewModel extends ViewModel<UploadState> {
  change(change: Partial<ReviewEntry>): void;
  chooseTruck(truck: Choice): void;
  /** Reloads the open routes of the chosen truck after a failure. */
  readRoutes(): Promise<void>;
  upload(): Promise<void>;
  /** Asks the server to review the amounts. If they were already reviewed, posts them. */
  confirmAndPost(isDifferent: boolean): Promise<void>;
  startAnother(): void;
}

export function createUploadViewModel(token: string): UploadViewModel {
  const internals = createUploadInternals(token);
  const { viewModel, change } = internals;
  const routes = createTruckRoutes(internals);
  return {
    ...viewModel,
    change,
    ...routes,
    ...createDocumentUpload(internals),
    ...createDocumentPosting(internals),
    startAnother() {
      viewModel.store.setState(NO_DOCUMENT);
      void routes.readRoutes();
    },
  };
}
