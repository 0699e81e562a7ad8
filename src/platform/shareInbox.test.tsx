import { File, Paths } from 'expo-file-system';
import { clearSharedPayloads, getResolvedSharedPayloadsAsync } from 'expo-sharing';

import { shareInbox } from './shareInbox';

jest.mock('./keyValueStore', () => jest.requireActual('../../test/platform/keyValueStore'));
jest.mock('expo-sharing', () => ({ clearSharedPayloads: jest.fn(), getResolvedSharedPayloadsAsync: jest.fn() }));

it.each([
  ['POD 12 [signed].pdf', 'POD 12 [signed].pdf'],
  ['Invoice 3.12.2026', 'Invoice 3.12.2026.pdf'],
])('keeps the shared file %s as %s until the user has dealt with it', async (originalName, name) => {
  const source = new File(Paths.cache, '1000000033');
  source.create({ overwrite: true });
  const shared = { value: source.uri, shareType: 'file', mimeType: 'application/pdf', originalName };
  const payloads = jest.mocked(getResolvedSharedPayloadsAsync).mockResolvedValue([shared] as never);
  jest.mocked(clearSharedPayloads).mockImplementation(() => payloads.mockResolvedValue([]));
  for (const _time of ['first', 'second'])
    expect(await shareInbox.peek()).toEqual({ name, mime: 'application/pdf', uri: expect.stringMatching(/\d\.pdf$/) });
  await shareInbox.clear();
  expect(await shareInbox.peek()).toBeNull();
});
