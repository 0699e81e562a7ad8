/*
 * Checks when outdated data is reloaded, using fake timers and simulated answers, tabs, connection
 * and foreground state. Writes go through the real mutateAuthedResource, so their end reaches the
 * reload logic as in the app, and a mock counts the reloads. Each test must call stop, because the
 * listeners are shared by the whole module and a forgotten one would still answer
 * reloadVisibleScreens.
 */
import { mutateAuthedResource } from '@/core/http/authedCalls';

import { setForegroundState } from '../../../test/platform/appState';
import { connect } from '../../../test/platform/connection';
import { answerRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { hearFromTab } from '../../../test/platform/otherTabs';
import { createAutoReload, reloadVisibleScreens } from './autoReload';

const WRITE_MS = 1000;

beforeAll(() => jest.useFakeTimers());

/**
 * Two write times cover one write of 1000 ms and the 400 ms of quiet that must follow it.
 */
const settle = (ms = 2 * WRITE_MS) => jest.advanceTimersByTimeAsync(ms);

function pay(answer: object = { data: {} }): Promise<unknown> {
  answerRequests(() => new Promise((resolve) => setTimeout(() => resolve(answer), WRITE_MS)));
  return mutateAuthedResource('POST', '/expense-payments/1', 'token', {}).catch(() => {});
}

function follow() {
  const reload = jest.fn();
  const followed = createAutoReload(() => ['/suppliers'], reload);
  const stop = followed.start();
  return { ...followed, stop, reads: () => reload.mock.calls.length };
}

it('reloads once after the last of many payments, and after a refusal that shows an old record', async () => {
  const { reads, stop } = follow();
  const payments = (async () => {
    for (let payment = 0; payment < 50; payment += 1) await pay();
  })();
  // After 49.5 seconds the last payment is still running, so the waiting timer keeps restarting.
  // It ends at 50 seconds, and the single reload follows at 50.4.
  await settle(49.5 * WRITE_MS);
  expect(reads()).toBe(0);
  await settle();
  await payments;
  expect(reads()).toBe(1);
  void pay({ status: 422, data: { message: 'There is nothing to settle.' } });
  await settle();
  expect(reads()).toBe(2);
  // A reload would close the form of a deleted record, and a busy server needs no more requests.
  for (const status of [404, 429]) {
    void pay({ status, data: { message: 'No.' } });
    await settle(30 * WRITE_MS);
  }
  expect(reads()).toBe(2);
  void pay(new TransportFailure('ERR_NETWORK', 'Network Error'));
  await settle(30 * WRITE_MS);
  expect(reads()).toBe(3);
  stop();
});

it('takes an answer for old that was asked for before the write was over', async () => {
  const { reads, markLoadStarted, stop } = follow();
  void pay();
  await settle(WRITE_MS / 2);
  markLoadStarted();
  await settle();
  expect(reads()).toBe(1);
  void pay();
  // The write has just ended, but the quiet time hasn't. A load that starts now already contains
  // the write and clears the mark, so no reload follows.
  await settle(WRITE_MS);
  markLoadStarted();
  await settle();
  expect(reads()).toBe(1);
  stop();
});

it('leaves what nobody sees until it comes back, and hears of other tabs and of a new connection', async () => {
  const { reads, setVisible, stop } = follow();
  setVisible(false);
  hearFromTab('written /expense-payments/1');
  await settle();
  expect(reads()).toBe(0);
  setVisible(true);
  expect(reads()).toBe(1);

  // The app isn't told what colleagues write, so it reloads after more than ten seconds in the background.
  setForegroundState('background');
  await settle(5000);
  setForegroundState('active');
  expect(reads()).toBe(1);
  setForegroundState('background');
  // Age counts from the last read, not from leaving the foreground: 5 and 10 seconds make 15,
  // which is over the limit of 10.
  await settle(10_000);
  setForegroundState('active');
  expect(reads()).toBe(2);

  expect([reloadVisibleScreens(), reads()]).toEqual([true, 3]);
  connect();
  expect(reads()).toBe(4);
  setVisible(false);
  // Out of view, the new connection only marks the data as old, which is why showing it reloads at
  // once.
  connect();
  expect([reloadVisibleScreens(), reads()]).toEqual([false, 4]);
  setVisible(true);
  expect(reads()).toBe(5);
  stop();
});
