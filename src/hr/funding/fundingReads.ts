/*
 * Fetches funding accounts from the server, either by searching one kind or by loading the full
 * lists. The full load uses the search as a second step when the selected account is absent from
 * the lists.
 */
import { fetchAuthedResource } from '@/core/http/authedCalls';
import type { FundingSource } from '@/records/funding/fundingSources';

import { type FundingKind, type FundingLists, readFundingLists, withSource } from './fundingLists';

export const FUNDING_SOURCES = '/hr/payroll/funding-sources';

interface FundingQuery {
  readonly kind: FundingKind;
  readonly text: string;
  readonly forbidSalaryAccount?: boolean;
}

export async function findFunding(token: string, { kind, text, forbidSalaryAccount }: FundingQuery) {
  // The current time makes the address differ between calls, so a cached reply isn't reused. The
  // salary parameter is left out entirely unless the flag is true.
  const query = new URLSearchParams({
    fresh: String(Date.now()),
    kind,
    q: text,
    ...(forbidSalaryAccount && { forbid_salary: '1' }),
    forbid_selcom: '1',
  });
  return readFundingLists(await fetchAuthedResource(`${FUNDING_SOURCES}?${query}`, token))[kind];
}

/** Loads the accounts with their current balances. The selected account is included even if only a search finds it. */
export async function readFunding(token: string, chosenNow: () => FundingSource | null): Promise<FundingLists> {
  const lists = readFundingLists(await fetchAuthedResource(`${FUNDING_SOURCES}?fresh=${Date.now()}`, token));
  // Asked after the lists have arrived, so a choice made during the load still counts.
  const chosen = chosenNow();
  if (!chosen || lists[chosen.kind].some(({ id }) => id === chosen.id)) return lists;
  // A failed search doesn't fail the whole load. The account is then added as it was chosen, with
  // the balance it had at that time.
  const found = await findFunding(token, { kind: chosen.kind, text: chosen.name }).catch(() => []);
  return withSource(lists, found.find(({ id }) => id === chosen.id) ?? chosen);
}
