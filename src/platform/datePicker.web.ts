/** Browsers have their calendar in the field in which a date is typed. */
export function loadDateTimePicker(): null {
  return null;
}
