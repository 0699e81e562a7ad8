import { useEffect, useState } from 'react';

import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord } from '@/core/json/jsonRecord';

interface UnreadNotices {
  readonly unread: number;
  /** For the panel, when it has marked them read. */
  recount(): void;
}

/** How many notifications are unread; asked anew whenever the panel opens or closes. */
export function useUnreadNotices(token: string | null, panelOpen: boolean): UnreadNotices {
  const [unread, setUnread] = useState(0);
  const [round, setRound] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the panel marks notifications read
  useEffect(() => {
    if (!token) return;
    let wanted = true;
    fetchAuthedResource('/notifications?filter=unread', token, { priority: true }).then(
      (answer) => wanted && setUnread((known) => readUnread(answer) ?? known),
      // The number that was known is still the best guess.
      () => {},
    );
    return () => {
      wanted = false;
    };
  }, [token, panelOpen, round]);
  return { unread, recount: () => setRound(round + 1) };
}

/** Null for an answer that tells nothing. */
function readUnread(answer: unknown): number | null {
  const unread = isJsonRecord(answer) ? Number(answer.unread ?? 0) : Number.NaN;
  return Number.isFinite(unread) ? unread : null;
}
