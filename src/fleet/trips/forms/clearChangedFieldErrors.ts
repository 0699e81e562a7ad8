import type { FieldErrors } from './routeDraft';

/** Removes the errors of fields that the user has just changed. They are checked again on the next save. */
export function clearChangedFieldErrors(errors: FieldErrors, change: object): FieldErrors {
  return Object.fromEntries(Object.entries(errors).filter(([field]) => !(field in change)));
}
