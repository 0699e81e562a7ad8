import { createSeed } from '../review-service/records/seed';
import { makeRequestsFail, runInParallel } from './badConnection';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { median } from './median';
import { startSession } from './startSession';

const WRITES = 500;
const READS = 1_000;
const SPEED = 100;

const bench: Bench = async () => {
  const { service, base, api, limiter, headers } = await startSession();
  const { sendHttpRequest } = await import('@/platform/httpTransport');
  const { isUnconfirmedWriteError } = await import('@/core/http/unconfirmedWrite');

  const [plain = 0, throughClient = 0] = await medianTimes(
    () => sendHttpRequest({ method: 'GET', url: `${base}/user`, headers, timeoutMs: 45_000, responseType: 'json' }),
    () => api.get('/user', { headers, __qimPriorityRequest: true }),
  );

  makeRequestsFail(service, createSeed('live').dice('bad line'));
  const results = await withFastClock(SPEED, async () => {
    const writes = runInParallel(WRITES, 25, async (index) => {
      const name = `Write ${index}`;
      const saved = api.post(
        '/expenses',
        { total_amount: 50_000, description: name },
        { headers: { ...headers, 'Idempotency-Key': name }, timeoutMs: 25_000, __qimPriorityRequest: true },
      );
      const report = saved.then(
        () => 'saved' as const,
        (error: unknown) => (isUnconfirmedWriteError(error) ? 'not known' : 'failed'),
      );
      return { name, report: await report };
    });
    const reads = runInParallel(READS, 25, () => succeeds(api.get('/expense-types', { headers })));
    return { writes: await writes, reads: await reads };
  });

  const { expenses } = service.live.records;
  const writes = results.writes.map(({ name, report }) => ({
    report,
    booked: expenses.filter(({ description }) => description === name).length,
  }));
  const count = (values: readonly boolean[]) => String(values.filter(Boolean).length);
  await service.close();
  return {
    title: `HTTP client: ${WRITES} keyed writes and ${READS} reads over a bad connection`,
    lines: [
      ['writes booked twice', count(writes.map(({ booked }) => booked > 1))],
      [
        'writes reported as saved, but not booked',
        count(writes.map(({ report, booked }) => report === 'saved' && booked === 0)),
      ],
      [
        'writes reported as failed, but booked',
        count(writes.map(({ report, booked }) => report === 'failed' && booked > 0)),
      ],
      ['writes that failed', count(writes.map(({ report }) => report === 'failed'))],
      ['writes reported as unconfirmed', count(writes.map(({ report }) => report === 'not known'))],
      ['reads that failed', count(results.reads.map((succeeded) => !succeeded))],
      ['limiter slots still held', String(limiter.countUsedSlots())],
      [
        'time that the client adds to a request',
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

/** Median times in ms. The calls alternate, so that a slow moment of the machine affects all of them. */
async function medianTimes(...calls: readonly (() => Promise<unknown>)[]): Promise<number[]> {
  const times: number[][] = calls.map(() => []);
  for (let round = 0; round < 1_500; round += 1) {
    for (const [index, call] of calls.entries()) {
      const start = performance.now();
      await call();
      // The first 500 rounds only warm up the JavaScript engine.
      if (round >= 500) times[index]?.push(performance.now() - start);
    }
  }
  return times.map(median);
}
