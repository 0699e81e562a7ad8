import { createListeners } from '@/platform/listeners';

/** Tells the errors at fields that their form was refused again, so that the page scrolls to the first one. */
export const refusedFields = createListeners();
