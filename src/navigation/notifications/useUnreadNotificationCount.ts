import { useEffect, useState } from 'react';

import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord } from '@/core/json/jsonRecord';

interface UnreadNotices {
  readonly unread: number;
  /** Call this after notifications were marked as read. */
  recount(): void;
}

/** Number of unread notifications. Reloaded whenever the panel opens or closes. */
export function useUnreadNotificationCount(token: string | null, panelOpen: boolean): UnreadNotices {
  const [unread, setUnread] = useState(0);
  const [round, setRound] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the panel marks notifications read
  useEffect(() => {
    if (!token) return;
    let wanted = true;
    fetchAuthedResource('/notifications?filter=unread', token, { priority: true }).then(
      (answer) => wanted && setUnread((known) => readUnread(answer) ?? known),
      // If loading fails, keep showing the last number.
      () => {},
    );
    return () => {
      wanted = false;
    };
  }, [token, panelOpen, round]);
  return { unread, recount: () => setRound(round + 1) };
}

/** Null if the answer has no valid number. */
function readUnread(answer: unknown): number | null {
  const unread = isJsonRecord(answer) ? Number(answer.unread ?? 0) : Number.NaN;
  return Number.isFinite(unread) ? unread : null;
}
