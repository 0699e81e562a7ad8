/*
 * Checks that a message counts as naming a paper only when a two-word title remains beside the
 * customer's name.
 */
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { namesPaper } from './claimedPayments';

test.each([
  ['payment voucher ya Umoja Relief', true],
  ['Umoja remittance advice', true],
  ['payment voucher ya Umoja usiweke', false],
  ['umoja relief wamelipa', false],
])('"%s", below their list, only names the paper: %s', (words, isPaper) => {
  // The cast suffices because `namesPaper` reads only `customerLabel`.
  expect(namesPaper(words, { customerLabel: 'Umoja Relief Logistics' } as CustomerStatementDraft)).toBe(isPaper);
});
