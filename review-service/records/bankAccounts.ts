import type { Seed } from './seed';

export interface BankAccount {
  readonly id: string;
  readonly account_name: string;
  readonly bank_name: string;
  readonly branch_name: string | null;
  readonly branch_code: string | null;
  readonly account_number: string;
  readonly swift_bic: string | null;
  readonly iban?: string | null;
  readonly currency: 'TZS' | 'USD';
  /** The balance and both totals are calculated from the account's lines. */
  current_balance: number;
  total_deposits: number;
  total_withdrawals: number;
  readonly status: 'active' | 'inactive';
}

/** The last column is the opening balance. */
const ACCOUNTS = [
  ['HARBO LOGISTICS operations', 'Benki ya Pwani', 'Samora', '014', 'PWANTZTZ', 'TZS', 184_350_000],
  ['HARBO LOGISTICS dollars', 'Benki ya Pwani', 'Samora', '014', 'PWANTZTZ', 'USD', 96_420],
  ['QIM TRANSPORT collections', 'Kilimo Savings Bank', 'Kariakoo', '203', 'KLSBTZTZ', 'TZS', 61_904_500],
  ['QIM TRANSPORT dollars', 'Kilimo Savings Bank', 'Kariakoo', '203', 'KLSBTZTZ', 'USD', 18_075],
  ['Fuel float', 'Ziwa Commercial Bank', 'Mbeya', null, null, 'TZS', 12_600_000],
  ['Petty cash Dar es Salaam', 'Cash', null, null, null, 'TZS', 1_285_000],
  ['Petty cash Tunduma', 'Cash', null, null, null, 'TZS', 430_000],
  ['HARBO CARRIERS (closed)', 'Ziwa Commercial Bank', 'Arusha', '077', null, 'TZS', 0],
] as const;

export function seedBankAccounts(seed: Seed): BankAccount[] {
  const dice = seed.dice('bank account');
  return ACCOUNTS.map(([name, bank, branch, branchCode, swift, currency, balance], index) => {
    const withdrawals = balance * dice.whole(3, 9);
    return {
      id: seed.id('bank account', index),
      account_name: name,
      bank_name: bank,
      branch_name: branch,
      branch_code: branchCode,
      account_number: bank === 'Cash' ? '' : `0${dice.whole(100, 999)}${dice.whole(1_000_000, 9_999_999)}`,
      swift_bic: swift,
      currency,
      current_balance: balance,
      total_deposits: balance + withdrawals,
      total_withdrawals: withdrawals,
      status: balance === 0 ? 'inactive' : 'active',
    };
  });
}

/** An account that only pays salaries. */
export function seedSalaryAccount(seed: Seed): BankAccount {
  const balance = 400_000_000;
  return {
    id: seed.id('salary account', 0),
    account_name: 'SALARY ACCOUNT',
    bank_name: 'Benki ya Pwani',
    branch_name: 'Samora',
    branch_code: '014',
    account_number: '01502204118',
    swift_bic: 'PWANTZTZ',
    currency: 'TZS',
    current_balance: balance,
    total_deposits: balance,
    total_withdrawals: 0,
    status: 'active',
  };
}
