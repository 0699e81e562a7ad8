import { accountWithRole, SIGN_IN_PASSWORD } from '../review-service/records/accounts';
import { createSeed, type Dice } from '../review-service/records/seed';
import { type ReviewService, startReviewService } from '../review-service/startReviewService';
import { setBuildConfig } from '../test/platform/buildConfig';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { median } from './median';

const WRITES = 500;
const READS = 1_000;
const SPEED = 100;

/** Every third answer gets lost, so that even four attempts sometimes fail. */
function spoilTheLine({ faults }: ReviewService, dice: Dice): void {
  faults.add({ fault: { kind: 'lost reply' }, when: () => dice.happens(0.2) });
  faults.add({ fault: { kind: 'no answer' }, when: () => dice.happens(0.04) });
  faults.add({ fault: { kind: 'no connection' }, when: () => dice.happens(0.06) });
  faults.add({ fault: { kind: 'status', status: 401 }, when: () => dice.happens(0.04) });
  faults.add({ fault: { kind: 'status', status: 503, retryAfter: 1 }, when: () => dice.happens(0.01) });
}

const bench: Bench = async () => {
  const service = await startReviewService(0);
  const base = `http://localhost:${service.port}/api`;
  setBuildConfig({ settings: { defaultApiBase: base, reviewApiBase: base.replace('localhost', '127.0.0.1') } });
  // These read the settings when they load.
  const { createHttpClient } = await import('@/core/http/apiClient');
  const { extractLoginPayload } = await import('@/core/session/loginPayload');
  const { registerSessionTokenBridge } = await import('@/core/session/tokenBridge');
  const { sendOverHttp } = await import('@/platform/httpTransport');

  const { api, limiter } = createHttpClient();
  const identifier = accountWithRole(service.live.records.accounts, 'Clerk').email;
  const signedIn = await api.post('/login', { identifier, password: SIGN_IN_PASSWORD }, { __qimSkipAuthRefresh: true });
  let token = extractLoginPayload(signedIn.data).token;
  registerSessionTokenBridge(
    () => token,
    async (renewed) => {
      token = renewed;
    },
  );
  const headers = { Authorization: `Bearer ${token}` };

  const [plain = 0, throughClient = 0] = await medianTimes(
    () => sendOverHttp({ method: 'GET', url: `${base}/user`, headers, timeoutMs: 45_000, responseType: 'json' }),
    () => api.get('/user', { headers, __qimPriorityRequest: true }),
  );

  spoilTheLine(service, createSeed('live').dice('bad line'));
  const results = await withFastClock(SPEED, async () => {
    const writes = inTurns(WRITES, 25, async (index) => {
      const name = `Write ${index}`;
      const saved = api.post(
        '/expenses',
        { total_amount: 50_000, description: name },
        { headers: { ...headers, 'Idempotency-Key': name }, timeoutMs: 25_000, __qimPriorityRequest: true },
      );
      return { name, succeeded: await succeeds(saved) };
    });
    const reads = inTurns(READS, 25, () => succeeds(api.get('/expense-types', { headers })));
    return { writes: await writes, reads: await reads };
  });

  const { expenses } = service.live.records;
  const writes = results.writes.map(({ name, succeeded }) => ({
    succeeded,
    booked: expenses.filter(({ description }) => description === name).length,
  }));
  const count = (values: readonly boolean[]) => String(values.filter(Boolean).length);
  await service.close();
  return {
    title: `HTTP client: ${WRITES} keyed writes and ${READS} reads over a bad line`,
    lines: [
      ['writes booked twice', count(writes.map(({ booked }) => booked > 1))],
      ['writes reported as saved, not booked', count(writes.map(({ succeeded, booked }) => succeeded && booked === 0))],
      ['writes reported as failed, but booked', count(writes.map(({ succeeded, booked }) => !succeeded && booked > 0))],
      ['writes that failed', count(writes.map(({ succeeded }) => !succeeded))],
      ['reads that failed', count(results.reads.map((succeeded) => !succeeded))],
      ['limiter slots still held', String(limiter.heldSlots())],
      [
        'added to a request by the client',
        `${Math.max(0, throughClient - plain).toFixed(2)} ms (${plain.toFixed(2)} ms without it)`,
      ],
    ],
  };
};

export default bench;

function succeeds(call: Promise<unknown>): Promise<boolean> {
  return call.then(
    () => true,
    () => false,
  );
}

/** Runs `count` calls, so many at a time. */
async function inTurns<T>(count: number, atOnce: number, call: (index: number) => Promise<T>): Promise<T[]> {
  const results: T[] = [];
  let next = 0;
  const worker = async () => {
    while (next < count) {
      const index = next;
      next += 1;
      results[index] = await call(index);
    }
  };
  await Promise.all(Array.from({ length: atOnce }, worker));
  return results;
}

/** The usual time of two calls in ms, taken in turns so that both meet the same moods of the machine. */
async function medianTimes(...calls: readonly (() => Promise<unknown>)[]): Promise<number[]> {
  const times: number[][] = calls.map(() => []);
  for (let round = 0; round < 1_500; round += 1) {
    for (const [index, call] of calls.entries()) {
      const start = performance.now();
      await call();
      // The first rounds only warm the engine up.
      if (round >= 500) times[index]?.push(performance.now() - start);
    }
  }
  return times.map(median);
}
