/** What is typed into the form that posts expenses. */
export interface ExpenseEntries {
  readonly itemPrice?: string;
  readonly amount?: string;
  readonly description?: string;
  readonly supplierQuery?: string;
  readonly routeQuery?: string;
}

/** One title for every kind of expense. */
export function expenseComposerTitle(): string {
  return 'New expense';
}

/** True when leaving the form would lose something. */
export function expenseDraftIsDirty(entries: ExpenseEntries): boolean {
  const { itemPrice, amount, description, supplierQuery, routeQuery } = entries;
  return [itemPrice, amount, description, supplierQuery, routeQuery].some((text) => text?.trim());
}
