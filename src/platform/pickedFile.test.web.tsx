import { readPickedFileBase64 } from './pickedFile';

afterEach(() => jest.restoreAllMocks());

it('gives a file as base64 text, also where only its address is known', async () => {
  const file = new Blob(['%PDF ÿ']);
  expect(await readPickedFileBase64({ uri: '', file })).toBe('JVBERiDDvw==');
  globalThis.fetch = jest.fn(async () => ({ ok: true, blob: async () => file }) as unknown as Response);
  expect(await readPickedFileBase64({ uri: ' blob:scan ' })).toBe('JVBERiDDvw==');
});

it.each([
  ['', 'Choose a file first.'],
  ['blob:gone', 'The file could not be read.'],
])('says why there is nothing to read at "%s"', async (uri, sentence) => {
  globalThis.fetch = jest.fn(async () => ({ ok: false }) as Response);
  await expect(readPickedFileBase64({ uri })).rejects.toThrow(sentence);
});
