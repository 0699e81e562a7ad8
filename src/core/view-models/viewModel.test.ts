import { fastForward } from '../../../test/fastForward';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { LOADING, type Loaded } from '../actions/loaded';
import { fetchAuthedResource } from '../http/authedCalls';
import { autoLoadField } from './autoLoadField';
import { postOnce } from './postOnce';
import { createViewModel } from './viewModel';

interface TyreState {
  readonly tyres: Loaded<unknown>;
}

beforeEach(() => setBuildConfig({ settings: {} }));
afterEach(() => jest.useRealTimers());

function openViewModel() {
  const line = jest.fn();
  const first: TyreState = { tyres: LOADING };
  const viewModel = createViewModel(first, line);
  autoLoadField(viewModel, 'tyres', {
    dependsOn: ['/tyres'],
    load: () => fetchAuthedResource('/tyres', 'token'),
    failure: 'No tyres.',
  });
  const store = (serial: string) =>
    viewModel.runAction('tyre', async () => `Stored ${await postOnce('token', '/tyres', { serial })}.`, 'Not stored.');
  return { viewModel, line, store, tyres: () => viewModel.store.getState().tyres };
}

it('sends one press at a time, and shows what it has changed', async () => {
  let stored = 0;
  answerRequests(({ method }) => {
    if (method === 'POST') stored += 1;
    return { data: { success: true, data: stored } };
  });
  const { viewModel, line, store, tyres } = openViewModel();
  await viewModel.load();
  expect(tyres().value).toBe(0);
  expect(await Promise.all([store('A'), store('A')])).toEqual([true, false]);
  expect([tyres().value, viewModel.store.getState().busy.size]).toEqual([1, 0]);
  expect(line.mock.calls).toEqual([['Stored 1.', false]]);
});

it('shows what a press has changed before the next one, also when that is read while the press still works', async () => {
  jest.useFakeTimers();
  let stored = 0;
  answerRequests(async ({ method }) => {
    if (method === 'POST') stored += 1;
    const data = stored;
    // The reload after the write takes two seconds.
    if (method === 'GET' && data > 0) await new Promise((resolve) => setTimeout(resolve, 2000));
    return { data: { success: true, data } };
  });
  const { viewModel, tyres } = openViewModel();
  const stop = viewModel.reads.start();
  await fastForward(viewModel.load());
  const work = async () => {
    await postOnce('token', '/tyres', {});
    await new Promise((resolve) => setTimeout(resolve, 1000));
    return 'Stored.';
  };
  await fastForward(viewModel.runAction('tyre', work, 'Not stored.'));
  expect([tyres().value, sentRequests.filter(({ method }) => method === 'GET').length]).toEqual([1, 2]);
  stop();
});

it('keeps what was there when it cannot be read again, and says so beside what was done', async () => {
  answerRequests(() => ({ data: { success: true, data: 3 } }));
  const { viewModel, line, store, tyres } = openViewModel();
  await viewModel.load();
  answerRequests(({ method }) => (method === 'POST' ? { data: { success: true, data: 4 } } : { status: 403 }));
  await store('B');
  expect(tyres()).toMatchObject({ status: 'failed', value: 3 });
  expect(line).toHaveBeenLastCalledWith(expect.stringMatching(/^Stored 4\. ./), true);
  answerRequests(() => ({ data: { success: true, data: 4 } }));
  await viewModel.load();
  expect(line).toHaveBeenLastCalledWith('', false);
});

it('looks what became of a press without an answer, and sends it again as the same one', async () => {
  let isLost = true;
  answerRequests(({ method }) =>
    method === 'POST' && isLost
      ? new TransportFailure('ERR_NETWORK', 'Network Error')
      : { data: { success: true, data: 5 } },
  );
  const { line, store, tyres } = openViewModel();
  expect(await store('C')).toBe(false);
  expect(line).toHaveBeenLastCalledWith(expect.stringMatching('not known whether this was saved'), true);
  expect(tyres().value).toBe(5);
  isLost = false;
  const again = [await store('C'), await store('C')];
  const keys = sentRequests.filter(({ method }) => method === 'POST').map(({ headers }) => headers['Idempotency-Key']);
  // After an answer, the same content counts as a new record and gets a new key.
  expect([again, keys.map((key) => keys.indexOf(key))]).toEqual([
    [true, true],
    [0, 0, 2],
  ]);
});

it('shows the newest answer, whichever comes last', async () => {
  const answers: ((value: number) => void)[] = [];
  const first: { readonly tyres: Loaded<number> } = { tyres: LOADING };
  const viewModel = createViewModel(first);
  const read = autoLoadField(viewModel, 'tyres', {
    dependsOn: ['/tyres'],
    load: () => new Promise((resolve) => answers.push(resolve)),
  });
  const reads = [read(), read()];
  answers[1]?.(2);
  answers[0]?.(1);
  expect((await Promise.all(reads)).map(({ value }) => value)).toEqual([2, 2]);
  expect(viewModel.store.getState().tyres.value).toBe(2);
});
