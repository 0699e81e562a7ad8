import { createLatestGate } from '@/core/actions/latestGate';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseLiveFleetPayload } from '@/records/gps/liveVehicle';
import type { OpenList } from '@/resource-list/contract/openList';

import { trackingSlice } from './trackingSlice';

const LIVE = '/tracking/vehicles/live';

/** Where the trucks are now: first their places, then the places' names, which take the server longer. */
export function followLiveFleet(list: OpenList): () => void {
  const gate = createLatestGate();
  const pass = gate.enter();
  const { token } = list.opening().session;
  if (token) void load(token);

  async function load(token: string): Promise<void> {
    list.write(trackingSlice, { liveFleetStatus: 'loading' });
    try {
      const { vehicles } = parseLiveFleetPayload(
        await fetchAuthedResource(LIVE, token, { timeoutMs: 30_000, priority: true }),
      );
      if (pass.current) list.write(trackingSlice, { liveFleet: vehicles, liveFleetStatus: 'ready' });
    } catch {
      if (pass.current) list.write(trackingSlice, { liveFleet: [], liveFleetStatus: 'failed' });
      return;
    }
    const named = await fetchAuthedResource(`${LIVE}?names=1`, token, { timeoutMs: 45_000, priority: true })
      .then(parseLiveFleetPayload)
      .catch(() => null);
    if (pass.current && named?.vehicles.length) list.write(trackingSlice, { liveFleet: named.vehicles });
  }

  return () => {
    gate.close();
    list.write(trackingSlice, { liveFleet: [], liveFleetStatus: 'idle' });
  };
}
