import { formatMoneyWithCents } from '@/core/money/moneyText';

import { asksWhatIsLeft } from '../uploads/whatIsLeft';
import { isPlanned, missingPayments } from './paidByCustomer';
import { type CustomerStatementDraft, numbersThatAre } from './statementDraft';

/** What of the list can still be booked, and what its customer will only pay later. */
export const tellLeftToBook = (words: string, draft: CustomerStatementDraft): string | null =>
  asksWhatIsLeft(words) ? leftToBook(draft) : null;

export function leftToBook(draft: CustomerStatementDraft): string {
  const { lines, customerLabel } = draft;
  const invoices = numbersThatAre(draft, 'not_posted', 'not_checked').map((number) => `• ${number} · haina invoice`);
  const payments = missingPayments(draft).map(({ number, amount, currency }) =>
    [`• ${number}`, formatMoneyWithCents(amount, currency), 'malipo'].join(' · '),
  );
  const planned = lines.flatMap(({ invoiceNumber, paid = 0, paidOn, amountUsd }) => {
    const amount = formatMoneyWithCents(paid, amountUsd === undefined ? 'TZS' : 'USD');
    return paid > 0 && isPlanned(paidOn) ? `• ${invoiceNumber} · ${amount} · watalipa ${paidOn}` : [];
  });
  const open = [...invoices, ...payments];
  const head =
    open.length > 0
      ? `Kwenye statement ya ${customerLabel} bado:`
      : `Hakuna cha kuweka kwa sasa kwenye statement ya ${customerLabel}.`;
  return [head, ...open, ...planned].join('\n');
}
