import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { watchOutdatedAnswers } from '@/core/server-calls/autoReload';

type Rows = readonly JsonRecord[];

const ADDRESS = '/trucks?include_finance=0';
const OPTIONS = { timeoutMs: 20_000, priority: true };
const KEPT_MS = 10_000;

let last: { readonly token: string; readonly askedAt: number; readonly trucks: Promise<Rows> } | null = null;

/**
 * All trucks, without their finances. Call this each time you need them: calls within ten seconds share one answer,
 * unless a truck has changed.
 */
export function loadTruckList(token: string): Promise<Rows> {
  if (last?.token === token && Date.now() - last.askedAt < KEPT_MS) return last.trucks;
  const mine = {
    token,
    askedAt: Date.now(),
    trucks: fetchAuthedResource(ADDRESS, token, OPTIONS).then(normalizeApiListResponse),
  };
  last = mine;
  mine.trucks.catch(() => {
    if (last === mine) last = null;
  });
  return mine.trucks;
}

watchOutdatedAnswers(
  () => [ADDRESS],
  () => {
    last = null;
  },
);
