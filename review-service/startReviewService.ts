import { createServer } from 'node:http';
import { getRequestListener } from '@hono/node-server';

import { createFaults, type Faults } from './faults';
import { createReviewApp, type Sides } from './reviewApp';
import { createSide } from './side';

/** A running service. Tests can read its records and order faults. */
export interface ReviewService extends Sides {
  readonly port: number;
  readonly faults: Faults;
  close(): Promise<void>;
}

/**
 * With port 0, a free port is chosen. By default, only this computer can connect. Set `host` to allow other devices.
 */
export async function startReviewService(port: number, host = '127.0.0.1'): Promise<ReviewService> {
  const sides: Sides = { live: createSide('live'), review: createSide('review') };
  const faults = createFaults();
  // The limit is higher than usual because exports for all employees put every id into the address.
  const server = createServer({ maxHeaderSize: 2 ** 17 }, getRequestListener(createReviewApp(sides, faults).fetch));
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, host, resolve);
  });
  const address = server.address();
  return {
    ...sides,
    faults,
    port: typeof address === 'object' && address ? address.port : port,
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        server.closeAllConnections();
      }),
  };
}
