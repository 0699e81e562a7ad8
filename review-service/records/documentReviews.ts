import type { BankAccount } from './bankAccounts';
import type { ExpenseType } from './expenses';
import type { Person } from './people';
import type { Route } from './routes';
import type { Supplier } from './suppliers';
import type { Truck } from './trucks';

export const REVIEW_ACTIONS = [
  'supplier_topup',
  'balance_transfer',
  'personal_expense',
  'route_expense',
  'monthly_expense',
] as const;

/** The payment that finance has confirmed for a document. */
export interface ReviewedPayment {
  readonly action: (typeof REVIEW_ACTIONS)[number];
  /** In shillings. */
  readonly amount: number;
  readonly usdAmount: number | null;
  readonly rate: number | null;
  readonly date: string;
  readonly reference: string;
  readonly bank: BankAccount | null;
  readonly fromSupplier: Supplier | null;
  readonly toSupplier: Supplier | null;
  readonly owner: Person | null;
  readonly truck: Truck | null;
  readonly route: Route | null;
  readonly expenseType: ExpenseType | null;
}

/** An uploaded document that finance checks and then posts. */
export interface DocumentReview {
  readonly id: string;
  readonly fileName: string;
  readonly amount: number | null;
  readonly reference: string;
  readonly date: string;
  payment: ReviewedPayment | null;
  /** The id of the posted transaction. Null until the document is posted. */
  postedAs: string | null;
}
