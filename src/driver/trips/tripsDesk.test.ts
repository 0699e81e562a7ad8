import { currentDialog } from '@/platform/dialogs';

import { answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { pickAssignedTrip } from './tripRows';
import { localStepWords } from './tripStep';
import { createTripsDesk } from './tripsDesk';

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
  const words = localStepWords((_, en) => en);
  const start = async () => {
    await desk.take({ operation: 'trip-start', trip, route: null, isKeyed: false, words });
    return closeDialog();
  };
  answerRequests(() => LOST);
  expect(await start()).toMatch(/^It is not known whether/);
  answerRequests(({ method }) => (method === 'GET' ? trips : { data: { success: true, data: null } }));
  expect(await start()).toBe('Trip started.');
  expect(sentRequests.filter(({ method }) => method === 'POST')).toHaveLength(1);
  answerRequests(({ method }) => (method === 'GET' ? trips : LOST));
  expect(await start()).toMatch(/^The line was lost and the step was not saved/);
});
