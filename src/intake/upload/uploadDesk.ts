import type { Desk } from '@/core/desks/desk';
import type { Choice } from '@/ui/typeahead/choicePickerProps';

import { createDocumentPosting } from './documentPosting';
import { createDocumentUpload } from './documentUpload';
import type { ReviewEntry } from './reviewEdit';
import { createTruckRoutes } from './truckRoutes';
import { createUploadCore, NO_DOCUMENT, type UploadState } from './uploadCore';

export interface UploadDesk extends Desk<UploadState> {
  change(change: Partial<ReviewEntry>): void;
  chooseTruck(truck: Choice): void;
  /** Reloads the open routes of the chosen truck after a failure. */
  readRoutes(): Promise<void>;
  upload(): Promise<void>;
  /** Asks the server to review the amounts. If they were already reviewed, posts them. */
  confirmAndPost(isDifferent: boolean): Promise<void>;
  startAnother(): void;
}

export function createUploadDesk(token: string): UploadDesk {
  const core = createUploadCore(token);
  const { desk, change } = core;
  const routes = createTruckRoutes(core);
  return {
    ...desk,
    change,
    ...routes,
    ...createDocumentUpload(core),
    ...createDocumentPosting(core),
    startAnother() {
      desk.store.setState(NO_DOCUMENT);
      void routes.readRoutes();
    },
  };
}
