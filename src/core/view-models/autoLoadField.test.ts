import { fastForward } from '../../../test/fastForward';
import { answerRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { LOADING, type Loaded } from '../actions/loaded';
import { fetchAuthedResource } from '../http/authedCalls';
import { autoLoadField } from './autoLoadField';
import { createViewModel } from './viewModel';

beforeAll(() => jest.useFakeTimers());

it('repeats after a minute what got no answer, but nothing that was refused', async () => {
  const first: Readonly<Record<'tyres' | 'parts', Loaded<unknown>>> = { tyres: LOADING, parts: LOADING };
  const viewModel = createViewModel(first);
  for (const field of ['tyres', 'parts'] as const) {
    autoLoadField(viewModel, field, {
      dependsOn: [`/${field}`],
      withoutBlocking: true,
      load: (options) => fetchAuthedResource(`/${field}`, 'token', options),
    });
  }
  const stop = viewModel.reads.start();
  answerRequests(({ url }) =>
    url.endsWith('/parts')
      ? { status: 422, data: { message: 'Closed.' } }
      : new TransportFailure('ERR_NETWORK', 'Network Error'),
  );
  await fastForward(viewModel.load());
  answerRequests(() => ({ data: { data: 3 } }));
  await jest.advanceTimersByTimeAsync(70_000);
  expect(viewModel.store.getState()).toMatchObject({ tyres: { value: 3 }, parts: { message: 'Closed.' } });
  stop();
});
