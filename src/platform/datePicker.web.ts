/** Browsers show their own calendar inside the date field. */
export function loadDateTimePicker(): null {
  return null;
}
