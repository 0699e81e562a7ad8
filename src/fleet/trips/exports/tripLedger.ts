import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { failedWithStatus, lacksAddress } from '@/core/http/errorTests';
import { sessionCheck } from '@/core/http/sessionEpoch';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { firstFilledText } from '@/core/json/recordFields';
import { createLedgerReads } from '@/reports/owners/full-report/ledgerReads';
import { flattenEmbedInvoicesExpenses, mergeByIdPreferEmbed, ROW_ID } from '@/reports/owners/full-report/ledgerRows';
import { hydrateLedgerPayments } from '@/reports/owners/full-report/paymentAttachment';

type Rows = readonly JsonRecord[];

interface Ledger {
  readonly invoices: Rows;
  readonly expenses: Rows;
}

const NOT_READ = { index: new Map(), isRead: false };

/** Adds suppliers and payments from the owner's report, because a truck's own lists may name suppliers only by id. */
export async function withPartiesAndPayments(token: string, truckId: string, ledger: Ledger): Promise<Ledger> {
  const path = `${apiPath`/trips/trucks/${truckId}`}?embed=details`;
  const trips = await fetchAuthedResource(path, token).catch((error: unknown) => {
    // Users who may not see these details get the file without them.
    if (failedWithStatus(error, 403) || lacksAddress(error)) return [];
    throw error;
  });
  const embedded = flattenEmbedInvoicesExpenses(normalizeApiListResponse(trips));
  const lines = {
    invoices: withDetails(ledger.invoices, embedded.invoices),
    expenses: withDetails(ledger.expenses, embedded.expenses),
  };
  const reads = createLedgerReads(token, sessionCheck());
  return hydrateLedgerPayments(reads, lines, { invoices: NOT_READ, expenses: NOT_READ });
}

function withDetails(lines: Rows, embedded: Rows): Rows {
  const ids = new Set(lines.map((line) => firstFilledText(line, ROW_ID)));
  return mergeByIdPreferEmbed(
    lines,
    embedded.filter((row) => ids.has(firstFilledText(row, ROW_ID))),
  );
}
