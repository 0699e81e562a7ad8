import { setForegroundState } from '../../../test/platform/appState';
import { type Answer, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { areAllChecksClear, buildNeedsActionRows, formatAttentionCount } from './needsAction';
import { createNeedsActionViewModel, type NeedsActionViewModel } from './needsActionViewModel';

const BROKEN = { status: 500, data: { message: 'Out of order.' } };
const UNKNOWN = { status: 404, data: {} };
const INBOX = { data: { data: { counts: { salary_advance: 2, mileage_overstay: 1, diesel_fuel: 3 } } } };
const NONE = { data: { data: [] } };

let answers: Record<string, Answer | Promise<Answer>> = {};
let close = () => {};

beforeAll(() => {
  jest.useFakeTimers();
});
beforeEach(() => {
  answers = { inbox: INBOX, faults: NONE, 'going-return': UNKNOWN, 'without-invoice': { data: { data: [{}, {}] } } };
  answerRequests(({ url }) => Object.entries(answers).find(([part]) => url.includes(part))?.[1] ?? NONE);
});
afterEach(() => close());

async function openViewModel(): Promise<NeedsActionViewModel> {
  const viewModel = createNeedsActionViewModel('token');
  close = viewModel.start();
  await jest.advanceTimersByTimeAsync(900);
  return viewModel;
}

const shown = ({ store }: NeedsActionViewModel) =>
  buildNeedsActionRows(store.getState().checks).map(({ state }) => state);
const asked = (part: string) => sentRequests.filter(({ url }) => url.includes(part)).length;

it('counts the work of each kind, also on a server that names the unbilled routes differently', async () => {
  const viewModel = await openViewModel();
  expect([shown(viewModel), formatAttentionCount(viewModel.store.getState().checks)]).toEqual([
    [6, 3, 0, 'open', 2],
    '3 categories need attention',
  ]);
  expect([
    areAllChecksClear({ breakdowns: 0 }),
    areAllChecksClear({ breakdowns: 'failed' }),
    areAllChecksClear({}),
  ]).toEqual([true, false, false]);
});

it('tries again by itself only when everything has failed, and twice at most', async () => {
  answers = { '': BROKEN };
  const viewModel = await openViewModel();
  expect(viewModel.store.getState().error).toBe('Work list could not load.');
  await jest.advanceTimersByTimeAsync(60_000);
  expect([asked('inbox'), viewModel.store.getState().refreshing]).toEqual([3, false]);

  answers = { inbox: INBOX, '': BROKEN };
  viewModel.refresh();
  await jest.advanceTimersByTimeAsync(60_000);
  expect([asked('inbox'), shown(viewModel), viewModel.store.getState().error]).toEqual([
    4,
    [6, 3, 'failed', 'open', 'failed'],
    'Some checks did not refresh.',
  ]);
});

it('lets only the user interrupt a load, and the next user start one', async () => {
  answers.inbox = new Promise(() => {});
  const viewModel = await openViewModel();
  setForegroundState('active');
  expect(asked('inbox')).toBe(1);
  answers.inbox = INBOX;
  viewModel.refresh();
  await jest.advanceTimersByTimeAsync(900);
  expect([asked('inbox'), shown(viewModel)]).toEqual([2, [6, 3, 0, 'open', 2]]);

  answers.inbox = new Promise(() => {});
  viewModel.refresh();
  close();
  answers.inbox = INBOX;
  expect(shown(await openViewModel())).toEqual([6, 3, 0, 'open', 2]);
});
