import { fieldText } from '@/core/json/jsonRecord';
import { roundToCents } from '@/core/money/amounts';
import { groupThousands } from '@/core/money/moneyText';
import type { RouteExpenseFunding, RouteExpensePresentation } from '@/records/expenses/lists/expensePresentation';

interface ExpenseFact {
  readonly label: string;
  readonly value: string;
}

const FUNDING_PREFIX = /^(supplier:|paid from account:|benki:)\s*/i;

/** Formats an amount with its currency, for example "1,234.5 TZS". Text that isn't a number stays as it is. */
export function formatMoneyLabel(value: unknown, currency?: string | null): string {
  const text = fieldText(value);
  const amount = Number(text.replaceAll(',', ''));
  if (text === '' || !Number.isFinite(amount)) return text;
  const [whole = '', cents] = String(roundToCents(amount)).split('.');
  const number = groupThousands(whole) + (cents ? `.${cents}` : '');
  return currency ? `${number} ${currency}` : number;
}

/** The facts on the card of an expense, without those that the expense lacks. */
export function buildRouteExpenseFacts(expense: RouteExpensePresentation): readonly ExpenseFact[] {
  const { funding } = expense;
  const currency = expense.currency ?? 'TZS';
  const facts: readonly (readonly [label: string, value: string | null | undefined])[] = [
    ['Quantity: ', expense.quantity],
    ['Unit price: ', formatMoneyLabel(expense.unitPrice, expense.currency)],
    ['Total amount: ', formatMoneyLabel(expense.totalAmount, currency)],
    ['Total amount (USD): ', formatMoneyLabel(expense.totalAmountUsd, 'USD')],
    ['Expense date: ', expense.expenseDate],
    ['Recorded by: ', expense.recordedBy],
    [fundingLabel(funding), funding?.label.replace(FUNDING_PREFIX, '')],
    ['Payment status: ', expense.paymentStatus],
    ['Paid: ', formatMoneyLabel(expense.paidAmount, currency)],
    ['Remaining: ', formatMoneyLabel(expense.remainingAmount, currency)],
    ['Note: ', expense.note],
  ];
  return facts.flatMap(([label, value]) => (value ? [{ label, value }] : []));
}

function fundingLabel(funding: RouteExpenseFunding | null): string {
  if (funding?.meaning === 'bank_account') return 'Funding source: ';
  return funding?.meaning === 'supplier' ? 'Supplier: ' : 'Payment source: ';
}
