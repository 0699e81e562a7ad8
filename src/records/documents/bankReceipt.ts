import { joinFilled } from '@/core/json/recordFields';

import { type DocumentIntake, formatPlainAmount } from './documentIntake';
import { createWholeWordRegex } from './documentWords';
import type { SlipHints } from './slipHints';

const TITLE = createWholeWordRegex('transaction receipt, wakala');
const TRANSACTION = /\btxn\s*(?:id|status)\b|\btransaction\s+id\b/i;
const BANK = createWholeWordRegex('CRDB, NMB, NBC, STANBIC, EQUITY, DTB, EXIM');

/** The value after a label and its colon. It may be on the next line. */
function labelled(text: string, label: string): string | undefined {
  const value = new RegExp(`(?:${label})\\s*:\\s*([^\\n]*)`, 'i').exec(text)?.[1];
  return value?.replace(/\s+/g, ' ').trim() || undefined;
}

/** Reads a bank's transaction receipt. Undefined for any other text, and if the amount is uncertain. */
export function parseTextBankReceipt(text: string, hints: SlipHints): DocumentIntake | undefined {
  const bankLabel = BANK.exec(text)?.[0].toUpperCase();
  const isTransaction = TRANSACTION.test(text);
  if (!(isTransaction || (TITLE.test(text) && bankLabel)) || !hints.amount) return undefined;

  const { amount, currency, date, reference, beneficiary: toLabel, payer: fromLabel } = hints;
  const transactionId = labelled(text, 'txn\\s*id|transaction\\s+id');
  const account = labelled(text, 'to\\s+ac\\s+no|to\\s+account\\s+no|account\\s+no|account\\s*number');
  const accountNumber = /\d{6,}/.exec(account ?? '')?.[0];
  const status = labelled(text, 'txn\\s+status|transaction\\s+status|status')?.split(' ')[0];
  const said = (what: string, value: string | undefined) => (value ? `${what} ${value}` : '');
  return {
    kind: 'transaction_receipt',
    confident: true,
    label: /\bdeposit\b/i.test(text) ? 'Transaction Receipt / Deposit' : 'Transaction Receipt',
    amount: formatPlainAmount(amount),
    currency,
    date,
    reference,
    transactionId,
    accountNumber,
    status,
    bankLabel,
    toLabel,
    fromLabel,
    description: joinFilled(
      [
        said('Bank', bankLabel),
        said('Recipient', toLabel),
        said('Account', accountNumber),
        said('Txn', transactionId),
        said('Ref', reference),
        said('Status', status),
        date ?? '',
      ],
      ' · ',
    ),
  };
}
