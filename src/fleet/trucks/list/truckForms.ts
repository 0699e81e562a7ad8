import { recordForms } from '@/resource-list/forms/recordForms';

import {
  EMPTY_TRUCK,
  NO_TRAILER_CHOSEN,
  type TrailerChangeDraft,
  type TruckCreateDraft,
  type TruckRegistrationEditDraft,
  truckRegistrationDraftFromRow,
} from '../forms/truckDrafts';

export const truckCreateForms = recordForms<TruckCreateDraft>('truckCreate', EMPTY_TRUCK);

/** The two forms that change a truck, by its row id. Only one of them is open at a time. */
export const truckRegistrationForms = recordForms<TruckRegistrationEditDraft>(
  'truckRegistration',
  truckRegistrationDraftFromRow({}, []),
);
export const trailerChangeForms = recordForms<TrailerChangeDraft>('truckTrailer', NO_TRAILER_CHOSEN);
