/*
 * Answers two kinds of message about an open customer statement: what is still left to book, and a
 * wish to leave some amount alone. Each reader first tests the words and returns null when they
 * aren't meant for it, as tellOf relies on to try the next one. The second falls back on the list
 * of the first once the statement is settled.
 */
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { isCancelText } from '@/assistant/reading/yes-no/replyWords';
import { tellsOwnPayment } from '@/assistant/statements/meantForOthers';
import {
  claimedPayments,
  isOnlyClaimed,
  isPlanned,
  type MissingPayment,
  missingPayments,
  paymentsLacking,
} from '@/assistant/statements/payments/paidByCustomer';
import { type CustomerStatementDraft, isSettled, numbersThatAre } from '@/assistant/statements/statementDraft';
import { asksWhatIsLeft } from '@/assistant/uploads/questions/whatIsLeft';
import { LEAVES } from '@/assistant/uploads/told/putOff';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { differencesOf } from './heldAgainstBooks';

/** What of the list can still be booked, and what its customer will only pay later. */
export const tellLeftToBook = (words: string, draft: CustomerStatementDraft): string | null =>
  asksWhatIsLeft(words) ? leftToBook(draft) : null;

export function leftToBook(draft: CustomerStatementDraft): string {
  const { lines, customerLabel } = draft;
  const invoices = numbersThatAre(draft, 'not_posted', 'not_checked').map((number) => `• ${number} · haina invoice`);
  const missing = missingPayments(draft);
  const named = (each: MissingPayment, what: string) =>
    `• ${each.number} · ${formatMoneyWithCents(each.amount, each.currency)} · ${what}`;
  // Missing payments are split by isOnlyClaimed here and below, so each of them shows once: as one
  // to book, or as one to look up at the bank first.
  const payments = missing.flatMap((each) => (isOnlyClaimed(each) ? [] : named(each, 'malipo')));
  const claimed = [...claimedPayments(draft), ...missing.filter(isOnlyClaimed)].map((each) =>
    named(each, 'wanasema wamelipa, vitabu havina: angalia benki kwanza'),
  );
  // A line without a paid amount counts as 0 and drops out.
  const planned = lines.flatMap(({ invoiceNumber, paid = 0, paidOn, amountUsd }) => {
    const amount = formatMoneyWithCents(paid, amountUsd === undefined ? 'TZS' : 'USD');
    return paid > 0 && isPlanned(paidOn) ? `• ${invoiceNumber} · ${amount} · watalipa ${paidOn}` : [];
  });
  // Claimed and planned payments stay out of this list: a statement with only those gets the head
  // that nothing can be booked now, with them below it.
  const open = [...invoices, ...payments];
  const head =
    open.length > 0
      ? `Kwenye statement ya ${customerLabel} bado:`
      : `Hakuna cha kuweka kwa sasa kwenye statement ya ${customerLabel}.`;
  return [head, ...open, ...claimed, ...planned].join('\n');
}

/**
 * "Hiyo 200,000 usiiguse", of what the customer has kept back, and "ile ya tar 30 usiiweke", where nothing of the list waits any
 * more. "Toa 150,000 petty cash" is an order about other money.
 */
export function tellLeftAsItIs(words: string, draft: CustomerStatementDraft): string | null {
  if (!LEAVES.test(words) || isCancelText(words) || invoiceNumbersIn(words).length > 0 || tellsOwnPayment(words))
    return null;
  const amounts = readNamedAmounts(words).map(({ value }) => value);
  // With 1,200,000 open in the books and 1,000,000 on their list, "200,000" names the gap.
  // Math.abs lets either side be the higher one.
  const kept = differencesOf(draft).filter(
    ({ is, theirs, ours }) => is === 'another amount' && amounts.includes(Math.abs(ours - theirs)),
  );
  const [only, another] = kept;
  // Two invoices with the same gap, or a second amount in the message, leave it unclear which is
  // meant, so neither is confirmed.
  if (only && !another && amounts.length === 1) {
    return `Sawa, ${only.number} inabaki ilivyo kwenye vitabu: ${formatMoneyWithCents(only.ours, only.currency)} bado ni deni.`;
  }
  // "Iache 130 ibaki", of what a payment leaves open
  const rests = paymentsLacking(draft).flatMap(({ number, amount, currency, invoice }) => {
    // USD 1,130 open less a payment of 1,000 leaves 130. A rest below 1 counts as nothing.
    const rest = (currency === 'USD' ? invoice.unpaidUsd : invoice.unpaidTzs) - amount;
    return rest >= 1 && amounts.includes(rest) ? `${formatMoneyWithCents(rest, currency)} ya ${number}` : [];
  });
  if (rests.length === 1 && amounts.length === 1) return `Sawa, ${rests[0]} itabaki deni baada ya malipo.`;
  const known = draft.lines.flatMap(({ amount, amountUsd, paid, paidInBooks }) => [
    amount,
    amountUsd,
    paid,
    paidInBooks,
  ]);
  // A message without any amount passes this, too, since every is true of an empty list.
  const areOfList = amounts.every((amount) => amount !== null && known.includes(amount));
  return isSettled(draft) && areOfList ? leftToBook(draft) : null;
}
