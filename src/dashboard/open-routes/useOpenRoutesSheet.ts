import { useMemo, useState } from 'react';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { isClearRefusal } from '@/core/http/submissionKey';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { useAuth } from '@/core/session/useAuth';
import { businessDay } from '@/core/time/businessTime';
import { showAlert } from '@/platform/dialogs';

import type { DashboardData } from '../load/dashboardData';
import { buildOpenRouteRows, type DashboardOpenRouteRow } from './openRouteRows';
import type { OpenRouteType } from './openRouteStatus';

/** A position that the user is entering. */
interface PositionDraft {
  readonly routeId: string;
  readonly place: string;
  /** YYYY-MM-DD; empty means today. */
  readonly date: string;
}

export type OpenRoutesSheet = ReturnType<typeof useOpenRoutesSheet>;

/** The window with open routes, and the position that the user posts there. */
export function useOpenRoutesSheet(data: DashboardData, reload: () => Promise<void>) {
  const { token } = useAuth();
  const [type, setType] = useState<OpenRouteType | null>(null);
  const [search, setSearch] = useState('');
  const [draft, setDraft] = useState<PositionDraft | null>(null);
  const [guard, busy] = useActionGuard();

  const { tripRouteRows, invoices, liveVehicles } = data;
  // Recalculated only when the lists change, so ages of live positions are those at that time.
  const rows = useMemo(
    () => (type ? buildOpenRouteRows({ tripRouteRows, invoices, liveVehicles }, type, Date.now()) : []),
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
      const title = isUnconfirmedWriteError(error) ? 'Not confirmed' : 'Imeshindwa';
      void showAlert(title, parseApiError(error, 'Haijawezekana kusasisha mahali.'));
      if (!isClearRefusal(error)) await reload();
      return;
    }
    if (authSessionWasReplaced(session)) return;
    // Keep the draft if the user has started one for another route meanwhile.
    setDraft((now) => (now?.routeId === routeId ? null : now));
    // If reloading fails, the dashboard shows the error. The position was posted anyway.
    await reload().catch(() => {});
    if (!authSessionWasReplaced(session)) void showAlert('Posted', `${position} is now the posted position.`);
  }

  return {
    type,
    /** False until the routes are loaded. */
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
    /** Keeps the draft, so that it is still there when the user opens the list again. */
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
