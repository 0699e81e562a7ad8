import type { DashboardData } from '../load/dashboardData';

/** The kinds of money records that staff enter, and where the dashboard holds each. */
export const POSTED_LISTS = {
  Expense: 'expenses',
  'Personal Expense': 'personalExpenses',
  'Indirect Expense': 'indirectExpenses',
  'Personal Revenue': 'personalRevenues',
  Invoice: 'invoices',
  Transfer: 'transfers',
} as const satisfies Readonly<Record<string, keyof DashboardData>>;

export type PostedKind = keyof typeof POSTED_LISTS;

export const POSTED_KINDS: readonly PostedKind[] = [
  'Expense',
  'Personal Expense',
  'Indirect Expense',
  'Personal Revenue',
  'Invoice',
  'Transfer',
];

/** What each kind of record has its own places for. */
export interface PostedFacts {
  readonly title: string;
  /** "-" for none. */
  readonly truck: string;
  /** In shillings; NaN for one that can't be read. */
  readonly amount: number;
  /** Of an invoice in dollars: shown in place of the shillings, and never added to them. */
  readonly usdAmount?: number;
  readonly expenseCategory?: string;
  /** The route of an invoice, the two sides of a transfer. */
  readonly caption?: string;
}

/** A money record and who made it. */
export interface WhoPostedRecord extends PostedFacts {
  readonly kind: PostedKind;
  /** Under which the record is counted; empty when it names nobody. */
  readonly userId: string;
  readonly userName: string;
  /** "-" for none. */
  readonly date: string;
  /** Null for a date that can't be read. */
  readonly time: number | null;
  readonly narration: string;
  readonly rawId: string;
}
