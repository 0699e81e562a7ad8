import type { Loaded } from '@/core/actions/loaded';
import type { TruckDocumentFilter } from '@/navigation/workspace/moduleTab';
import type { TruckDocument } from '@/records/trucks/truckDocument';

import type { DocumentMasterLists } from './documentMasterLists';
import type { TruckDocumentCompliance, TruckDocumentHistoryEntry } from './documentRules';
import type { DocumentBatchResult } from './renewals';

export interface DocumentsState extends DocumentMasterLists {
  readonly documents: Loaded<readonly TruckDocument[]>;
  readonly ignored: ReadonlySet<string>;
  /** Null if the server has no summary. The app then works out the missing documents itself. */
  readonly compliance: Loaded<TruckDocumentCompliance | null>;
  readonly filter: TruckDocumentFilter;
  /** Limits the list of missing documents to one requirement. Empty for all. */
  readonly requirementKey: string;
  readonly search: string;
  /** Ids of the documents that the user has selected to renew or check together. */
  readonly selected: ReadonlySet<string>;
  readonly tiramisResults: readonly DocumentBatchResult[];
  readonly history: {
    readonly documentId: string;
    readonly entries: Loaded<readonly TruckDocumentHistoryEntry[]>;
  } | null;
}

/** Keys in `busy`: CHECK while documents are checked, CHANGE while one is deleted or a requirement is ignored. */
export const CHECKING_DOCUMENTS = 'check';
export const CHANGING_DOCUMENTS = 'change';
