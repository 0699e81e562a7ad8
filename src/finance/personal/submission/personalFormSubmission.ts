import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { PERSONAL_FACTS, type PersonalSave, personalSubmission } from '@/records/expenses/personal/savePersonalRecord';
import type { FormSubmission } from '@/resource-list/forms/bookForm';

/** What the form books. An earlier try that reached the books can be corrected. */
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
