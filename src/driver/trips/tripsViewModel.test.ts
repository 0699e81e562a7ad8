import { currentDialog } from '@/platform/dialogs';

import { answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { pickAssignedTrip } from './tripRows';
import { areTripsCached, createTripsViewModel } from './tripsViewModel';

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
  const viewModel = createTripsViewModel('token');
  await viewModel.load();
  const trip = pickAssignedTrip(viewModel.store.getState().trips.value ?? []);
  if (!trip) throw new Error('No trip.');
  const t = (_: string, en: string) => en;
  const start = async () => {
    await viewModel.take({ operation: 'trip-start', trip, route: null, isKeyed: false, t });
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
  const first = createTripsViewModel('token');
  await first.load();
  const trip = pickAssignedTrip(first.store.getState().trips.value ?? []);
  if (!trip) throw new Error('No trip.');
  answerRequests(({ method }) => {
    if (method === 'POST') status = 'open';
    return LOST;
  });
  await first.take({ operation: 'trip-start', trip, route: null, isKeyed: false, t: (_, en) => en });
  closeDialog();

  // After a restart of the app, the home screen and the trip page each have their own view model.
  const viewModels = [createTripsViewModel('token'), createTripsViewModel('token')];
  for (const viewModel of viewModels) {
    await viewModel.restore();
    expect(areTripsCached(viewModel.store.getState())).toBe(true);
    expect(viewModel.store.getState()).toMatchObject({
      trips: { value: [{ id: '5' }] },
      lostStep: { end: 'unknown' },
    });
  }
  answerRequests(trips);
  for (const viewModel of viewModels) {
    await viewModel.load();
    // The phone's storage may be slower than the server.
    await viewModel.restore();
    await new Promise((resolve) => setTimeout(resolve));
    expect(areTripsCached(viewModel.store.getState())).toBe(false);
    expect(viewModel.store.getState()).toMatchObject({ lostStep: { operation: 'trip-start', end: 'taken' } });
  }
});
