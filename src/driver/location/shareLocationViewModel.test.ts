import { setDeviceLocation } from '../../../test/platform/deviceLocation';
import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { createShareLocationViewModel } from './shareLocationViewModel';

it.each([
  ['closes the map when the position is found', 'before', true, false],
  ['keeps the map if the position is not found', 'before', false, true],
  ['keeps a map that was opened meanwhile', 'during', true, true],
])('%s', async (_case, opened, isFound, isPicking) => {
  answerRequests(() => ({ data: {} }));
  setDeviceLocation({ isOn: async () => isFound });
  const viewModel = createShareLocationViewModel({ token: 't', truckId: 'k1', tripId: '' });
  const openMap = () => viewModel.store.setState({ isPicking: true });
  if (opened === 'before') openMap();
  const capturing = viewModel.capture((swahili) => swahili);
  if (opened === 'during') openMap();
  await capturing;
  expect(viewModel.store.getState().isPicking).toBe(isPicking);
});

it('sends a typed place instead of the measured one', async () => {
  const t = (_: string, english: string) => english;
  answerRequests(() => ({ data: {} }));
  setDeviceLocation({ isOn: async () => true });
  const viewModel = createShareLocationViewModel({ token: 't', truckId: 'k1', tripId: '' });
  await viewModel.capture(t);
  viewModel.store.setState({ latitude: '-8,9', longitude: '33.45' });
  const posted = () => sentRequests.filter(({ method }) => method === 'POST').map(({ body }) => body);
  await viewModel.send(t);
  expect(posted()).toEqual([]);
  viewModel.takeTyped(t);
  await viewModel.send(t);
  expect(posted()).toEqual([expect.objectContaining({ latitude: -8.9, longitude: 33.45 })]);
});
