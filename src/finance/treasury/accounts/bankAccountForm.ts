import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldText } from '@/core/json/jsonRecord';
import { formatWholeAmountTyping, parseWholeAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { normalizeBankAccountListCurrency } from '@/records/treasury/accountCurrency';
import type { FieldErrors } from '@/resource-list/forms/recordForms';

export interface BankAccountForm {
  readonly bank_name: string;
  readonly branch_name: string;
  readonly branch_code: string;
  readonly account_name: string;
  readonly account_number: string;
  readonly currency: string;
  /** Only for a new account. Afterwards, only transactions change the balance. */
  readonly initial_balance: string;
  readonly swift_bic: string;
  readonly iban: string;
}

export const emptyBankAccountForm: BankAccountForm = {
  bank_name: '',
  branch_name: '',
  branch_code: '',
  account_name: '',
  account_number: '',
  currency: 'TZS',
  initial_balance: '',
  swift_bic: '',
  iban: '',
};

const ACCOUNT_NUMBER = /^[a-z\d][a-z\d /-]{0,254}$/i;
const BRANCH_CODE = /^[a-z\d][a-z\d-]{0,31}$/i;
const SWIFT_BIC = /^[A-Z]{6}[A-Z\d]{2}([A-Z\d]{3})?$/;
const IBAN = /^[A-Z]{2}\d{2}[A-Z\d]{11,30}$/;

/** Writes a SWIFT/BIC or IBAN in capitals without spaces. */
export function normalizeBankCode(text: string): string {
  return text.replace(/\s+/g, '').toUpperCase();
}

export function validateBankAccountFields(form: BankAccountForm): FieldErrors {
  const number = form.account_number.trim();
  const currency = form.currency.trim().toUpperCase();
  const branchCode = form.branch_code.trim();
  const swiftBic = normalizeBankCode(form.swift_bic);
  const iban = normalizeBankCode(form.iban);
  const checks: Readonly<Record<keyof BankAccountForm, string | false>> = {
    bank_name: !form.bank_name.trim() && 'Bank name is required.',
    branch_name: false,
    account_name: !form.account_name.trim() && 'Account name is required.',
    account_number: number
      ? !ACCOUNT_NUMBER.test(number) && 'Account number can contain letters, numbers, spaces, hyphens, and slashes.'
      : 'Account number is required.',
    currency: currency ? !['TZS', 'USD'].includes(currency) && 'Currency must be TZS or USD.' : 'Currency is required.',
    swift_bic:
      swiftBic !== '' &&
      !SWIFT_BIC.test(swiftBic) &&
      'SWIFT/BIC must be 8 or 11 letters and numbers, or leave it blank.',
    iban: iban !== '' && !IBAN.test(iban) && 'IBAN must be 15 to 34 letters and numbers, or leave it blank.',
    branch_code:
      branchCode !== '' && !BRANCH_CODE.test(branchCode) && 'Branch code can contain letters, numbers, and hyphens.',
    initial_balance: Number.isNaN(parseWholeAmountInput(form.initial_balance)) && UNREADABLE_AMOUNT,
  };
  return Object.fromEntries(Object.entries(checks).flatMap(([field, message]) => (message ? [[field, message]] : [])));
}

/** Only a new account has an `openingBalance`. A code that the user has cleared is deleted. */
export function bankAccountWritePayload(form: BankAccountForm, openingBalance?: number): JsonRecord {
  return {
    bank_name: form.bank_name.trim(),
    account_name: form.account_name.trim(),
    account_number: form.account_number.trim(),
    currency: form.currency.trim().toUpperCase(),
    branch_name: form.branch_name.trim() || null,
    branch_code: form.branch_code.trim() || null,
    swift_bic: normalizeBankCode(form.swift_bic) || null,
    iban: normalizeBankCode(form.iban) || null,
    ...(openingBalance !== undefined && openingBalance >= 0 && { initial_balance: openingBalance }),
  };
}

export function buildBankAccountForm(account: JsonRecord): BankAccountForm {
  const text = (name: keyof BankAccountForm) => fieldText(account[name]);
  const opening = text('initial_balance');
  return {
    bank_name: text('bank_name'),
    branch_name: text('branch_name'),
    branch_code: text('branch_code'),
    account_name: text('account_name'),
    account_number: text('account_number'),
    currency: accountCurrencyLabel(account),
    initial_balance: opening && (formatWholeAmountTyping(String(parseWholeAmountInput(opening))) || opening),
    swift_bic: text('swift_bic'),
    iban: text('iban'),
  };
}

/**
 * The account's currency as the list shows it. An unknown currency is shown as it is, so that nobody mistakes it for
 * TZS.
 */
export function accountCurrencyLabel(account: JsonRecord): string {
  const written = fieldText(account.currency) || fieldText(account.account_currency);
  return normalizeBankAccountListCurrency(account) ?? (written.toUpperCase() || 'TZS');
}
