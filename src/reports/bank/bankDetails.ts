import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { type AccountCurrency, normalizeStatementCurrency } from '@/records/treasury/accountCurrency';
import type { ReportPictureRow } from '@/reports/sharing/pictureLines';

import { fmtMoney } from './statementMoney';

/** What a customer needs to pay into an account. Never includes the balance. */
export interface BankAccountCustomerDetail {
  readonly accountName: string;
  readonly bankName: string;
  readonly branchName: string;
  readonly branchCode: string;
  readonly accountNumber: string;
  readonly swiftBic: string;
  readonly iban: string;
  readonly currency: AccountCurrency;
}

/** The customer's details plus balances and status, for use inside the company. */
export interface BankAccountDetailSnapModel extends BankAccountCustomerDetail {
  readonly accountTitle: string;
  readonly currentBalance: string;
  readonly totalDeposits: string;
  readonly totalWithdrawals: string;
  readonly status: string;
}

export function buildBankAccountCustomerDetailModel(account: JsonRecord): BankAccountCustomerDetail {
  return {
    accountName: fieldText(account.account_name) || '—',
    bankName: fieldText(account.bank_name) || '—',
    branchName: fieldText(account.branch_name) || '—',
    branchCode: fieldText(account.branch_code),
    accountNumber: fieldText(account.account_number) || '—',
    swiftBic: fieldText(account.swift_bic).toUpperCase(),
    iban: fieldText(account.iban).toUpperCase(),
    currency: normalizeStatementCurrency(account.currency),
  };
}

export function buildBankAccountDetailSnapModel(account: JsonRecord, label: string): BankAccountDetailSnapModel {
  const detail = buildBankAccountCustomerDetailModel(account);
  const money = (value: unknown) => fmtMoney(value, detail.currency) || '—';
  return {
    ...detail,
    accountTitle: label.trim() || detail.accountName,
    currentBalance: money(account.current_balance),
    totalDeposits: money(account.total_deposits),
    totalWithdrawals: money(account.total_withdrawals),
    status: fieldText(account.status) || '—',
  };
}

export function bankAccountCustomerDetailBodyRows(detail: BankAccountCustomerDetail): readonly ReportPictureRow[] {
  return [
    { label: 'Bank', value: detail.bankName },
    { label: 'Branch', value: detail.branchName },
    ...filledRow('Branch code', detail.branchCode),
    { label: 'Account number', value: detail.accountNumber },
    ...filledRow('SWIFT/BIC', detail.swiftBic),
    ...filledRow('IBAN', detail.iban),
    { label: 'Currency', value: detail.currency },
  ];
}

export function bankAccountCustomerDetailRows(detail: BankAccountCustomerDetail): readonly ReportPictureRow[] {
  return [{ label: 'Account name', value: detail.accountName }, ...bankAccountCustomerDetailBodyRows(detail)];
}

function filledRow(label: string, value: string): readonly ReportPictureRow[] {
  return value ? [{ label, value }] : [];
}

export function bankAccountCustomerDetailShareTitle(): string {
  return 'Bank account details';
}

/** File name without its extension, such as "bank-details-NMB-TZS". */
export function bankAccountCustomerDetailFileSlug(label: unknown): string {
  const words = fieldText(label)
    .replace(/[^A-Za-z0-9_.-]+/g, '-')
    .replace(/-+/g, '-')
    .replace(/^-|-$/g, '');
  return `bank-details-${words || 'account'}`;
}
