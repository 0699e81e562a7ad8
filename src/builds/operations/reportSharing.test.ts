import { storedFiles } from '../../../test/platform/fileStore';
import { setShareSheet, sharedFiles } from '../../../test/platform/shareSheet';
import { handleOperationsPageMessage } from './reportSharing';

const PAGE = 'https://operations.harbo.example/owners/7';
/**
 * These 17 bytes leave a last group of two, so the base64 ends with one `=` and proper padding is
 * covered as well.
 */
const PDF = btoa('%PDF-1.7 report..');
/**
 * The base64 length of exactly 12 MB: 12,582,912 / 3 * 4.
 */
const LARGEST = 16_777_216;

const report = { type: 'qim-operations-pdf', id: 'mb1x-1', mimeType: 'application/pdf', name: 'June.pdf', base64: PDF };
const send = (change: object = {}, page = PAGE) =>
  handleOperationsPageMessage(page, JSON.stringify({ ...report, ...change }));
const reply = (result: string) =>
  `window.__qimOperationsPdfResult && window.__qimOperationsPdfResult(${result}); true;`;

beforeEach(() => {
  setShareSheet();
  storedFiles.clear();
});

it('shares a report of the site, and tells the page', async () => {
  expect(await send()).toBe(reply('"mb1x-1", null'));
  const location = 'file:///cache/operations-mb1x-1-June.pdf';
  expect(storedFiles.get(location)).toBe('%PDF-1.7 report..');
  expect(sharedFiles).toEqual([
    { location, mimeType: 'application/pdf', typeIdentifier: 'com.adobe.pdf', dialogTitle: 'Share report' },
  ]);
});

// Rows without a third entry use `PAGE`. The sizes sit just past the limits: 81 characters for an
// id, one more group of four for the base64, and a note that fills the whole message limit before
// the other fields are added.
it.each([
  ['a page of another host of the company', {}, 'https://www.harbo.example/'],
  ['a foreign page', {}, 'https://operations.harbo.example.evil.example/'],
  ['a page without an address', {}, 'about:blank'],
  ['another kind', { type: 'hello' }],
  ['an id with a path', { id: '../../x' }],
  ['an endless id', { id: 'a'.repeat(81) }],
  ['another type of file', { mimeType: 'text/html' }],
  ['content that is no PDF', { base64: btoa('<html></html>') }],
  ['content that is no base64', { base64: 'JVBERi0*' }],
  ['broken padding', { base64: 'JVBERi0=JVBERi0=' }],
  ['no content', { base64: undefined }],
  ['a report that is too large', { base64: 'JVBERi0x'.padEnd(LARGEST + 4, 'A') }],
  ['a message that is too long', { note: 'x'.repeat(LARGEST + 2048) }],
])('ignores %s', async (_case, change, page = PAGE) => {
  expect(await send(change, page)).toBeNull();
  expect(sharedFiles).toHaveLength(0);
});

// Broken JSON and JSON that is no record both have to give null, not a rejected promise.
it('ignores what is no record at all', async () => {
  const answers = ['', 'hello', 'null', '[]', '{'].map((text) => handleOperationsPageMessage(PAGE, text));
  expect(await Promise.all(answers)).toEqual([null, null, null, null, null]);
});

it('takes a report of exactly 12 MB', async () => {
  expect(await send({ base64: 'JVBERi0x'.padEnd(LARGEST, 'A') })).toBe(reply('"mb1x-1", null'));
});

// The long name has 120 characters. The cut to 100 removes its ending, which is then added again.
// The last two rows carry no usable text, so they get the default name.
it.each([
  ['../../Gari (Juni).PDF', '.._.._Gari _Juni_.PDF'],
  ['Août', 'Ao_t.pdf'],
  [`${'r'.repeat(116)}.pdf`, `${'r'.repeat(100)}.pdf`],
  [undefined, 'Truck-owner-report.pdf'],
  [{ toString: 'June' }, 'Truck-owner-report.pdf'],
])('makes the name %s safe', async (name, safe) => {
  await send({ name });
  expect(sharedFiles[0]?.location).toBe(`file:///cache/operations-mb1x-1-${safe}`);
});

it('shares one report at a time, and the next one after a failure', async () => {
  // Both calls start before either is awaited. The first takes the guard at once, so the second is
  // turned away, yet its page still gets an answer.
  const [first, second] = await Promise.all([send(), send({ id: 'mb1x-2' })]);
  expect([first, second]).toEqual([
    reply('"mb1x-1", null'),
    reply('"mb1x-2", "Another report is being shared. Please close it first."'),
  ]);
  setShareSheet({ failure: new Error('No space left') });
  // The error comes back as text for the page, and the guard is free again for the next call.
  expect(await send()).toBe(reply('"mb1x-1", "No space left"'));
  setShareSheet({ available: false });
  expect(await send()).toBe(reply('"mb1x-1", "Sharing is unavailable on this device."'));
});
