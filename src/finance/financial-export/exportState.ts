import type { Loaded } from '@/core/actions/loaded';
import type { ManagedListData } from '@/navigation/screens/resourceListProps';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import type { EmailContact } from './emailContacts';
import type { ExpenseType } from './ledgerSettings';
import type { ExportSelection, LoadProgress } from './loadExportCosts';

export interface LoadedCosts extends LoadProgress {
  readonly choice: ExportSelection;
  /** True if the truck history couldn't be reloaded. Trucks may then appear under an old registration name. */
  readonly isHistoryMissing: boolean;
}

export interface ExportViewModelState {
  readonly choice: ExportSelection;
  readonly registrations: Loaded<readonly TypeaheadOption[]>;
  readonly trucks: Loaded<readonly TypeaheadOption[]>;
  readonly expenseTypes: Loaded<readonly ExpenseType[]>;
  readonly contacts: readonly EmailContact[];
  /** Email addresses that will receive the ZIP. */
  readonly recipients: readonly string[];
  readonly isLoading: boolean;
  /** The last completed load. Null while loading. */
  readonly loaded: LoadedCosts | null;
  /** The last load, in the form that the list needs. */
  readonly managed: ManagedListData;
  readonly isSuggesting: boolean;
  readonly isExporting: boolean;
}

/** True if costs were loaded for exactly the current choice. Nothing else may be exported. */
export function isExportSelectionLoaded({ choice, loaded, isLoading }: ExportViewModelState): boolean {
  return !isLoading && loaded?.choice === choice && choice.names.length > 0;
}

export const REVERSED_DATES_MESSAGE = 'The From date is after the To date.';

export function isReversedRange({ from, to }: ExportSelection): boolean {
  return from.trim() !== '' && to.trim() !== '' && from.trim() > to.trim();
}
