import { keyValueStore, storedTexts } from '../../../test/platform/keyValueStore';
import { createStoredEntries } from './storedEntries';

const open = () => createStoredEntries('notes', (stored) => (typeof stored === 'string' ? stored : null));

beforeEach(() => storedTexts.clear());
afterEach(() => jest.restoreAllMocks());

it('keeps an entry for the next run, beside what another tab has written since', async () => {
  const [mine, other] = [open(), open()];
  await mine.change('a', () => 'A');
  await other.change('b', () => 'B');
  await mine.change('c', () => 'C');
  await other.change('a', () => null);
  const next = open();
  expect([await next.get('a'), await next.get('b'), await next.get('c')]).toEqual([null, 'B', 'C']);
});

it('writes nothing over entries that could not be read, and makes up for it', async () => {
  storedTexts.set('notes', '{"old":"kept"}');
  jest.spyOn(keyValueStore, 'update').mockRejectedValueOnce(new Error('Locked'));
  const entries = open();
  await entries.change('new', () => 'waits');
  expect(storedTexts.get('notes')).toBe('{"old":"kept"}');
  expect(await entries.get('new')).toBe('waits');
  await entries.change('later', () => 'too');
  expect(JSON.parse(storedTexts.get('notes') ?? '')).toEqual({ old: 'kept', new: 'waits', later: 'too' });
});

it('replaces a text that is no record', async () => {
  storedTexts.set('notes', '[oops');
  await open().change('a', () => 'A');
  expect(storedTexts.get('notes')).toBe('{"a":"A"}');
});
