import { newRequestKey } from '@/core/http/submissionKey';
import { businessDay } from '@/core/time/businessTime';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';

import { createInitialStaffExpenseState, type StaffExpenseState } from './staffExpenseState';

/** What all parts of the page share. Results of actions appear beside the pressed button. */
export interface StaffExpenseInternals {
  readonly token: string;
  readonly viewModel: ViewModel<StaffExpenseState>;
  /** Identifies this visit of the page, so that a retry after a lost answer counts as the same request. */
  readonly opening: string;
  /** Runs an action, unless another one is still running on the page. */
  press(
    place: string,
    button: string,
    work: () => Promise<string>,
    failure?: string | ((error: unknown) => string),
  ): Promise<boolean>;
  /** Shows the next messages at this place of the page. */
  turnTo(place: string): void;
  /** Shows the text as a warning, for an action that is neither confirmed nor failed. */
  asWarning(words: string): string;
}

export function createStaffExpenseInternals(token: string): StaffExpenseInternals {
  let at = '';
  let warning = '';
  const viewModel = createViewModel<StaffExpenseState>(createInitialStaffExpenseState(businessDay()), tell);

  function tell(text: string, isError: boolean): void {
    viewModel.store.setState({ message: { text, isError, isWarning: text === warning, at } });
  }

  function turnTo(place: string): void {
    at = place;
    tell('', false);
  }

  return {
    token,
    viewModel,
    opening: newRequestKey(),
    press(place, button, work, failure = 'Action failed.') {
      if (viewModel.store.getState().busy.size === 0) turnTo(place);
      return viewModel.runAction('write', work, failure, button);
    },
    turnTo,
    asWarning(words) {
      warning = words;
      return words;
    },
  };
}
