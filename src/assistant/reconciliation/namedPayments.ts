import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { formatWithCents } from '@/core/money/moneyText';
import { readInvoiceRowCurrency } from '@/records/invoices/invoiceBalance';
import { readInvoiceNumber, readInvoiceParty } from '@/records/invoices/invoiceParties';
import { supplierDisplayName } from '@/records/matching/suppliers';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';

import { grossBankAmountFromTzsInvoiceNet } from '../money/invoice-payment/bankVat';
import { paidInvoiceId } from '../money/invoice-payment/paymentResolution';
import type { BankReconFinding, BankReconLine, PaidInvoice, PaidSupplier } from './reconciliationTypes';

const NUMBER = /\b[a-z]{2,5}[\s/-]?\d{3,}(?:[/-]\d+)*\b/gi;
/** "HL0382", "HL 0382" and "HL-0382" are one. */
const keyOf = (number: string) => number.toLowerCase().replace(/[^a-z0-9]/g, '');

export function mayNameInvoice({ credit, narration }: BankReconLine): boolean {
  return credit > 0 && narration.match(NUMBER) !== null;
}

/** Finds the invoice that a payment names and pays to the shilling, with or without its VAT; dollars may pay a part. */
export function invoiceReader(invoices: readonly JsonRecord[], currency: AccountCurrency) {
  const known = new Map(invoices.map((invoice): [string, JsonRecord] => [keyOf(readInvoiceNumber(invoice)), invoice]));

  function paid(invoice: JsonRecord, credit: number): Pick<PaidInvoice, 'amount' | 'hasVat' | 'isInDollars'> | null {
    if (readInvoiceRowCurrency(invoice).toUpperCase() !== currency) return null;
    if (currency === 'USD') {
      const owed = readableAmount(invoice.unpaid_amount_usd);
      return Number.isInteger(credit) && credit <= owed ? { amount: credit, isInDollars: true } : null;
    }
    const owed = Math.round(readableAmount(invoice.unpaid_amount));
    if (Math.round(credit) === owed) return { amount: owed };
    return Math.abs(credit - grossBankAmountFromTzsInvoiceNet(owed)) <= 1 ? { amount: owed, hasVat: true } : null;
  }

  return ({ narration, credit }: BankReconLine): PaidInvoice | null => {
    const keys = new Set((narration.match(NUMBER) ?? []).map(keyOf));
    const [invoice, another] = [...keys].flatMap((key): readonly JsonRecord[] => {
      const found = known.get(key);
      return found ? [found] : [];
    });
    const payment = invoice && !another ? paid(invoice, credit) : null;
    if (!invoice || !payment) return null;
    return {
      id: paidInvoiceId(invoice),
      number: readInvoiceNumber(invoice),
      party: readInvoiceParty(invoice),
      ...payment,
    };
  };
}

const wordsOf = (text: string) => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];
const LEAST_WORDS = 2;

/** Finds the only supplier of whose name a payment has the first word and most others. */
export function supplierReader(suppliers: readonly JsonRecord[]) {
  const names = suppliers.map((supplier) => ({ supplier, words: wordsOf(supplierDisplayName(supplier)) }));
  return ({ narration }: BankReconLine): PaidSupplier | null => {
    const said = new Set(wordsOf(narration));
    const found = names
      .map(({ supplier, words: [first = '', ...others] }) => ({
        supplier,
        shared: said.has(first) ? 1 + others.filter((word) => said.has(word)).length : 0,
      }))
      .filter(({ shared }) => shared >= LEAST_WORDS);
    const most = Math.max(0, ...found.map(({ shared }) => shared));
    const [best, another] = found.filter(({ shared }) => shared === most);
    return best && !another ? { id: fieldText(best.supplier.id), label: supplierDisplayName(best.supplier) } : null;
  };
}

/** What went to a supplier tops up their funds: a plain withdrawal wouldn't. */
export function asTopup(finding: BankReconFinding, supplier: PaidSupplier | null): BankReconFinding {
  const { status, isDoubtful, bankLine } = finding;
  if (!supplier || !bankLine || status !== 'unmatched_bank' || isDoubtful || bankLine.debit <= 0) return finding;
  const note = `Pesa kwa supplier ${supplier.label} — ${formatWithCents(bankLine.debit)}`;
  return { ...finding, isDoubtful: true, near: 'supplier', supplier, note };
}

/** A plain deposit would leave the invoice owed: it is paid by a command of its own. */
export function asInvoicePayment(finding: BankReconFinding, invoice: PaidInvoice | null): BankReconFinding {
  const { status, isDoubtful, bankLine } = finding;
  if (!invoice || !bankLine || status !== 'unmatched_bank' || isDoubtful) return finding;
  const note = `Malipo ya invoice ${invoice.number} (${invoice.party}) — ${formatWithCents(bankLine.credit)}`;
  return { ...finding, isDoubtful: true, near: 'invoice', invoice, note };
}

/** As the form of a payment sends it. */
export function paymentFields(invoice: PaidInvoice, accountId: string, date: string, notes: string): JsonRecord {
  const { amount, hasVat, isInDollars } = invoice;
  return {
    payment_type_id: 'bank',
    payment_date: date,
    amount_paid: isInDollars ? 0 : amount,
    amount_paid_usd: isInDollars ? amount : 0,
    description: fieldText(notes),
    account_id: accountId,
    ...(hasVat && { include_vat_on_bank_deposit: true }),
  };
}
