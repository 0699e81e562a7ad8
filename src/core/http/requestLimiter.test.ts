import { createRequestLimiter } from './requestLimiter';

beforeEach(() => {
  jest.useFakeTimers({ now: 0 });
});

/** Asks for a slot and records when the request got it, or "aborted". */
function askFor(limiter: ReturnType<typeof createRequestLimiter>, starts: unknown[], signal?: AbortSignal): void {
  const asked = starts.push('waiting') - 1;
  limiter.acquireApiSlot(signal).then((held) => {
    starts[asked] = held ? Date.now() : 'aborted';
  });
}

it('holds three slots, starts requests apart and serves the line in order', async () => {
  const limiter = createRequestLimiter();
  const starts: unknown[] = [];
  for (let count = 0; count < 5; count += 1) askFor(limiter, starts);

  await jest.advanceTimersByTimeAsync(1000);
  expect(starts).toEqual([0, 140, 280, 'waiting', 'waiting']);

  limiter.releaseApiSlot();
  limiter.releaseApiSlot();
  await jest.advanceTimersByTimeAsync(1000);
  expect(starts.slice(3)).toEqual([1000, 1140]);
  expect(limiter.countUsedSlots()).toBe(3);
});

it('makes newcomers wait for the end of the longest cool-down', async () => {
  const limiter = createRequestLimiter();
  const starts: unknown[] = [];
  limiter.triggerWafCooldown();
  limiter.triggerWafCooldown(45_000);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(limiter.getWafCooldownRemainingMs()).toBe(30_000);

  askFor(limiter, starts);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(starts).toEqual([90_000]);
});

it('gives every slot back when requests are called off, wherever they wait', async () => {
  const limiter = createRequestLimiter();
  const calledOff = new AbortController();
  const starts: unknown[] = [];
  askFor(limiter, starts);
  askFor(limiter, starts, calledOff.signal);
  askFor(limiter, starts);
  askFor(limiter, starts, calledOff.signal);
  askFor(limiter, starts);
  await jest.advanceTimersByTimeAsync(0);
  limiter.triggerWafCooldown(500);
  askFor(limiter, starts, calledOff.signal);

  calledOff.abort();
  await jest.advanceTimersByTimeAsync(1000);
  expect(starts).toEqual([0, 'aborted', 280, 'aborted', 420, 'aborted']);

  for (let count = 0; count < 3; count += 1) limiter.releaseApiSlot();
  expect(limiter.countUsedSlots()).toBe(0);
});
