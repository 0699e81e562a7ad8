import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { formatDecimalAmountTyping, formatWholeAmountTyping, parseAmountInput } from '@/core/money/amountTyping';
import { formatWhole } from '@/core/money/moneyText';
import { parseExpenseWholeAmount } from '@/core/money/typedAmounts';

export interface ExpenseLineTexts {
  readonly item_number: string;
  readonly item_price: string;
  readonly amount: string;
}

const MEASURED_TYPES = /\b(diesel|fuel|litre|liter|lita|mafuta|oil)\b/i;

/** Fuel and oil are measured in litres, which may have decimals. */
export function expenseTypeAllowsDecimalQty(typeName: string | null | undefined): boolean {
  return MEASURED_TYPES.test(typeName ?? '');
}

/** An empty text counts as 1. Null if the number isn't above 0, or has decimals that aren't allowed. */
export function parseExpenseQty(typed: string, allowDecimal: boolean): number | null {
  const quantity = typed.trim() ? parseAmountInput(typed) : 1;
  if (!(quantity > 0)) return null;
  if (allowDecimal) return quantity;
  const whole = Math.round(quantity);
  return Math.abs(quantity - whole) < 1e-9 ? whole : null;
}

interface LineEntry {
  readonly qty: string;
  readonly unitPrice: string;
  readonly amount: string;
}

interface LineChange extends LineEntry {
  readonly allowDecimalQty: boolean;
  readonly changed: keyof LineEntry;
}

/**
 * A new amount changes the unit price. A new quantity or unit price changes the amount. The field in which the user is
 * typing keeps its text, such as the point in "50,000.".
 */
export function syncExpenseLine({ qty, unitPrice, amount, allowDecimalQty, changed }: LineChange): LineEntry {
  const texts = { qty: qty || (changed === 'qty' ? qty : '1'), unitPrice, amount };
  const quantity = parseExpenseQty(qty, allowDecimalQty) ?? 1;
  if (changed === 'amount') {
    const total = parseExpenseWholeAmount(amount);
    return total === null ? texts : { ...texts, unitPrice: formatWhole(total / quantity) };
  }
  const price = Math.round(parseAmountInput(unitPrice));
  if (!(price >= 0)) return texts;
  return {
    ...texts,
    unitPrice: changed === 'unitPrice' ? unitPrice : formatWhole(price),
    amount: formatWhole(quantity * price),
  };
}

const CHANGED = { item_number: 'qty', item_price: 'unitPrice', amount: 'amount' } as const;

export function patchExpenseDraftQtyPriceTotal<Draft extends ExpenseLineTexts>(
  draft: Draft,
  field: keyof ExpenseLineTexts,
  typedText: string,
  allowDecimalQty = false,
): Draft {
  const text =
    field === 'item_number' && allowDecimalQty
      ? formatDecimalAmountTyping(typedText, 3)
      : formatWholeAmountTyping(typedText);
  const typed = { ...draft, [field]: text };
  const { qty, unitPrice, amount } = syncExpenseLine({
    qty: typed.item_number,
    unitPrice: typed.item_price,
    amount: typed.amount,
    allowDecimalQty,
    changed: CHANGED[field],
  });
  return { ...typed, item_number: qty, item_price: unitPrice, amount };
}

/** Null if a value is missing or isn't a number. */
export interface ExpenseLineValues {
  readonly qty: number | null;
  readonly unitPrice: number | null;
  readonly amount: number | null;
}

/** `expense_type_query` is the type's name, which decides whether the quantity may have decimals. */
export function parseExpenseLine(line: ExpenseLineTexts & { readonly expense_type_query: string }): ExpenseLineValues {
  const qty = parseExpenseQty(line.item_number, expenseTypeAllowsDecimalQty(line.expense_type_query));
  const amount = parseExpenseWholeAmount(line.amount);
  const isReadable = !Number.isNaN(parseAmountInput(line.item_price));
  const derived = amount === null || !isReadable ? null : Math.round(amount / (qty ?? 1));
  return { qty, amount, unitPrice: parseExpenseWholeAmount(line.item_price) ?? derived };
}

export interface RouteExpenseFields extends ExpenseLineTexts {
  readonly route_id: string;
  readonly expense_type_id: string;
  readonly expense_type_query: string;
  readonly expense_date: string;
}

/** Errors by field. Empty if the expense can be posted. */
export function validateRouteExpenseFields(
  fields: RouteExpenseFields,
  { requireRoute = false }: { readonly requireRoute?: boolean } = {},
): Readonly<Record<string, string>> {
  const errors: Record<string, string> = {};
  if (requireRoute && !fields.route_id) errors.route_id = 'Chagua route (lori + from → to).';
  else if (requireRoute && !looksLikeUuid(fields.route_id)) errors.route_id = 'Chagua route kutoka orodha.';
  if (!fields.expense_type_id) errors.expense_type_id = 'Expense type is required.';

  const { qty, unitPrice, amount } = parseExpenseLine(fields);
  if (qty === null) {
    errors.item_number = expenseTypeAllowsDecimalQty(fields.expense_type_query)
      ? 'Quantity must be greater than zero.'
      : 'Quantity must be a positive whole number.';
  }
  if (unitPrice === null) errors.item_price = 'Unit price is required.';
  if (amount === null) errors.amount = 'Amount must be a positive whole number.';
  if (qty !== null && unitPrice !== null && amount !== null && Math.round(qty * unitPrice) !== amount) {
    errors.amount = 'Amount must equal quantity × unit price.';
  }

  if (!fields.expense_date) errors.expense_date = 'Expense date is required.';
  else if (!/^\d{4}-\d{2}-\d{2}$/.test(fields.expense_date)) errors.expense_date = 'Use YYYY-MM-DD.';
  return errors;
}

interface ExpenseCurrencies {
  readonly expenseCurrency?: string | null;
  readonly invoiceCurrency?: string | null;
  readonly invoiceId?: string | null;
}

/** True for an expense in dollars, and for an invoice in another currency. */
export function shouldShowExpenseFx({ expenseCurrency, invoiceCurrency, invoiceId }: ExpenseCurrencies): boolean {
  const currency = (expenseCurrency || 'tzs').toLowerCase();
  if (currency === 'usd') return true;
  return Boolean(invoiceId?.trim()) && (invoiceCurrency || 'tzs').toLowerCase() !== currency;
}
