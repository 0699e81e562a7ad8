import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldText } from '@/core/json/jsonRecord';
import { compareTexts } from '@/core/text/compareTexts';
import { type DialogChoice, showChoiceDialog } from '@/platform/dialogs';
import type { InvoiceCurrency } from '@/records/invoices/invoiceBalance';

/** The bank details printed on an invoice. Missing values are empty. */
export interface InvoicePdfBankDetails {
  readonly bankName: string;
  readonly branchName: string;
  readonly accountName: string;
  readonly accountNumber: string;
  readonly currency: string;
  readonly swiftBic: string;
  readonly iban: string;
  readonly branchCode: string;
}

const MOST_OFFERED = 5;
const CLOSED = /^(inactive|closed)$/i;

/** The bank accounts of the company that issues the invoice, without closed ones. */
export function matchBankAccountsForRegistrationName(
  registrationName: string,
  company: string,
  accounts: readonly JsonRecord[],
): readonly InvoicePdfBankDetails[] {
  const names = [registrationName, company].map((name) => name.trim().toLowerCase()).filter(Boolean);
  const matches = new Map<string, InvoicePdfBankDetails>();
  for (const account of accounts) {
    const details = CLOSED.test(fieldText(account.status)) ? null : readDetails(account);
    const holder = details?.accountName.toLowerCase() ?? '';
    if (!details || !names.some((name) => holder.includes(name) || name.includes(holder))) continue;
    const key = `${details.bankName}\n${details.accountNumber}`;
    if (!matches.has(key)) matches.set(key, details);
  }
  return [...matches.values()].sort((a, b) => compareTexts(a.bankName, b.bankName));
}

function readDetails(account: JsonRecord): InvoicePdfBankDetails | null {
  const text = (field: string) => fieldText(account[field]);
  const [bank, name, number] = [text('bank_name'), text('account_name'), text('account_number')];
  if (!bank && !name) return null;
  return {
    bankName: bank || name,
    branchName: text('branch_name'),
    accountName: name || bank,
    accountNumber: number || '—',
    currency: text('currency'),
    swiftBic: text('swift_bic'),
    iban: text('iban'),
    branchCode: text('branch_code'),
  };
}

/** Asks the user only if several accounts fit the invoice's currency. Null prints no bank details. */
export async function pickInvoicePdfBankAccount(
  matches: readonly InvoicePdfBankDetails[],
  invoiceType: InvoiceCurrency,
): Promise<InvoicePdfBankDetails | null> {
  const inCurrency = matches.filter(({ currency }) => currency.toLowerCase() === invoiceType);
  const [only] = matches.length === 1 ? matches : inCurrency.length === 1 ? inCurrency : [];
  if (only || matches.length === 0) return only ?? null;
  return showChoiceDialog<InvoicePdfBankDetails | null>(
    'Bank account on invoice',
    'Select which bank details to print on this invoice PDF.',
    [
      ...matches.slice(0, MOST_OFFERED).map((account) => ({ label: bankLabel(account), value: account })),
      { label: 'No bank details', value: null },
      { label: 'Cancel', value: null, tone: 'cancel' },
    ] satisfies readonly DialogChoice<InvoicePdfBankDetails | null>[],
  );
}

function bankLabel({ bankName, accountNumber, currency }: InvoicePdfBankDetails): string {
  return `${bankName} — ${accountNumber}${currency && ` · ${currency}`}`;
}
