import { postingKeyForInvoice, releaseInvoicePostingKey, stablePostingKey } from './postingKeys';

it.each([
  [' known.key:1 ', 'i', /^known\.key:1$/],
  ['has a blank', '0a-1b', /^pay\.0a1b\.[a-z0-9]{9,}$/],
  ['x'.repeat(81), '-/-', /^pay\.invoice\./],
])('makes of %j for %j a key like %s', (candidate, invoiceId, key) => {
  expect(stablePostingKey(candidate, invoiceId)).toMatch(key);
});

it('gives an invoice one key until its payment is booked', async () => {
  const [first, again] = await Promise.all([postingKeyForInvoice('i'), postingKeyForInvoice(' i ')]);
  expect(again).toBe(first);
  await releaseInvoicePostingKey('i');
  expect(await postingKeyForInvoice('i')).not.toBe(first);
});
