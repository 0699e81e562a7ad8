import { createRecordForms } from '@/resource-list/forms/recordForms';

import {
  EMPTY_TRUCK_DRAFT,
  NO_TRAILER_SELECTED,
  type TrailerChangeDraft,
  type TruckCreateDraft,
  type TruckRegistrationEditDraft,
  truckRegistrationDraftFromRow,
} from '../forms/truckDrafts';

export const truckCreateForms = createRecordForms<TruckCreateDraft>('truckCreate', EMPTY_TRUCK_DRAFT);

/** The two forms that change a truck, by its row id. Only one of them is open at a time. */
export const truckRegistrationForms = createRecordForms<TruckRegistrationEditDraft>(
  'truckRegistration',
  truckRegistrationDraftFromRow({}, []),
);
export const trailerChangeForms = createRecordForms<TrailerChangeDraft>('truckTrailer', NO_TRAILER_SELECTED);
