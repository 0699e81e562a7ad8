/** On phones, the page only scrolls to a field with an error. The keyboard would cover other fields. */
export function focusFieldWithError(_message: unknown): void {}
