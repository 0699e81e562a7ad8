import { fastForward } from '../../../test/fastForward';
import { answerRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { LOADING, type Loaded } from '../actions/loaded';
import { fetchAuthedResource } from '../http/authedCalls';
import { autoLoadField } from './autoLoadField';
import { createViewModel } from './viewModel';

beforeAll(() => jest.useFakeTimers());

function openViewModel(path: string) {
  const first: { readonly rows: Loaded<unknown> } = { rows: LOADING };
  const viewModel = createViewModel(first);
  autoLoadField(viewModel, 'rows', {
    dependsOn: [path],
    withoutBlocking: true,
    load: (options) => fetchAuthedResource(path, 'token', options),
  });
  return viewModel;
}

it('repeats after a minute what got no answer, but nothing that was refused', async () => {
  const viewModels = ['/tyres', '/parts'].map(openViewModel);
  const stops = viewModels.map(({ reads }) => reads.start());
  answerRequests(({ url }) =>
    url.endsWith('/parts')
      ? { status: 422, data: { message: 'Closed.' } }
      : new TransportFailure('ERR_NETWORK', 'Network Error'),
  );
  await fastForward(Promise.all(viewModels.map(({ load }) => load())));
  answerRequests(() => ({ data: { data: 3 } }));
  await jest.advanceTimersByTimeAsync(70_000);
  expect(viewModels.map(({ store }) => store.getState().rows)).toMatchObject([{ value: 3 }, { message: 'Closed.' }]);
  for (const stop of stops) stop();
});
