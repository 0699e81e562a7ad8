import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { formatWithCents } from '@/core/money/moneyText';
import { readInvoiceRowCurrency } from '@/records/invoices/invoiceBalance';
import { readInvoiceNumber, readInvoiceParty, readInvoicePersonDisplayName } from '@/records/invoices/invoiceParties';
import { supplierDisplayName } from '@/records/matching/suppliers';

import { grossBankAmountFromTzsInvoiceNet } from '../money/invoice-payment/bankVat';
import { balanceOf, paidInvoiceId } from '../money/invoice-payment/paymentResolution';
import type { PayerIn } from './pairEntries';
import type { BankReconDraft, BankReconFinding, BankReconLine, PaidInvoice, PaidSupplier } from './reconciliationTypes';

const NUMBER = /\b[a-z]{2,5}[\s/-]?\d{3,}(?:[/-]\d+)*\b/gi;
/** "HL0382", "HL 0382" and "HL-0382" are one. */
const keyOf = (number: string) => number.toLowerCase().replace(/[^a-z0-9]/g, '');

export function mayPayInvoice({ credit, narration }: BankReconLine, payerIn: PayerIn): boolean {
  return credit > 0 && (narration.match(NUMBER) !== null || payerIn(narration) !== '');
}

/** "QIM TRANSPORT collections" is an account of QIM TRANSPORT. */
function isOfAccount(accountLabel: string, company: string): boolean {
  return company !== '' && accountLabel.toLowerCase().includes(company.toLowerCase());
}

/**
 * Finds the invoice that a payment names and pays to the shilling, with or without its VAT; dollars may pay a part. Where
 * it names none, these are all that its customer pays in full with it.
 */
export function invoiceReader(
  invoices: readonly JsonRecord[],
  { currency, accountLabel }: Pick<BankReconDraft, 'currency' | 'accountLabel'>,
  payerIn: PayerIn,
) {
  const known = new Map(invoices.map((invoice): [string, JsonRecord] => [keyOf(readInvoiceNumber(invoice)), invoice]));

  function paid(invoice: JsonRecord, credit: number): Pick<PaidInvoice, 'amount' | 'hasVat' | 'amountUsd'> | null {
    if (readInvoiceRowCurrency(invoice).toUpperCase() !== currency) return null;
    if (currency === 'USD') {
      const { tzs, usd, rate } = balanceOf(invoice);
      if (!Number.isInteger(credit) || credit > usd) return null;
      // The books hold a payment in dollars in shillings, too.
      return { amount: credit === usd ? tzs : Math.round(credit * (rate ?? tzs / usd)), amountUsd: credit };
    }
    const owed = Math.round(readableAmount(invoice.unpaid_amount));
    if (Math.round(credit) === owed) return { amount: owed };
    return Math.abs(credit - grossBankAmountFromTzsInvoiceNet(owed)) <= 1 ? { amount: owed, hasVat: true } : null;
  }

  function paidWith(credit: number, invoice: JsonRecord): readonly PaidInvoice[] {
    const payment = paid(invoice, credit);
    const [number, party] = [readInvoiceNumber(invoice), readInvoiceParty(invoice)];
    return payment ? [{ id: paidInvoiceId(invoice), number, party, ...payment }] : [];
  }

  return ({ narration, credit }: BankReconLine): readonly PaidInvoice[] => {
    const keys = new Set((narration.match(NUMBER) ?? []).map(keyOf));
    const [invoice, another] = [...keys].flatMap((key): JsonRecord | readonly JsonRecord[] => known.get(key) ?? []);
    if (invoice) return another ? [] : paidWith(credit, invoice);
    const payer = payerIn(narration);
    const own = payer ? invoices.filter((each) => payerIn(readInvoiceParty(each)) === payer) : [];
    const isWhole = (each: JsonRecord) => currency === 'TZS' || balanceOf(each).usd === credit;
    const fitting = own.filter((each) => isWhole(each) && paid(each, credit));
    // Of several, it pays the one of the company whose account it reached.
    const ofCompany = fitting.filter((each) => isOfAccount(accountLabel, readInvoicePersonDisplayName(each)));
    return (ofCompany.length > 0 ? ofCompany : fitting).flatMap((each) => paidWith(credit, each));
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

/** "Customer Transfer to 255765004417 - JOSEPH M" */
const TO_PERSON = /\b(?:255|0)[67]\d{8}\b[\s:–-]*[a-z][a-z .']*$/i;

/** It says to whom, and not what for. */
export function asUnexplained(finding: BankReconFinding): BankReconFinding {
  const { status, isDoubtful, bankLine } = finding;
  if (!bankLine || status !== 'unmatched_bank' || isDoubtful || !TO_PERSON.test(bankLine.narration)) return finding;
  const note = `${bankLine.narration.slice(0, 60)} ${formatWithCents(bankLine.debit)} — ni ya nini?`;
  return { ...finding, isDoubtful: true, near: 'simu binafsi', note };
}

/** A plain deposit would leave the invoice owed: it is paid by a command of its own. Of several, a person knows which. */
export function asInvoicePayment(finding: BankReconFinding, invoices: readonly PaidInvoice[]): BankReconFinding {
  const { status, isDoubtful, bankLine } = finding;
  const [invoice, another] = invoices;
  if (!invoice || !bankLine || status !== 'unmatched_bank' || isDoubtful) return finding;
  if (another) {
    const numbers = invoices.map(({ number }) => number).join(' au ');
    const note = `${invoice.party} ${formatWithCents(bankLine.credit)} — ni ya invoice ipi: ${numbers}?`;
    return { ...finding, isDoubtful: true, near: 'invoice', note };
  }
  const note = `Malipo ya invoice ${invoice.number} (${invoice.party}) — ${formatWithCents(bankLine.credit)}`;
  return { ...finding, isDoubtful: true, near: 'invoice', invoice, note };
}

/** As the form of a payment sends it. */
export function paymentFields(invoice: PaidInvoice, accountId: string, date: string, notes: string): JsonRecord {
  const { amount, hasVat, amountUsd = 0 } = invoice;
  return {
    payment_type_id: 'bank',
    payment_date: date,
    amount_paid: amount,
    amount_paid_usd: amountUsd,
    description: fieldText(notes),
    account_id: accountId,
    ...(hasVat && { include_vat_on_bank_deposit: true }),
  };
}
