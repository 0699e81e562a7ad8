import type { OpenList } from '@/resource-list/contract/openList';
import { confirmDiscard, refuseCloseWhileSending } from '@/ui/dialogs/confirmAction';

import { isFormChanged, type RecordForm } from './recordForms';
import { isAwaitingAnswer } from './sendForm';

/**
 * For the "Close" and back buttons of a window with a form: returns true if the window may close. Asks first if the
 * user has changed something. While the form is being sent, the window stays open.
 */
export async function confirmFormClose<Draft extends object>(
  list: OpenList,
  { state }: RecordForm<Draft>,
  what: Parameters<typeof confirmDiscard>[0],
): Promise<boolean> {
  if (isAwaitingAnswer(list)) return refuseCloseWhileSending();
  return !isFormChanged(state) || confirmDiscard(what);
}
