import { apiPath } from '@/core/http/apiPath';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { mentionsMissingRoute } from '@/core/http/errorTests';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

/**
 * Whether the server has a transfer. "none" means that the server doesn't have it. "notAsked" means that no server
 * answered the question, so nobody knows.
 */
export type TransferLookup =
  | { readonly status: 'found'; readonly transfer: JsonRecord }
  | { readonly status: 'none' }
  | { readonly status: 'notAsked' };

export interface TransferContent {
  readonly fromId: string;
  readonly toId: string;
  readonly amount: number | string;
  readonly date?: string;
}

/** Fields of an answer that don't belong to a record. */
const ENVELOPE_FIELDS = new Set(['success', 'code', 'message', 'data', 'errors', 'details', 'status']);

export async function fetchBalanceTransferById(token: string, id: string): Promise<TransferLookup> {
  if (!id.trim()) return { status: 'notAsked' };
  return lookUp(token, [apiPath`/balance-transfers/${id}`, apiPath`/balance-transfer/${id}`]);
}

/** Finds a transfer by its day, suppliers and amount, whatever its id. */
export async function fetchBalanceTransferMatch(
  token: string,
  { fromId, toId, amount, date = '' }: TransferContent,
): Promise<TransferLookup> {
  const query = new URLSearchParams({
    from_supplier_id: fromId.trim(),
    to_supplier_id: toId.trim(),
    amount: String(Math.round(Number(amount))),
    date: date.trim().slice(0, 10),
  });
  return lookUp(token, [`/balance-transfers/match?${query}`, `/balance-transfer/match?${query}`]);
}

/**
 * Finds out whether an unconfirmed transfer was saved. Returns "none" only if the server finds the transfer neither by
 * its id nor by its content.
 */
export async function checkUnconfirmedTransfer(
  token: string,
  id: string,
  content: TransferContent,
): Promise<TransferLookup> {
  const byId = await fetchBalanceTransferById(token, id);
  if (byId.status === 'found') return byId;
  const byContent = await fetchBalanceTransferMatch(token, content);
  return byContent.status === 'none' ? byId : byContent;
}

/** Never throws. */
async function lookUp(token: string, paths: readonly string[]): Promise<TransferLookup> {
  let lookup: TransferLookup = { status: 'notAsked' };
  for (const path of paths) {
    try {
      const answer = await fetchAuthedResource(path, token, { timeoutMs: 15_000, priority: true });
      if (holdsRecord(answer)) return { status: 'found', transfer: answer };
      lookup = { status: 'none' };
    } catch (error) {
      if (saysRecordIsMissing(error)) lookup = { status: 'none' };
    }
  }
  return lookup;
}

function holdsRecord(answer: unknown): answer is JsonRecord {
  return isJsonRecord(answer) && Object.keys(answer).some((field) => !ENVELOPE_FIELDS.has(field));
}

/** A 404 without a message may come from a host, or from a server that doesn't know the address. */
function saysRecordIsMissing(error: unknown): boolean {
  const body = error instanceof ApiRequestError && error.status === 404 ? error.response?.data : null;
  return isJsonRecord(body) && fieldText(body.message) !== '' && !mentionsMissingRoute(error);
}
