/*
 * Checks which of three lines tellSaidOnList quotes for a question, going by the invoice numbers
 * after the bullets in its reply.
 */
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { tellSaidOnList } from './saidOnList';

const rows = {
  'HC-0367': 'LUB USD 4200 waiting POD',
  'QT-0355': 'LIL USD 3900 January run',
  'HC-0365': 'dispute, short',
};
const lines = Object.entries(rows).map(([invoiceNumber, words]) => ({ invoiceNumber, words }));
const draft = { customerLabel: 'Jengo', lines } as unknown as CustomerStatementDraft;

test.each([
  ['which ones are waiting for POD?', ['HC-0367']],
  ['ipi ina dispute?', ['HC-0365']],
  ['HC-0367 inasubiri nini?', ['HC-0367']],
  // No line says it, or the books know better.
  ['ipi ina mgogoro?', undefined],
  ['which trucks are waiting at the border?', undefined],
])('"%s" is answered from what their list says beside its invoices: %s', (words, numbers) => {
  // No reply becomes undefined here, just as a reply without bullets would, so the table can't
  // tell these two apart.
  expect(tellSaidOnList(words, draft)?.match(/(?<=• )[A-Z]+-\d+/g) ?? undefined).toEqual(numbers);
});
