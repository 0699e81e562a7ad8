/*
 * Keeps the payments of single expenses in list state, loaded on request and held by expense id. A
 * load marks its entry as loading, asks the server and then stores either the lines or the
 * failure. Clearing an entry puts it back to "not requested", which also makes a running load drop
 * its answer.
 */
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';

type Lines = Loaded<readonly JsonRecord[]>;

/** By expense id. An expense has no entry until its payments are requested. */
const paymentLineSlice: ListSlice<{ readonly lines: Readonly<Record<string, Lines | undefined>> }> = {
  id: 'expensePaymentLines',
  createInitialState: () => ({ lines: {} }),
  // A change of user empties everything, so that one user's payments are never shown to the next.
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : { lines: {} }),
};

export function getExpensePaymentLines(list: OpenList, expenseId: string): Lines | undefined {
  return list.read(paymentLineSlice).lines[expenseId];
}

function put(list: OpenList, expenseId: string, next: Lines | undefined): void {
  list.write(paymentLineSlice, ({ lines }) => ({ lines: { ...lines, [expenseId]: next } }));
}

/** Call this after a correction, so that open views reload the payments. */
export function clearExpensePaymentLines(list: OpenList, expenseId: string): void {
  put(list, expenseId, undefined);
}

export async function loadExpensePaymentLines(list: OpenList, expenseId: string): Promise<void> {
  const { token } = list.getSetup().session;
  const before = getExpensePaymentLines(list, expenseId);
  // A load that is already running is left to finish, so several views may ask for the same
  // expense at once.
  if (!token || !expenseId || before?.status === 'loading') return;
  // A fresh copy rather than LOADING itself, because the last step recognises its own request by
  // object identity.
  const asked: Lines = { ...LOADING };
  put(list, expenseId, asked);
  const path = apiPath`/expense-payments/expense/${expenseId}`;
  const next: Lines = await fetchAuthedResource(path, token, { timeoutMs: 20_000 }).then(
    (reply) => ready(normalizeApiListResponse(reply)),
    (error) => failed(before ?? LOADING, parseApiError(error, "Couldn't load the payments of this expense.")),
  );
  // Ignore the answer if a newer request replaces it.
  if (getExpensePaymentLines(list, expenseId) === asked) put(list, expenseId, next);
}
