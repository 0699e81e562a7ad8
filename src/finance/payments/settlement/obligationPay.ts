import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatWhole } from '@/core/money/moneyText';

import type { SettlementFunding, SettlementItem, SettlementRequest } from './settlementRequest';

/** A debt of the company to one creditor. */
export interface ObligationLine {
  readonly id: string;
  /** The server's name for this kind of debt, such as "stock_order". */
  readonly kind: string;
  readonly label: string;
  /** In shillings. */
  readonly outstanding: number;
}

/** What the user wants to do with the supplier's funds. */
export type SupplierFundsAction = 'execute' | 'record_delivered' | 'request_supplier';

/** `amounts` has the typed texts, by the id of the debt. */
export interface ObligationPayForm {
  readonly funding: SettlementFunding;
  readonly amounts: Readonly<Record<string, string>>;
  readonly accountId: string;
  readonly accountText: string;
  readonly paymentDate: string;
  readonly supplierAction: SupplierFundsAction;
  readonly reference: string;
}

export function createInitialObligationPayForm(lines: readonly ObligationLine[], today: string): ObligationPayForm {
  return {
    funding: 'selcom_disbursement',
    amounts: Object.fromEntries(lines.map(({ id, outstanding }) => [id, formatWhole(outstanding)])),
    accountId: '',
    accountText: '',
    paymentDate: today,
    supplierAction: 'execute',
    reference: '',
  };
}

/** The debts in this payment and their sum. If an amount can't be read, the sum is NaN, never just smaller. */
export function parseSettlementItems(
  lines: readonly ObligationLine[],
  amounts: ObligationPayForm['amounts'],
): { readonly items: readonly SettlementItem[]; readonly principal: number } {
  const all = lines.map(({ kind, id }) => ({ kind, id, amount: Math.max(0, parseWholeAmountInput(amounts[id])) }));
  return { items: all.filter(({ amount }) => amount > 0), principal: all.reduce((sum, { amount }) => sum + amount, 0) };
}

export function hasInsufficientSupplierFunds(
  funding: SettlementFunding,
  principal: number,
  supplierAvailable: number | null,
): boolean {
  return funding === 'supplier_available_funds' && principal > Math.max(0, supplierAvailable ?? 0);
}

interface ConfirmFacts {
  readonly principal: number;
  readonly supplierAvailable: number | null;
  /** Whether the last preview allows a payment from the company's account at Selcom. */
  readonly canExecute: boolean;
}

export function canConfirmObligationPay(form: ObligationPayForm, facts: ConfirmFacts): boolean {
  const { principal, supplierAvailable, canExecute } = facts;
  if (!(principal > 0) || !/^\d{4}-\d\d-\d\d$/.test(form.paymentDate)) return false;
  switch (form.funding) {
    case 'selcom_disbursement':
      return canExecute;
    case 'cash_bank':
      return form.accountId !== '';
    case 'supplier_available_funds':
      return !hasInsufficientSupplierFunds(form.funding, principal, supplierAvailable);
  }
}

export function buildObligationPreviewRequest(
  form: ObligationPayForm,
  items: readonly SettlementItem[],
): SettlementRequest {
  return {
    funding: form.funding,
    account_id: form.accountId || undefined,
    items,
    payment_date: form.paymentDate,
  };
}

export function buildObligationPayRequest(
  form: ObligationPayForm,
  items: readonly SettlementItem[],
): SettlementRequest {
  const { funding, paymentDate: payment_date } = form;
  if (funding === 'selcom_disbursement') return { funding, items, payment_date };
  return { ...buildObligationPreviewRequest(form, items), reference: form.reference.trim() || undefined };
}
