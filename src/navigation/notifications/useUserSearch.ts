import { useEffect, useState } from 'react';

import { pause } from '@/core/actions/abortableWait';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { buildListQuery } from '@/core/server-calls/listCalls';
import { matchesTypeaheadQuery } from '@/ui/typeahead/matching';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { readUserOptions } from './notificationRouting';

interface Found {
  readonly query: string;
  readonly options: readonly TypeaheadOption[];
  /** Why there may be no options. */
  readonly hint: string;
}

export const MIN_USER_QUERY_LENGTH = 2;
/** How long the user must stop typing before we search. */
const STILL_MS = 140;

/** Active users who match the typed text. Until the server answers, the previous results are filtered on the device. */
export function useUserSearch(token: string | null, text: string): Omit<Found, 'query'> {
  const query = text.trim();
  const [found, setFound] = useState<Found>({ query: '', options: [], hint: '' });

  useEffect(() => {
    if (!token || query.length < MIN_USER_QUERY_LENGTH) return;
    const dropped = new AbortController();
    searchWhenStill(token, query, dropped.signal).then((result) => !dropped.signal.aborted && setFound(result));
    return () => dropped.abort();
  }, [token, query]);

  if (found.query === query || query.length < MIN_USER_QUERY_LENGTH) return found;
  const fitting = found.options.filter(({ label, subtitle }) => matchesTypeaheadQuery(query, label, subtitle));
  return { options: fitting, hint: 'Searching users…' };
}

async function searchWhenStill(token: string, query: string, dropped: AbortSignal): Promise<Found> {
  await pause(STILL_MS, dropped);
  if (dropped.aborted) return { query, options: [], hint: '' };
  try {
    const reply = await fetchAuthedResource(`/notifications/user-options?${buildListQuery({ q: query })}`, token, {
      priority: true,
      signal: dropped,
    });
    return { query, options: readUserOptions(reply), hint: 'No matches — try another name.' };
  } catch {
    return { query, options: [], hint: "Couldn't search for users. Change the text to try again." };
  }
}
