import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { PERSONAL_FACTS, type PersonalSave, personalSubmission } from '@/records/expenses/personal/savePersonalRecord';
import type { FormSubmission } from '@/resource-list/forms/bookForm';

/** Sends the form's record. If an earlier try was saved with other values, the user can correct that record. */
export function personalFormSubmission(token: string, save: PersonalSave): FormSubmission {
  return {
    ...personalSubmission(token, save),
    correctable: {
      fields: PERSONAL_FACTS,
      correct: (sentWith, recordId, facts) =>
        mutateAuthedResource('PUT', `/personal-${save.kind}${apiPath`/${recordId}`}`, sentWith, facts),
    },
  };
}
