import { createListeners } from '@/platform/listeners';

import { delayDroppedTextMessages } from './droppedTexts';
import { rememberPress } from './registerFieldError';

const fields = createListeners();

/**
 * On phones, a press on a button leaves the focus in the field. A picker registers here what to do with half-typed text
 * before the press counts.
 */
export const registerFieldCompletion = fields.add;

/** Call this when a finger touches a button that may send the form. */
export function completeTypedFields(): void {
  rememberPress();
  fields.tell();
  delayDroppedTextMessages();
}
