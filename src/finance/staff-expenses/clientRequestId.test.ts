import { nextClientRequestId, saveConfirmedRequestId, staffClientRequestId } from './clientRequestId';

it.each([
  ['trims its parts', ['a', ' b ', undefined], 'a:b:'],
  ['keeps 80 characters', ['x'.repeat(78), 1], `${'x'.repeat(78)}:1`],
  ['ends a longer one with its hash', ['x'.repeat(80), 1], `${'x'.repeat(71)}-`],
])('%s', (_case, parts, start) => {
  const key = staffClientRequestId(parts);
  expect([key.slice(0, start.length), key.length <= 80]).toEqual([start, true]);
});

it('ends with the same hash on every device', () => {
  // The FNV-1a hash of 81 times "a", calculated with another program.
  expect(staffClientRequestId(['a'.repeat(81)])).toBe(`${'a'.repeat(71)}-a1e42d5c`);
});

it('numbers the next one by what was confirmed here, or is listed', async () => {
  const parts = ['supplier', '50,000'];
  const keys = [await nextClientRequestId(parts, 0)];
  await saveConfirmedRequestId(parts);
  keys.push(await nextClientRequestId(parts, 0), await nextClientRequestId(parts, 2));
  expect(keys).toEqual(['supplier:50,000', 'supplier:50,000:2', 'supplier:50,000:3']);
});
