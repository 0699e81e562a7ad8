/*
 * Makes one payment for each invoice that has a paid amount, so that the payments agree with what
 * the invoices already say. The amounts come from the invoice, and the account is looked up by
 * issuer and currency. A payment also holds the invoice object itself, not a copy, so the invoices
 * have to be seeded first.
 */
import type { BankAccount } from './bankAccounts';
import type { Invoice } from './invoices';
import type { Seed } from './seed';

/** A customer's payment for an invoice, to one of the company's accounts or to a supplier. */
export interface InvoicePayment {
  readonly id: string;
  readonly invoice_id: string;
  readonly invoice_number: string;
  readonly account_id: string | null;
  readonly supplier_id: string | null;
  readonly amount_paid: number;
  readonly amount_paid_usd: number;
  /** Whether the deposit for a shilling invoice also included the VAT. */
  readonly include_vat_on_bank_deposit: boolean;
  readonly payment_date: string;
  readonly description?: string;
  readonly attachment_name?: string;
  readonly attachment_url?: string;
  readonly created_at: string;
  readonly invoice: Invoice;
}

/** Oldest first. */
export function seedInvoicePayments(
  seed: Seed,
  invoices: readonly Invoice[],
  accounts: readonly BankAccount[],
): InvoicePayment[] {
  const dice = seed.dice('invoice payment');
  const days = Array.from({ length: 100 }, (_, daysAgo) => seed.daysAgo(daysAgo));
  const payments = invoices
    .filter((invoice) => invoice.paid_amount > 0)
    .map((invoice, index) => {
      const account = accountFor(invoice, accounts);
      // The position in `days` is the invoice's age in days. With a draw of 10, an invoice from 40
      // days ago is paid 30 days ago. One from 3 days ago would be paid in the future, so the
      // maximum moves it to today.
      const date = seed.daysAgo(Math.max(0, days.indexOf(invoice.invoice_date) - dice.whole(6, 30)));
      return {
        id: seed.id('invoice payment', index),
        invoice_id: invoice.id,
        invoice_number: invoice.invoice_number,
        account_id: account.id,
        supplier_id: null,
        amount_paid: invoice.paid_amount,
        amount_paid_usd: invoice.paid_amount_usd,
        include_vat_on_bank_deposit: invoice.invoice_type === 'tzs' && index % 3 === 0,
        payment_date: date,
        created_at: seed.moment(date, '08:40'),
        invoice,
      };
    });
  // The ids were given out before this sort, so they follow the order of the invoices and not the
  // payment dates.
  return payments.sort((a, b) => a.payment_date.localeCompare(b.payment_date));
}

/** HARBO CARRIERS has no account of its own and uses those of HARBO LOGISTICS. */
function accountFor({ invoice_name, invoice_type }: Invoice, accounts: readonly BankAccount[]): BankAccount {
  const company = invoice_name === 'QIM TRANSPORT' ? invoice_name : 'HARBO LOGISTICS';
  // Invoice types are in lower case, so the currency is lowered to match. The first account that
  // fits is used.
  const account = accounts.find(
    ({ account_name, currency }) => account_name.startsWith(company) && currency.toLowerCase() === invoice_type,
  );
  if (!account) throw new Error(`${company} has no account in ${invoice_type}.`);
  return account;
}
