import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { cameToUs, isOurs, ownSides } from '@/records/documents/ownSides';
import type { SlipHints } from '@/records/documents/slipHints';
import { invoiceNumbersIn } from '@/records/invoices/invoiceReferences';

/** Whoever fills up a till or a float is one of the company's own people. */
const OWN_USE = /\b(?:cash|float|till|salary|mishahara)\b/i;

/**
 * What a paper tells of the company's own accounts, by the reader that the chat asks, too: money `came in` from somebody else,
 * or was `moved` from one to the other. Nothing where it went out, or names none of them.
 */
export function ownMoneyOn(hints: SlipHints, accounts: readonly JsonRecord[]): 'came in' | 'moved' | undefined {
  const { rawText = '', payer = '', transactionKind } = hints;
  const isOwnPayer = isOurs(payer, accounts);
  const hasCome = cameToUs(hints, accounts);
  const isIncome =
    hasCome ||
    (!isOwnPayer && (transactionKind === 'deposit' || hints.isReceived === true)) ||
    (payer !== '' && !isOwnPayer && invoiceNumbersIn(rawText).length > 0);
  const { from, into } = ownSides(hints, accounts, isIncome);
  if (from && into) return 'moved';
  // Cash that lies in a till now
  if (from && transactionKind === 'withdraw' && /\bpetty cash\b/i.test(hints.narration ?? '')) return 'moved';
  const isOfOthers = into ? !OWN_USE.test(fieldText(into.account_name)) : hasCome;
  return isIncome && isOfOthers ? 'came in' : undefined;
}
