import { createServer } from 'node:http';
import { getRequestListener } from '@hono/node-server';

import { createFaults, type Faults } from './faults';
import { createReviewApp, type Sides } from './reviewApp';
import { createSide } from './side';

/** A running service. Tests look into its books and order its faults. */
export interface ReviewService extends Sides {
  readonly port: number;
  readonly faults: Faults;
  close(): Promise<void>;
}

/** Port 0 takes any free one. Only this computer can reach it, unless `host` opens it to others. */
export async function startReviewService(port: number, host = '127.0.0.1'): Promise<ReviewService> {
  const sides: Sides = { live: createSide('live'), review: createSide('review') };
  const faults = createFaults();
  // A file for all employees names each of them in its address.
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
