/** What Enter does in the last field above a button. */
export type EnterPress = 'presses' | 'stays';

/** Marks a button that ends the fields above it. */
export function formEndProps(_enter: EnterPress | null): object {
  return {};
}

/** On phones the return key leads from field to field only. */
export function endForm(_field: unknown, _next: unknown, _mayPress: boolean): boolean {
  return false;
}
