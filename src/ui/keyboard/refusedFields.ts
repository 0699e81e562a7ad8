import { createListeners } from '@/platform/listeners';

/** The complaints that stand at fields. A form that is refused once more for the same reasons tells them again. */
export const refusedFields = createListeners();
