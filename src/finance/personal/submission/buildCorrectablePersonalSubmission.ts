import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import {
  buildPersonalSubmission,
  PERSONAL_RECORD_FIELDS,
  type PersonalRecordSave,
} from '@/records/expenses/personal/savePersonalRecord';
import type { FormSubmission } from '@/resource-list/forms/submitBookingForm';

/** Sends the form's record. If an earlier try was saved with other values, the user can correct that record. */
export function buildCorrectablePersonalSubmission(token: string, save: PersonalRecordSave): FormSubmission {
  return {
    ...buildPersonalSubmission(token, save),
    correctable: {
      fields: PERSONAL_RECORD_FIELDS,
      correct: (sentWith, recordId, facts) =>
        mutateAuthedResource('PUT', `/personal-${save.kind}${apiPath`/${recordId}`}`, sentWith, facts),
    },
  };
}
