import { createDesk, type Desk } from '@/core/desks/desk';
import { newRequestKey } from '@/core/http/submissionKey';
import { businessDay } from '@/core/time/businessTime';

import { firstState, type StaffExpenseState } from './staffExpenseState';

/** The desk as its parts use it: what becomes of a press is told at the place where it was made. */
export interface StaffExpenseRoom {
  readonly token: string;
  readonly desk: Desk<StaffExpenseState>;
  /** Names the opened page: what it sends again after a lost answer is still the same. */
  readonly opening: string;
  /** One write at a time, whatever part of the page it belongs to. */
  press(
    place: string,
    button: string,
    work: () => Promise<string>,
    failure?: string | ((error: unknown) => string),
  ): Promise<boolean>;
  /** What is told from here on belongs to this place. */
  turnTo(place: string): void;
  /** For the words of a press that is neither done nor failed. */
  asWarning(words: string): string;
}

export function createStaffExpenseRoom(token: string): StaffExpenseRoom {
  let at = '';
  let warning = '';
  const desk = createDesk<StaffExpenseState>(firstState(businessDay()), tell);

  function tell(text: string, isError: boolean): void {
    desk.store.setState({ told: { text, isError, isWarning: text === warning, at } });
  }

  function turnTo(place: string): void {
    at = place;
    tell('', false);
  }

  return {
    token,
    desk,
    opening: newRequestKey(),
    press(place, button, work, failure = 'Action failed.') {
      if (desk.store.getState().busy.size === 0) turnTo(place);
      return desk.press('write', work, failure, button);
    },
    turnTo,
    asWarning(words) {
      warning = words;
      return words;
    },
  };
}
