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

/** What a document pays, as finance has confirmed it. */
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

/** An uploaded document on its way into the books. */
export interface DocumentReview {
  readonly id: string;
  readonly fileName: string;
  readonly amount: number | null;
  readonly reference: string;
  readonly date: string;
  payment: ReviewedPayment | null;
  /** The transaction that it was posted as. */
  postedAs: string | null;
}
