/*
 * Gathers what an invoice PDF needs, chooses the bank account to print and hands everything to the
 * writer. Three reads run side by side, and their results are combined into one invoice, two
 * company lookups and a list of accounts. The bank account is chosen last, because it depends on
 * the issuer's name in the finished invoice. Reads refused for lack of rights are collected on the
 * way and reported after sharing.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { hasErrorStatus, isUnknownAddressError } from '@/core/http/errorTests';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import {
  buildInvoiceRegistrationDetailLookup,
  buildInvoiceRegistrationNameLookup,
} from '@/records/invoices/registrationDetails';
import { FileExportError } from '@/reports/writers/fileExportError';

import {
  type InvoicePdfBankDetails,
  matchBankAccountsForRegistrationName,
  pickInvoicePdfBankAccount,
} from './invoicePdfBank';
import { buildProfessionalInvoiceModel, type InvoicePdfOptions } from './invoicePdfModel';
import { shareProfessionalInvoicePdf } from './shareInvoicePdf';

/**
 * Makes an invoice's PDF for a customer, with all details from the server. If details fail to load, no PDF is made. If
 * the user's role may not see some, the user is told what is missing.
 */
export async function exportInvoicePdf(
  token: string,
  row: JsonRecord,
  { invoiceId, includeVat18 }: Pick<InvoicePdfOptions, 'includeVat18'> & { readonly invoiceId: string },
): Promise<void> {
  // Filled by `read` while the requests run, so it is complete only after `Promise.all`.
  const lacking: string[] = [];
  const read = async (what: string, path: string) => {
    try {
      // The `await` is needed: without it, a rejected request would skip the `catch` below.
      return await fetchAuthedResource(path, token);
    } catch (error) {
      // A 403 is noted for the closing message, and an unknown address is passed over without one.
      // Any other error ends the export.
      if (hasErrorStatus(error, 403)) lacking.push(what);
      else if (!isUnknownAddressError(error)) {
        throw new FileExportError(`No PDF was made, because we couldn't load ${what}.\n\n${parseApiError(error)}`);
      }
      return null;
    }
  };
  // The first read that throws rejects the whole group, so sharing is never reached with details
  // that failed to load.
  const [detail, names, accounts] = await Promise.all([
    read('the details of the invoice', apiPath`/invoices/${invoiceId}`),
    read("the company's TIN and address", '/registration-names'),
    read("the company's bank accounts", '/bank-accounts'),
  ]);
  // Values from the server replace those of the list row, while fields that only the row has
  // remain. Without a detail record, the row is used alone.
  const invoice = { ...row, ...(isJsonRecord(detail) && detail) };
  const companies = normalizeApiListResponse(names);
  const lookups = {
    registrationLookup: buildInvoiceRegistrationNameLookup(companies),
    registrationDetailLookup: buildInvoiceRegistrationDetailLookup(companies),
  };
  const bankDetails = await chooseBankDetails(invoice, lookups, normalizeApiListResponse(accounts));
  await shareProfessionalInvoicePdf(invoice, { ...lookups, includeVat18, bankDetails });
  // Comes after sharing, so the user has the PDF before reading what it lacks. With two refused
  // reads, both phrases are joined by ", and ". The alert isn't awaited, so the export ends
  // without waiting for it to be closed.
  if (lacking.length > 0) {
    void showAlert(
      'Export incomplete',
      `Your role can't see everything on this invoice. The PDF doesn't contain ${lacking.join(', and ')}.`,
    );
  }
}

/**
 * Finds the account by the same issuer name that the PDF model works out, so the model is built
 * here from the same invoice and lookups. The company registered under `invoice_person` serves as
 * a second name to match, and the model's invoice type then guides the pick among the matches.
 */
function chooseBankDetails(
  invoice: JsonRecord,
  lookups: Pick<InvoicePdfOptions, 'registrationLookup' | 'registrationDetailLookup'>,
  accounts: readonly JsonRecord[],
): Promise<InvoicePdfBankDetails | null> {
  const { fromName, invoiceType } = buildProfessionalInvoiceModel(invoice, lookups);
  const company = lookups.registrationDetailLookup?.get(fieldText(invoice.invoice_person))?.company ?? '';
  // The model gives a dash when it has no name to show. It becomes an empty text here, so that the
  // dash isn't compared with account names.
  const issuer = fromName === '—' ? '' : fromName;
  return pickInvoicePdfBankAccount(matchBankAccountsForRegistrationName(issuer, company, accounts), invoiceType);
}
