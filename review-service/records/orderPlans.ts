/** An order that is paid in installments from the supplier's funds. */
export interface OrderPlan {
  readonly id: string;
  readonly order_id: string;
  readonly installment_amount: number;
  readonly installment_count: number;
  installments_paid: number;
  paid_amount: number;
  /** YYYY-MM-DD. */
  next_payment_date: string | null;
  status: 'active' | 'completed' | 'cancelled';
}
