import type { JsonRecord } from '@/core/json/jsonRecord';
import { parseFxTzsPerUsd, parsePersonalUsdBookAmount } from '@/core/money/typedAmounts';
import type { ExpenseValues } from '@/records/expenses/booking/buildExpenseCorrection';
import { bankAccountCurrencyById, findBankAccount } from '@/records/treasury/bankAccountLabels';

/**
 * A truck's expense is in shillings, even if a dollar account pays it. The exchange rate and the dollars are saved with
 * it.
 */
export interface UsdBankExpense {
  readonly accountId: string;
  readonly bankAccounts: readonly JsonRecord[];
  /** Shillings for one dollar. */
  readonly rate: string;
  readonly dollars: string;
}

const ACCOUNT_UNKNOWN =
  "This account isn't in the list yet. Wait until the accounts have loaded, or choose another one.";
const RATE_MISSING = 'For USD bank accounts, enter exchange rate (1 USD = ? TZS).';
const DOLLARS_MISSING = 'For USD bank accounts, enter the USD amount withdrawn from the bank.';

export function isUsdAccount(bankAccounts: readonly JsonRecord[], accountId: string): boolean {
  return bankAccountCurrencyById(bankAccounts, accountId) === 'USD';
}

/** An account that hasn't loaded yet may hold dollars, so the expense can't be saved until we know. */
export function validateUsdBankExpenseFx(expense: UsdBankExpense): Readonly<Record<string, string>> {
  if (expense.accountId && !findBankAccount(expense.bankAccounts, expense.accountId)) {
    return { account: ACCOUNT_UNKNOWN };
  }
  if (!isUsdAccount(expense.bankAccounts, expense.accountId)) return {};
  return {
    ...(!parseFxTzsPerUsd(expense.rate) && { rate: RATE_MISSING }),
    ...(!parsePersonalUsdBookAmount(expense.dollars) && { dollars: DOLLARS_MISSING }),
  };
}

export function parseUsdBankExpenseValues(expense: UsdBankExpense): Pick<ExpenseValues, 'rate' | 'accountDollars'> {
  if (!isUsdAccount(expense.bankAccounts, expense.accountId)) return {};
  return {
    rate: parseFxTzsPerUsd(expense.rate) ?? undefined,
    accountDollars: parsePersonalUsdBookAmount(expense.dollars) ?? undefined,
  };
}
