import { useMemo, useState } from 'react';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { isClearRefusal } from '@/core/http/submissionKey';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import { useAuth } from '@/core/session/useAuth';
import { businessDay } from '@/core/time/businessTime';
import { showAlert } from '@/platform/dialogs';

import type { DashboardData } from '../load/dashboardData';
import { type DashboardOpenRouteRow, openRouteRows } from './openRouteRows';
import type { OpenRouteType } from './openRouteStatus';

/** A position that is being typed. */
interface PositionDraft {
  readonly routeId: string;
  readonly place: string;
  /** YYYY-MM-DD; empty for today. */
  readonly date: string;
}

export type OpenRoutesSheet = ReturnType<typeof useOpenRoutesSheet>;

/** The list of one type of open routes, and the position that is posted from it. `reload` reads the dashboard again. */
export function useOpenRoutesSheet(data: DashboardData, reload: () => Promise<void>) {
  const { token } = useAuth();
  const [type, setType] = useState<OpenRouteType | null>(null);
  const [search, setSearch] = useState('');
  const [draft, setDraft] = useState<PositionDraft | null>(null);
  const [guard, busy] = useActionGuard();

  const { tripRouteRows, invoices, liveVehicles } = data;
  // The ages of the live positions are those of the moment at which the lists came.
  const rows = useMemo(
    () => (type ? openRouteRows({ tripRouteRows, invoices, liveVehicles }, type, Date.now()) : []),
    [type, tripRouteRows, invoices, liveVehicles],
  );

  async function saveDashOpenRouteLocation(token: string, { routeId, place, date }: PositionDraft): Promise<void> {
    const session = currentAuthSessionEpoch();
    const position = place.trim();
    const body = { position, position_date: date.trim() || businessDay(), description: '', route_id: routeId };
    try {
      await mutateAuthedResource('POST', apiPath`/positions/${routeId}`, token, body);
    } catch (error) {
      if (authSessionWasReplaced(session)) return;
      const title = isUnclearWriteError(error) ? 'Not confirmed' : 'Imeshindwa';
      void showAlert(title, parseApiError(error, 'Haijawezekana kusasisha mahali.'));
      if (!isClearRefusal(error)) await reload();
      return;
    }
    if (authSessionWasReplaced(session)) return;
    // Another route's position may have been begun meanwhile.
    setDraft((now) => (now?.routeId === routeId ? null : now));
    // The dashboard tells itself when it could not be read again: the position is posted all the same.
    await reload().catch(() => {});
    if (!authSessionWasReplaced(session)) void showAlert('Posted', `${position} is now the posted position.`);
  }

  return {
    type,
    /** False while nobody knows which routes there are. */
    isLoaded: tripRouteRows !== null,
    rows,
    search,
    setSearch,
    draft,
    busy,
    open(next: OpenRouteType) {
      setType(next);
      setSearch('');
    },
    /** What was typed for a route is still there when its list is opened again. */
    close: () => setType(null),
    startPosition: ({ routeId, posted }: DashboardOpenRouteRow) => setDraft({ routeId, place: posted, date: '' }),
    changePosition: (change: Partial<Pick<PositionDraft, 'place' | 'date'>>) =>
      setDraft((before) => before && { ...before, ...change }),
    cancelPosition: () => !busy && setDraft(null),
    async postPosition() {
      if (!draft || !token) return;
      if (!draft.place.trim()) {
        await showAlert('Validation', 'Type the town or place, then tap Post position.');
        return;
      }
      await guard(() => saveDashOpenRouteLocation(token, draft));
    },
  };
}
