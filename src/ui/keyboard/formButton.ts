/** What Enter does in the last field above a button. */
export type EnterKeyBehaviour = 'presses' | 'stays';

/** Marks a button that ends a form, such as "Save". */
export function formButtonProps(_enter: EnterKeyBehaviour | null): object {
  return {};
}

/** On phones, the return key only moves from field to field. */
export function pressFormButton(_field: unknown, _next: unknown, _mayPress: boolean): boolean {
  return false;
}
