import type { FieldErrors } from './routeDraft';

/** The errors that still stand after a change: what is typed anew is judged with the next save. */
export function errorsAfter(errors: FieldErrors, change: object): FieldErrors {
  return Object.fromEntries(Object.entries(errors).filter(([field]) => !(field in change)));
}
