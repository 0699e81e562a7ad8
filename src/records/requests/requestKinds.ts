interface RequestKindNames {
  /** Several requests, such as "Salary advances". */
  readonly many: string;
  /** A single request, on its printed summary. */
  readonly one: string;
}

/**
 * The requests that the office approves, in the order of its approvals. What only one feature needs to know about each
 * kind is in that feature, in a `Record<RequestKind, …>`. So the compiler asks for it when a kind is added here.
 */
export const REQUEST_KINDS = {
  salary_payment: { many: 'Salary payment requests', one: 'Salary payment request' },
  salary_advance: { many: 'Salary advances', one: 'Salary advance' },
  mileage_overstay: { many: 'Mileage / overstay', one: 'Mileage / overstay / loading wait' },
  diesel_fuel: { many: 'Diesel requests', one: 'Diesel request / Omba diesel' },
  expense_approval: { many: 'Truck / staff expenses', one: 'Expense approval' },
  supplier_payment: { many: 'Supplier payments', one: 'Supplier payment request' },
  supplier_transfer: { many: 'Supplier transfers', one: 'Supplier balance transfer' },
  owner_payout: { many: 'Owner personal / withdrawal', one: 'Owner personal / withdrawal' },
} as const satisfies Readonly<Record<string, RequestKindNames>>;

export type RequestKind = keyof typeof REQUEST_KINDS;

/** Servers and links may name a kind that this version of the app doesn't know. */
export function isRequestKind(text: string): text is RequestKind {
  return Object.hasOwn(REQUEST_KINDS, text);
}
