import { shareAsync } from 'expo-sharing';

import { shareSheet } from './shareSheet';

jest.mock('expo-sharing', () => ({ shareAsync: jest.fn(async () => {}) }));

it('opens only one panel after two taps', async () => {
  const share = () => shareSheet.open('file:///cache/slip.pdf', {});
  await Promise.all([share(), share()]);
  expect(shareAsync).toHaveBeenCalledTimes(1);
  await share();
  expect(shareAsync).toHaveBeenCalledTimes(2);
});
