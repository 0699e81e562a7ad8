import { sessionChangeListeners } from '@/core/http/sessionEpoch';
import { writeEndListeners } from '@/core/http/trackWrite';

import { createCachedLoader } from './createCachedLoader';

beforeEach(() => {
  jest.useFakeTimers();
});

test('those who ask together share an answer, until it is old, written over, failed or of another session', async () => {
  let asked = 0;
  let fails = false;
  const read = createCachedLoader(['/trucks/documents'], 60_000, async () => {
    asked += 1;
    if (fails) throw new Error('Down.');
    return asked;
  });
  expect(await Promise.all([read('a'), read('a'), read('b')])).toEqual([1, 1, 2]);
  jest.advanceTimersByTime(60_000);
  expect(await read('a')).toBe(3);
  writeEndListeners.tell('/customers');
  expect(await read('a')).toBe(3);
  writeEndListeners.tell('/trucks/documents/17');
  expect(await read('a')).toBe(4);
  sessionChangeListeners.tell();
  fails = true;
  await expect(read('a')).rejects.toThrow('Down.');
  fails = false;
  expect(await read('a')).toBe(6);
});
