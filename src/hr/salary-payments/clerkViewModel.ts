import type { UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import type { ViewModel } from '@/core/view-models/viewModel';
import type { FundingSource } from '@/records/funding/fundingSources';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';
import { addChosenSource } from '../funding/fundingLists';
import type { ClerkForm } from './clerkForm';
import { type ClerkHost, type ClerkViewModelState, createClerkInternals } from './clerkInternals';
import { createClerkRecordingActions } from './clerkRecordingActions';
import { createLinkedExpenseSearch } from './linkedExpenseSearch';

export interface ClerkViewModel extends ViewModel<ClerkViewModelState> {
  /** Call this when the month's figures have been reloaded or another employee is selected. */
  follow(host: ClerkHost): void;
  /** Until the returned function is called, reports how batches end and removes paid amounts from the form. */
  followBatches(): () => void;
  change(part: Partial<ClerkForm>): void;
  chooseSource(source: FundingSource | null): void;
  /** Links an expense payment, or searches for one while only text is typed. */
  linkExpense(linked: PickerChoice): void;
  review(): Promise<void>;
  record(): Promise<void>;
  /** Leaves out the employees who can't be paid, previews the others again, and records them if all are ready. */
  leaveOut(): Promise<void>;
  settle(open: UnconfirmedSubmission): Promise<void>;
}

export function createClerkViewModel(token: string, host: ClerkHost): ClerkViewModel {
  const internals = createClerkInternals(token, host);
  const { viewModel, setForm, choose, follow } = internals;
  return {
    ...viewModel,
    follow,
    ...createLinkedExpenseSearch(internals),
    ...createClerkRecordingActions(internals),
    change(part) {
      if (part.installment || part.selection || part.ticked) choose(part);
      else setForm(part);
    },
    chooseSource(source) {
      if (source) viewModel.store.setState(({ lists }) => ({ lists: addChosenSource(lists, source) }));
      setForm({ fundingId: source?.id ?? '', ...(source && { fundingKind: source.kind }) });
    },
  };
}
