import type { DashboardData } from '../load/dashboardData';

/** The kinds of money records that staff enter, and the list of `DashboardData` for each. */
export const POSTED_RECORD_LISTS = {
  Expense: 'expenses',
  'Personal Expense': 'personalExpenses',
  'Indirect Expense': 'indirectExpenses',
  'Personal Revenue': 'personalRevenues',
  Invoice: 'invoices',
  Transfer: 'transfers',
} as const satisfies Readonly<Record<string, keyof DashboardData>>;

export type PostedRecordKind = keyof typeof POSTED_RECORD_LISTS;

export const POSTED_RECORD_KINDS: readonly PostedRecordKind[] = [
  'Expense',
  'Personal Expense',
  'Indirect Expense',
  'Personal Revenue',
  'Invoice',
  'Transfer',
];

/** The facts that each kind of record has in different fields. */
export interface PostedRecordDetails {
  readonly title: string;
  /** The truck's registration, or "-". */
  readonly truck: string;
  /** In shillings. NaN if the amount can't be read. */
  readonly amount: number;
  /** Only for invoices in dollars. Shown instead of the shillings, and never added to them. */
  readonly usdAmount?: number;
  readonly expenseCategory?: string;
  /** The route of an invoice, or both parties of a transfer. */
  readonly caption?: string;
}

/** A money record and its creator. */
export interface WhoPostedRecord extends PostedRecordDetails {
  readonly kind: PostedRecordKind;
  /** The creator's id or name. Empty if the record has neither. */
  readonly userId: string;
  readonly userName: string;
  /** "-" if the record has no date. */
  readonly date: string;
  /** Null if the date can't be read. */
  readonly time: number | null;
  readonly narration: string;
  readonly rawId: string;
}
