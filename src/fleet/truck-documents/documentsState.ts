import type { Loaded } from '@/core/actions/loaded';
import type { TruckDocumentFilter } from '@/navigation/workspace/moduleTab';
import type { TruckDocument } from '@/records/trucks/truckDocument';

import type { DocumentMasters } from './documentMasters';
import type { TruckDocumentCompliance, TruckDocumentHistoryEntry } from './documentRules';
import type { DocumentBatchResult } from './renewals';

export interface DocumentsState extends DocumentMasters {
  readonly documents: Loaded<readonly TruckDocument[]>;
  readonly ignored: ReadonlySet<string>;
  /** Null where the server has no summary: what is missing is then worked out here. */
  readonly compliance: Loaded<TruckDocumentCompliance | null>;
  readonly filter: TruckDocumentFilter;
  /** Narrows what is missing to one requirement. */
  readonly requirementKey: string;
  readonly search: string;
  /** Chosen for a renewal of many. */
  readonly selected: ReadonlySet<string>;
  readonly tiramisResults: readonly DocumentBatchResult[];
  readonly history: {
    readonly documentId: string;
    readonly entries: Loaded<readonly TruckDocumentHistoryEntry[]>;
  } | null;
}

/** What is worked on while papers are checked, and while one is deleted or requirements are ignored. */
export const CHECK = 'check';
export const CHANGE = 'change';
