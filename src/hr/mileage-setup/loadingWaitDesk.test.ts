/*
 * Checks that saving a rate that cannot be parsed sends no request, tells the user how to type an
 * amount, and leaves the typed text in the draft.
 */
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { sentRequests } from '../../../test/platform/httpTransport';

import { createLoadingWaitDesk } from './loadingWaitDesk';

it('sends no rate that cannot be read', async () => {
  setBuildConfig({ settings: {} });
  const said: string[] = [];
  const desk = createLoadingWaitDesk('token', (text) => said.push(text));
  desk.change({ name: 'Tunduma', rate: '?30k' });
  await desk.save();
  expect([sentRequests, said, desk.store.getState().draft.rate]).toEqual([
    [],
    ['Enter the amount in digits, such as 50,000.'],
    '?30k',
  ]);
});
