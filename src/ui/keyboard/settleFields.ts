import { createListeners } from '@/platform/listeners';

import { waitForPressEnd } from './droppedTexts';
import { notePress } from './refusals';

const fields = createListeners();

/**
 * On phones a press on a button leaves the focus, and half-typed text with it, in the field. A field
 * whose text must not be taken as it stands registers here what to do before the press counts.
 */
export const settleBeforePress = fields.add;

/** For the moment when a finger comes down on a button that may send the form. */
export function settleFields(): void {
  notePress();
  fields.tell();
  waitForPressEnd();
}
