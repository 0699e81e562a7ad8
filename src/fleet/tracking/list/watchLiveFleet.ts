import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { getForegroundState } from '@/platform/appState';
import { type LiveVehicle, parseLiveFleetPayload } from '@/records/gps/liveVehicle';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';

import { trackingSlice } from './trackingSlice';

const LIVE = '/tracking/vehicles/live';
const POLL_MS = 3 * 60_000;
/** Positions that are this new don't load again when the list of routes arrives. */
const JUST_READ_MS = 10_000;

/**
 * Loads the trucks' positions with every new list, and every few minutes while it's on screen. The names of the places
 * come later, because the server needs longer for them.
 */
export function watchLiveFleet(list: OpenList): () => void {
  const gate = createLatestRequestGuard();
  const { token } = list.getSetup().session;
  if (!token) return () => {};
  let { answerCount } = list.read(loadStateSlice);
  let readAt = 0;

  async function read(session: string): Promise<void> {
    const pass = gate.enter();
    readAt = Date.now();
    const ask = async (path: string, timeoutMs: number): Promise<readonly LiveVehicle[] | null> => {
      const answer = await fetchAuthedResource(path, session, { timeoutMs, priority: true }).catch(() => null);
      return answer === null ? null : parseLiveFleetPayload(answer).vehicles;
    };
    // From now on, we only load positions with place names, so that the names never disappear.
    if (list.read(trackingSlice).liveFleet.length === 0) {
      list.write(trackingSlice, { liveFleetStatus: 'loading' });
      const liveFleet = await ask(LIVE, 30_000);
      if (!pass.current) return;
      list.write(trackingSlice, liveFleet ? { liveFleet, liveFleetStatus: 'ready' } : { liveFleetStatus: 'failed' });
      if (!liveFleet) return;
    }
    const named = await ask(`${LIVE}?names=1`, 45_000);
    if (pass.current && named?.length) list.write(trackingSlice, { liveFleet: named });
  }

  const stopFollowing = list.subscribe(() => {
    const load = list.read(loadStateSlice);
    if (load.loading || load.answerCount === answerCount) return;
    answerCount = load.answerCount;
    if (Date.now() - readAt > JUST_READ_MS) void read(token);
  });
  const polling = setInterval(() => {
    if (list.isVisible() && getForegroundState() !== 'background') void read(token);
  }, POLL_MS);
  void read(token);

  return () => {
    stopFollowing();
    clearInterval(polling);
    gate.close();
  };
}
