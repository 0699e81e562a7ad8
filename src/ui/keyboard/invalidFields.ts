import { createListeners } from '@/platform/listeners';

const refusedForms = createListeners();

/** Call this when a form is refused: its page scrolls to the first error, even if the same error was there before. */
export const focusFirstInvalidField = refusedForms.tell;

/** Errors at fields listen here. */
export const watchInvalidForms = refusedForms.add;
