import { runInSlices } from '@/core/actions/runInSlices';
import { apiPath } from '@/core/http/apiPath';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { invoiceListRowNeedsDetailEnrichment } from '@/records/invoices/invoiceParties';
import { buildInvoiceRegistrationNameLookup } from '@/records/invoices/registrationDetails';
import { invoiceSubmissionBadge } from '@/records/invoices/submissionBadge';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import { buildInvoiceListSheet, normalizeInvoicesForExport } from '@/reports/invoices/invoiceListSheet';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadReferenceLists, readReferenceList } from '@/resource-list/engine/referenceLists';

import { readInvoiceId } from '../list/invoiceId';
import { isInvoicePayableList } from '../list/invoiceLists';

const AT_ONCE = 10;

/**
 * Adds details that the list leaves out to exported invoices. If they change nothing in the file for the first ten,
 * only rows that lack a certain detail are completed, such as the submission date.
 */
export async function enrichInvoiceRowsForExport(list: OpenList, rows: readonly Row[]): Promise<readonly Row[]> {
  const { session, flags } = list.getSetup();
  const { token } = session;
  if (!token || !isInvoicePayableList(flags)) return rows;
  await loadReferenceLists(list, ['registrationNames']);
  const whole = new Map<Row, Row>();
  const complete = async (batch: readonly Row[]) => {
    await Promise.all(
      batch.map(async (invoice) => {
        const record = await readRecord(token, readInvoiceId(invoice));
        if (record) whole.set(invoice, { ...invoice, ...record });
      }),
    );
  };
  const askable = rows.filter((row) => readInvoiceId(row) !== '');
  const first = askable.slice(0, AT_ONCE);
  await complete(first);
  const saysMore = (await inWords(first)) !== (await inWords(first.map((row) => whole.get(row) ?? row)));
  const others = askable.slice(AT_ONCE).filter((row) => saysMore || lacksFacts(row));
  for (let start = 0; start < others.length; start += AT_ONCE) await complete(others.slice(start, start + AT_ONCE));
  const names = buildInvoiceRegistrationNameLookup(readReferenceList(list, 'registrationNames').rows);
  return runInSlices(
    normalizeInvoicesForExport(
      rows.map((row) => whole.get(row) ?? row),
      names,
    ),
  );
}

function lacksFacts(invoice: Row): boolean {
  const isKnownUnsubmitted = 'invoice_submitted_on' in invoice || invoiceSubmissionBadge(invoice) !== 'Not submitted';
  return !isKnownUnsubmitted || invoiceListRowNeedsDetailEnrichment(invoice);
}

/** Null if the server refuses. The export then uses the row from the list. */
async function readRecord(token: string, id: string): Promise<Row | null> {
  try {
    return normalizeSingleEntityRecord(await fetchAuthedResource(apiPath`/invoices/${id}`, token));
  } catch (error) {
    // Without an answer there is no connection, and all further requests would fail too.
    if (error instanceof ApiRequestError && error.response) return null;
    throw error;
  }
}

async function inWords(invoices: readonly Row[]): Promise<string> {
  return JSON.stringify(await runInSlices(buildInvoiceListSheet(invoices)));
}
