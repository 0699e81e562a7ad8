import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedArrayQuiet, fetchAuthedObjectQuiet, fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import {
  buildInvoiceRegistrationDetailLookup,
  buildInvoiceRegistrationNameLookup,
} from '@/records/invoices/registrationDetails';

import {
  type InvoicePdfBankDetails,
  matchBankAccountsForRegistrationName,
  pickInvoicePdfBankAccount,
} from './invoicePdfBank';
import { buildProfessionalInvoiceModel, type InvoicePdfOptions } from './invoicePdfModel';
import { shareProfessionalInvoicePdf } from './shareInvoicePdf';

interface PrintOptions extends Pick<InvoicePdfOptions, 'includeVat18'> {
  /** Empty for an invoice whose own record can't be asked for. */
  readonly invoiceId: string;
  /** As far as the screen has them already. */
  readonly registrationNames?: readonly JsonRecord[];
}

/** Prints an invoice with all that the server knows of it, and of the company that issues it. */
export async function printInvoice(token: string, row: JsonRecord, options: PrintOptions): Promise<void> {
  const { invoiceId, includeVat18, registrationNames = [] } = options;
  const [detail, names] = await Promise.all([
    invoiceId ? fetchAuthedObjectQuiet(apiPath`/invoices/${invoiceId}`, token) : null,
    registrationNames.length > 0 ? registrationNames : fetchAuthedArrayQuiet('/registration-names', token),
  ]);
  const invoice = { ...row, ...detail };
  const lookups = {
    registrationLookup: buildInvoiceRegistrationNameLookup(names),
    registrationDetailLookup: buildInvoiceRegistrationDetailLookup(names),
  };
  const bankDetails = await chooseBankDetails(token, invoice, lookups);
  await shareProfessionalInvoicePdf(invoice, { ...lookups, includeVat18, bankDetails });
}

/** Without the accounts, the invoice goes out all the same. */
async function chooseBankDetails(
  token: string,
  invoice: JsonRecord,
  lookups: Pick<InvoicePdfOptions, 'registrationLookup' | 'registrationDetailLookup'>,
): Promise<InvoicePdfBankDetails | null> {
  try {
    const accounts = normalizeApiListResponse(await fetchAuthedResource('/bank-accounts', token));
    const { fromName, invoiceType } = buildProfessionalInvoiceModel(invoice, lookups);
    const company = lookups.registrationDetailLookup?.get(fieldText(invoice.invoice_person))?.company ?? '';
    const issuer = fromName === '—' ? '' : fromName;
    return await pickInvoicePdfBankAccount(
      matchBankAccountsForRegistrationName(issuer, company, accounts),
      invoiceType,
    );
  } catch {
    return null;
  }
}
