import { currentDialog } from '@/platform/dialogs';

import { answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { pickAssignedTrip } from './tripRows';
import { areTripsCached, createTripsDesk } from './tripsDesk';

const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');

function closeDialog(): string | undefined {
  const dialog = currentDialog();
  const [choice] = dialog?.choices ?? [];
  if (choice) dialog?.answer(choice);
  return dialog?.message;
}

it('tells what became of a start on a line that goes away, and starts when it is back', async () => {
  const trips = { data: { success: true, data: [{ id: 4, status: 'not_started' }] } };
  answerRequests(() => trips);
  const desk = createTripsDesk('token');
  await desk.load();
  const trip = pickAssignedTrip(desk.store.getState().trips.value ?? []);
  if (!trip) throw new Error('No trip.');
  const t = (_: string, en: string) => en;
  const start = async () => {
    await desk.take({ operation: 'trip-start', trip, route: null, isKeyed: false, t });
    return closeDialog();
  };
  answerRequests(() => LOST);
  expect(await start()).toMatch(/^We're not sure/);
  answerRequests(({ method }) => (method === 'GET' ? trips : { data: { success: true, data: null } }));
  expect(await start()).toBe('Trip started.');
  expect(sentRequests.filter(({ method }) => method === 'POST')).toHaveLength(1);
  answerRequests(({ method }) => (method === 'GET' ? trips : LOST));
  expect(await start()).toMatch(/^The connection dropped, and this step wasn't saved/);
});

it('shows the trips that the phone has kept, and later what became of a step whose answer was lost', async () => {
  let status = 'not_started';
  const trips = () => ({ data: { success: true, data: [{ id: 5, status }] } });
  answerRequests(trips);
  const first = createTripsDesk('token');
  await first.load();
  const trip = pickAssignedTrip(first.store.getState().trips.value ?? []);
  if (!trip) throw new Error('No trip.');
  answerRequests(({ method }) => {
    if (method === 'POST') status = 'open';
    return LOST;
  });
  await first.take({ operation: 'trip-start', trip, route: null, isKeyed: false, t: (_, en) => en });
  closeDialog();

  // After a restart of the app, the home screen and the trip page each have their own desk.
  const desks = [createTripsDesk('token'), createTripsDesk('token')];
  for (const desk of desks) {
    await desk.restore();
    expect(areTripsCached(desk.store.getState())).toBe(true);
    expect(desk.store.getState()).toMatchObject({
      trips: { value: [{ id: '5' }] },
      lostStep: { end: 'unknown' },
    });
  }
  answerRequests(trips);
  for (const desk of desks) {
    await desk.load();
    await new Promise((resolve) => setTimeout(resolve));
    expect(areTripsCached(desk.store.getState())).toBe(false);
    expect(desk.store.getState()).toMatchObject({ lostStep: { operation: 'trip-start', end: 'taken' } });
  }
});
