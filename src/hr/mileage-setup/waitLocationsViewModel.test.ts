/*
 * Checks that saving a rate such as '?30k' sends no request, tells the user how to type it and
 * leaves the text in the draft to be corrected.
 */
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { sentRequests } from '../../../test/platform/httpTransport';

import { createWaitLocationsViewModel } from './waitLocationsViewModel';

it('sends no rate that cannot be read', async () => {
  setBuildConfig({ settings: {} });
  const said: string[] = [];
  const viewModel = createWaitLocationsViewModel('token', (text) => said.push(text));
  viewModel.change({ name: 'Tunduma', rate: '?30k' });
  await viewModel.save();
  expect([sentRequests, said, viewModel.store.getState().draft.rate]).toEqual([
    [],
    ['Enter the amount in digits, such as 50,000.'],
    '?30k',
  ]);
});
