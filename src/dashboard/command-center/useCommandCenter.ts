import { useCallback, useState } from 'react';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { useAutoLoad } from '@/core/server-calls/useAutoLoad';
import {
  type CommandCenterPayload,
  readCommandCenter,
  UNAVAILABLE_COMMAND_CENTER,
} from '@/records/command-center/payload';
import { type HomeLocationShare, parseLocationShares } from './homeFleet';

export interface CommandCenterState {
  /** The latest answer, which stays if a reload fails. Null before the first one. */
  readonly document: CommandCenterPayload | null;
  readonly shares: readonly HomeLocationShare[];
  readonly isLoading: boolean;
  readonly error: string;
  /** When `document` arrived. */
  readonly refreshedAt: number | null;
}

const FAILURE = 'Command center could not be loaded. Previous fleet rows were kept if they had already loaded.';
const START: CommandCenterState = { document: null, shares: [], isLoading: false, error: '', refreshedAt: null };

/** Reloads whenever the user returns to the home screen. */
export function useCommandCenter(token: string): CommandCenterState & { reload(): void } {
  const [center, setCenter] = useState(START);
  const [gate] = useState(createLatestRequestGuard);

  const load = useCallback(async () => {
    const pass = gate.enter();
    const tell = (part: Partial<CommandCenterState>) => pass.current && setCenter((before) => ({ ...before, ...part }));
    tell({ isLoading: true, error: '' });
    try {
      const answer = await fetchAuthedResource('/command-center', token, { timeoutMs: 20_000 });
      const document = readCommandCenter(answer);
      tell({ document: document ?? UNAVAILABLE_COMMAND_CENTER, refreshedAt: Date.now() });
      if (document) {
        // If drivers' phones send no locations, the GPS trackers still do.
        const shares = await fetchAuthedResource('/trips/location-shares', token, { timeoutMs: 12_000 }).catch(
          () => null,
        );
        if (shares !== null) tell({ shares: parseLocationShares(shares) });
      }
    } catch {
      tell({ error: FAILURE });
    }
    tell({ isLoading: false });
  }, [token, gate]);

  useAutoLoad(['/command-center'], () => void load(), token);
  return { ...center, reload: () => void load() };
}
