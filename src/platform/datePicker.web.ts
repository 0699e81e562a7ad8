/** Browsers differ too much in their calendars: a date is typed there. */
export function loadDateTimePicker(): null {
  return null;
}
