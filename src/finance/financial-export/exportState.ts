import type { Loaded } from '@/core/actions/loaded';
import type { ManagedLoad } from '@/navigation/screens/resourceListProps';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import type { EmailContact } from './emailContacts';
import type { ExpenseType } from './ledgerNaming';
import type { ExportChoice, LoadProgress } from './loadRun';

export interface LoadedCosts extends LoadProgress {
  readonly choice: ExportChoice;
  /** The truck history couldn't be read anew: a truck that has moved since may stand under its old name. */
  readonly isHistoryMissing: boolean;
}

export interface ExportDeskState {
  readonly choice: ExportChoice;
  readonly registrations: Loaded<readonly TypeaheadOption[]>;
  readonly trucks: Loaded<readonly TypeaheadOption[]>;
  readonly expenseTypes: Loaded<readonly ExpenseType[]>;
  readonly contacts: readonly EmailContact[];
  /** Whom the ZIP is sent to. */
  readonly recipients: readonly string[];
  readonly isLoading: boolean;
  /** The last load that came to its end; null while another one runs. */
  readonly loaded: LoadedCosts | null;
  /** The same for the list. */
  readonly managed: ManagedLoad;
  readonly isSuggesting: boolean;
  /** A ZIP is being made. */
  readonly isExporting: boolean;
}

/** True while what was loaded is what is chosen: only that may be exported. */
export function isComplete({ choice, loaded, isLoading }: ExportDeskState): boolean {
  return !isLoading && loaded?.choice === choice && choice.names.length > 0;
}

export const REVERSED_RANGE = 'The From date is after the To date.';

export function isReversedRange({ from, to }: ExportChoice): boolean {
  return from.trim() !== '' && to.trim() !== '' && from.trim() > to.trim();
}
