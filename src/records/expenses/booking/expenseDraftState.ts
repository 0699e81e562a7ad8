/** What the user has typed into the form for a new expense. */
export interface TypedExpenseFields {
  readonly itemPrice?: string;
  readonly amount?: string;
  readonly description?: string;
  readonly supplierQuery?: string;
  readonly routeQuery?: string;
}

export function expenseComposerTitle(): string {
  return 'New expense';
}

/** True if leaving the form would lose typed text. */
export function expenseDraftIsDirty(entries: TypedExpenseFields): boolean {
  const { itemPrice, amount, description, supplierQuery, routeQuery } = entries;
  return [itemPrice, amount, description, supplierQuery, routeQuery].some((text) => text?.trim());
}
