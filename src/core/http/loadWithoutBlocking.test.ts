/*
 * Plays a slow connection on fake timers, with answers that the test gives by hand.
 */
import { loadWithoutBlocking, STILL_LOADING } from './loadWithoutBlocking';

beforeEach(() => jest.useFakeTimers());

it('goes on reading behind the screen, and takes the first answer, however often it was asked', async () => {
  const answers: ((answer: string) => void)[] = [];
  const heard: string[] = [];
  const read = loadWithoutBlocking(
    () => new Promise<string>((resolve) => answers.push(resolve)),
    () => {
      void read().then((answer) => heard.push(answer));
    },
  );
  // Each load gives up after 10 of these 20 seconds. The third drops the second's request but
  // keeps the first, so `answers[0]` still counts.
  for (let press = 0; press < 3; press += 1) {
    const reading = expect(read()).rejects.toThrow(STILL_LOADING);
    await jest.advanceTimersByTimeAsync(20_000);
    await reading;
  }
  answers[0]?.('after a minute');
  await jest.advanceTimersByTimeAsync(0);
  expect(heard).toEqual(['after a minute']);
  const next = read();
  // The reload took the stored answer without a new request, so this load's request has index 3.
  answers[3]?.('at once');
  expect(await next).toBe('at once');
});
