import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { hasErrorStatus, isUnknownAddressError } from '@/core/http/errorTests';
import { createSessionCheck } from '@/core/http/sessionEpoch';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { firstFilledText } from '@/core/json/recordFields';
import { createLedgerLoader } from '@/reports/owners/full-report/ledgerLoader';
import {
  flattenEmbedInvoicesExpenses,
  LEDGER_ROW_ID_FIELDS,
  mergeByIdPreferEmbed,
} from '@/reports/owners/full-report/ledgerRows';
import { hydrateLedgerPayments } from '@/reports/owners/full-report/paymentAttachment';

type Rows = readonly JsonRecord[];

interface Ledger {
  readonly invoices: Rows;
  readonly expenses: Rows;
}

const NOT_READ = { index: new Map(), isRead: false };

/** Adds suppliers and payments from the owner's report, because a truck's own lists may name suppliers only by id. */
export async function withSuppliersAndPayments(token: string, truckId: string, ledger: Ledger): Promise<Ledger> {
  const path = `${apiPath`/trips/trucks/${truckId}`}?embed=details`;
  const trips = await fetchAuthedResource(path, token).catch((error: unknown) => {
    // Users who may not see these details get the file without them.
    if (hasErrorStatus(error, 403) || isUnknownAddressError(error)) return [];
    throw error;
  });
  const embedded = flattenEmbedInvoicesExpenses(normalizeApiListResponse(trips));
  const lines = {
    invoices: withDetails(ledger.invoices, embedded.invoices),
    expenses: withDetails(ledger.expenses, embedded.expenses),
  };
  const reads = createLedgerLoader(token, createSessionCheck());
  return hydrateLedgerPayments(reads, lines, { invoices: NOT_READ, expenses: NOT_READ });
}

function withDetails(lines: Rows, embedded: Rows): Rows {
  const ids = new Set(lines.map((line) => firstFilledText(line, LEDGER_ROW_ID_FIELDS)));
  return mergeByIdPreferEmbed(
    lines,
    embedded.filter((row) => ids.has(firstFilledText(row, LEDGER_ROW_ID_FIELDS))),
  );
}
