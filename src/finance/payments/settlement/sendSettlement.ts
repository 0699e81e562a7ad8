import { mutateAuthedResource } from '@/core/http/authedCalls';
import { isRefusedSubmission } from '@/core/http/submissionKey';
import { isSameData } from '@/core/json/isSameData';

import type { SettlementRequest } from './settlementRequest';

/** Something that is owed, as the user saw it when paying. */
interface Owed {
  readonly kind: string;
  readonly id: string;
  readonly outstanding: number;
}

interface OpenTry {
  readonly key: string;
  readonly request: SettlementRequest;
}

/** The settlements that nobody knows the end of, by what they were to pay. */
const openTries = new Map<string, OpenTry>();

/**
 * Books a settlement. While its end isn't known, whatever is sent for the same debts goes out under the same key,
 * also from a form that was closed and opened again: the server books one of them. Tells whether that may have been
 * an earlier try with other figures.
 */
export async function sendSettlement(
  token: string,
  owed: readonly Owed[],
  request: SettlementRequest,
): Promise<{ readonly mayBeEarlierTry: boolean }> {
  // What is still owed changes with a payment: then the earlier try is in the books, and this is another one.
  const debts = owed.map(({ kind, id, outstanding }) => `${kind} ${id} ${outstanding}`);
  const earlier = debts.map((debt) => openTries.get(debt)).find((open) => open !== undefined);
  const key = earlier?.key ?? `ord-${Date.now()}`;
  for (const debt of debts) openTries.set(debt, earlier ?? { key, request });
  try {
    const body = { ...request, client_request_key: key };
    await mutateAuthedResource('POST', '/payments/selcom/settlement/execute', token, body, {
      sentOnce: true,
      max429Retries: 0,
    });
  } catch (error) {
    if (isRefusedSubmission(error)) forget(key);
    throw error;
  }
  forget(key);
  return { mayBeEarlierTry: earlier !== undefined && !isSameData(earlier.request, request) };
}

function forget(key: string): void {
  for (const [debt, open] of openTries) if (open.key === key) openTries.delete(debt);
}
