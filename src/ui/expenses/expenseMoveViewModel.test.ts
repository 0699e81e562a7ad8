import { isJsonRecord } from '@/core/json/jsonRecord';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';

import { canReviewExpenseMove, createExpenseMoveViewModel, type ExpenseMoveViewModel } from './expenseMoveViewModel';

const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));

/** `books.route` is the route that the expense is on. */
function answerMoves(books: { route: string; answer: Answer }) {
  answerRequests(({ method, url }) => {
    const of = (name: string) => new URL(url, 'http://api.test').searchParams.get(name);
    if (method === 'POST') return books.answer;
    if (url.endsWith('/transfers')) {
      return { data: { data: { expense: { id: 'e1' }, current_route: { route_id: books.route }, transfers: [] } } };
    }
    if (of('trip_id')) return { data: { data: { routes: [{ id: 'r1' }, { id: 'r2' }] } } };
    if (of('truck_id')) return { data: { data: { trips: [{ id: `trip of ${of('truck_id')}` }] } } };
    return { data: { data: { trucks: [{ id: of('q') ?? 'first', registration_number: 'T 1' }] } } };
  });
}

async function chooseRoute(viewModel: ExpenseMoveViewModel): Promise<void> {
  await viewModel.open();
  await viewModel.choose('truck', { id: 't2', label: 'T 2' });
  await viewModel.choose('trip', { id: 'p2', label: 'Trip 2' });
  await viewModel.choose('route', { id: 'r2', label: 'Route 2' });
  viewModel.giveReason('Breakdown');
  viewModel.review();
}

it('lists only what the latest choice has', async () => {
  answerMoves({ route: 'r1', answer: {} });
  const viewModel = createExpenseMoveViewModel('t', 'e1');
  await chooseRoute(viewModel);
  const late = viewModel.choose('truck', { id: 't3', label: 'T 3' });
  await Promise.all([late, viewModel.choose('truck', { id: 't4', label: 'T 4' })]);
  const { options, chosen } = viewModel.store.getState();
  expect(options.trip.map(({ id }) => id)).toEqual(['trip of t4']);
  expect([chosen.trip.id, chosen.route.id, options.route]).toEqual(['', '', []]);
  expect(canReviewExpenseMove(viewModel.store.getState())).toBe(false);

  const typed = ['T', 'T 5'].map((label) => viewModel.choose('truck', { id: '', label }));
  await jest.advanceTimersByTimeAsync(300);
  await Promise.all(typed);
  expect(viewModel.store.getState().options.truck.map(({ id }) => id)).toEqual(['T 5']);
});

it('sends a move whose answer was lost again as the same one, and a changed one as another', async () => {
  const books = { route: 'r1', answer: LOST as Answer };
  answerMoves(books);
  const viewModel = createExpenseMoveViewModel('t', 'e1');
  await chooseRoute(viewModel);
  const press = async () => {
    const move = viewModel.move();
    await jest.advanceTimersByTimeAsync(120_000);
    return move;
  };
  expect([await press(), await press()]).toEqual([false, false]);
  expect(viewModel.store.getState().error).toMatch(/still on its old route/);
  viewModel.back();
  viewModel.giveReason('Breakdown help');
  viewModel.review();
  books.route = 'r2';
  expect(await press()).toBe(true);

  const moves = sentRequests
    .filter(({ method }) => method === 'POST')
    .map(({ body }) => (isJsonRecord(body) ? body : {}));
  const [first, again, changed] = moves;
  expect(moves).toHaveLength(3);
  expect(first).toMatchObject({ source_route_id: 'r1', target_route_id: 'r2', reason: 'Breakdown' });
  expect(again).toEqual(first);
  expect(changed?.request_id).not.toBe(first?.request_id);
});
