import { currentDialog } from '@/platform/dialogs';

import { answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { createAllocationBoardViewModel } from './allocationBoardViewModel';
import { classifyAllocationCard, moveCancelled, readAllocationBoard } from './allocationLanes';

beforeEach(() => jest.useFakeTimers());

it.each([
  [{}, 'waiting_allocation'],
  [{ customerId: 7, onTrip: true }, 'waiting_loading'],
  [{ assignmentStage: 'Loading_Start' }, 'waiting_loading'],
  [{ assignmentStage: 'loaded' }, 'loaded'],
  [{ loadingEnded: true, onTrip: true }, 'in_service'],
  [{ departed: true, customerId: 7 }, 'in_service'],
  [{ onTrip: true }, 'in_service'],
])('a truck with %j is in %s', (row, lane) => {
  expect(classifyAllocationCard(row)).toBe(lane);
});

it('a cancelled hold leaves a trip that was there before, and empties the others', () => {
  const held = { lane: 'waiting_loading', customerId: 'c', customerName: 'Beta', tripId: 't' };
  const cards = readAllocationBoard({
    cards: [{ truckId: 1, ...held }, { truckId: 1 }, { truckId: 2, ...held, existingTripLinked: true }],
  });
  expect(cards.map(({ truckId }) => truckId)).toEqual(['1', '2']);
  expect(moveCancelled(cards, '1')[0]).toMatchObject({ lane: 'waiting_allocation', customerName: '', tripId: '' });
  expect(moveCancelled(cards, '2')[1]).toMatchObject({ lane: 'waiting_loading', tripId: 't' });
});

it('only the same allocation after a lost answer carries the same id', async () => {
  let customerName = '';
  let isLost = true;
  answerRequests(({ method }) => {
    const card = { truckId: 'T1', lane: 'waiting_allocation', allocatable: true, customerName };
    if (method === 'GET') return { data: { data: { cards: [card] } } };
    if (isLost) return new TransportFailure('ERR_NETWORK', 'socket hang up');
    customerName = 'Beta';
    return { data: { data: {} } };
  });
  const viewModel = createAllocationBoardViewModel('token');
  const loading = viewModel.load();
  await jest.advanceTimersByTimeAsync(1000);
  await loading;
  const allocate = async (pickup: string) => {
    const [card] = viewModel.store.getState().cards.value ?? [];
    if (!card) throw new Error('The board is empty.');
    if (!viewModel.store.getState().form) viewModel.openForm(card, 'allocate');
    viewModel.change({ customer: { id: 'c', label: 'Beta' }, pickup, destination: 'Ndola' });
    const saving = viewModel.save();
    void viewModel.closeForm();
    expect(viewModel.store.getState().form?.isHidden).toBe(true);
    await jest.advanceTimersByTimeAsync(100_000);
    const told = currentDialog();
    told?.answer({ label: 'OK', value: true });
    await saving;
    return told?.title;
  };
  expect(await allocate('Dar')).toBe('Not confirmed');
  // The form was closed during the save, and appears again with the error.
  expect(viewModel.store.getState().form).toMatchObject({
    isHidden: false,
    pickup: 'Dar',
    error: expect.stringContaining('not known'),
  });
  isLost = false;
  await allocate('Dar');
  expect(viewModel.store.getState()).toMatchObject({ form: null, cards: { value: [{ customerName: 'Beta' }] } });
  // Allocating the truck to the same customer again is a new write with a new id.
  await allocate('Dar');

  const ids = sentRequests
    .filter(({ method }) => method === 'POST')
    .map(({ body }) => Object(body).client_request_id as string);
  expect(ids).toHaveLength(3);
  expect(ids[1]).toBe(ids[0]);
  expect(ids[2]).not.toBe(ids[0]);
});

it('asks before entered places are lost', async () => {
  const [card] = readAllocationBoard({ cards: [{ truckId: 1 }] });
  if (!card) throw new Error('The board is empty.');
  const viewModel = createAllocationBoardViewModel('token');
  const close = async (answer?: string) => {
    const closing = viewModel.closeForm();
    const choice = currentDialog()?.choices.find(({ label }) => label === answer);
    if (choice) currentDialog()?.answer(choice);
    await closing;
    return viewModel.store.getState().form?.pickup;
  };
  viewModel.openForm(card, 'allocate');
  expect(await close()).toBeUndefined();
  viewModel.openForm(card, 'allocate');
  viewModel.change({ pickup: 'Dar' });
  expect([await close('Keep editing'), await close('Discard')]).toEqual(['Dar', undefined]);
});
