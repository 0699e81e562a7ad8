/** A monthly cost of a truck that is posted automatically. */
export interface ExpensePlan {
  readonly id: string;
  readonly truck_id: string;
  readonly supplier_id: string | null;
  readonly expense_name: string;
  readonly description: string | null;
  readonly monthly_amount: number;
  readonly installment_count: number;
  readonly installments_posted: number;
  /** YYYY-MM-DD. */
  readonly next_post_date: string;
  readonly status: 'active' | 'completed' | 'cancelled';
}
