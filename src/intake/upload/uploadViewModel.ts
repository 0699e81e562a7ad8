import type { ViewModel } from '@/core/view-models/viewModel';
import type { Choice } from '@/ui/typeahead/choicePickerProps';

import { createDocumentPosting } from './documentPosting';
import { createDocumentUpload } from './documentUpload';
import type { ReviewEntry } from './reviewEdit';
import { createTruckRoutes } from './truckRoutes';
import { createUploadCore, NO_DOCUMENT, type UploadState } from './uploadCore';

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
  const core = createUploadCore(token);
  const { viewModel, change } = core;
  const routes = createTruckRoutes(core);
  return {
    ...viewModel,
    change,
    ...routes,
    ...createDocumentUpload(core),
    ...createDocumentPosting(core),
    startAnother() {
      viewModel.store.setState(NO_DOCUMENT);
      void routes.readRoutes();
    },
  };
}
