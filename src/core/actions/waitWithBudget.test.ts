/*
 * Fake time uses up the 50 ms of a promise that never settles; the final count of zero shows that
 * a value and a failure clear their timers too.
 */
import { waitWithBudget } from './waitWithBudget';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

it('gives up on time, passes a result or a failure on, and leaves no timer behind', async () => {
  const late = waitWithBudget(new Promise(() => {}), 50);
  await jest.advanceTimersByTimeAsync(50);
  await expect(late).resolves.toEqual({ timedOut: true });

  await expect(waitWithBudget(Promise.resolve('token'), 50)).resolves.toEqual({ timedOut: false, value: 'token' });
  await expect(waitWithBudget(Promise.reject(new Error('refused')), 50)).rejects.toThrow('refused');
  expect(jest.getTimerCount()).toBe(0);
});
