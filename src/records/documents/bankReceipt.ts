import { joinFilled } from '@/core/json/recordFields';
import { parseGroupedMoney } from '@/core/money/groupedMoney';

import type { DocumentIntake } from './documentIntake';
import { wholeWords } from './documentWords';

const TITLE = wholeWords('transaction receipt, wakala');
const TRANSACTION = /\btxn\s*(?:id|status)\b|\btransaction\s+id\b/i;
const BANK = wholeWords('CRDB, NMB, NBC, STANBIC, EQUITY, DTB, EXIM');

/** What stands behind a label and its colon, also when that ends its line. */
function labelled(text: string, label: string): string | undefined {
  const value = new RegExp(`(?:${label})\\s*:\\s*([^\\n]*)`, 'i').exec(text)?.[1];
  return value?.replace(/\s+/g, ' ').trim() || undefined;
}

/** As printed, but without its commas: a receipt's cents are kept. */
function amountOf(text: string): string | undefined {
  // A photo's commas are often read as points: 510.000 is no 510.
  const printed = /\d(?:[\d.,]*\d)?/.exec(labelled(text, '\\bamount\\b[^:\\n]{0,24}') ?? '')?.[0];
  const value = parseGroupedMoney(printed);
  if (!printed || value === null) return undefined;
  const [, whole = '', cents] = /^(.*)\.(\d\d)$/.exec(printed) ?? [];
  return cents ? `${whole.replace(/\D/g, '').replace(/^0+(?=\d)/, '')}.${cents}` : String(value);
}

function currencyOf(text: string): string | undefined {
  if (/\(\s*TZS\s*\)|\b(?:TZS|TSH)\b/i.test(text)) return 'TZS';
  return /\bUSD\b/i.test(text) ? 'USD' : undefined;
}

const DAY = /\d{4}-\d\d-\d\d(?:\s+\d\d:\d\d:\d\d)?|\b\d{1,2}[/-]\d{1,2}[/-]\d{4}/;

/** What a bank or its agent prints for a transaction; nothing for any other text. */
export function parseTextBankReceipt(text: string): DocumentIntake | undefined {
  const bankLabel = BANK.exec(text)?.[0].toUpperCase();
  const isTransaction = TRANSACTION.test(text);
  if (!(isTransaction || (TITLE.test(text) && bankLabel))) return undefined;
  const amount = amountOf(text);
  if (!amount) return undefined;

  const date = DAY.exec(labelled(text, 'date\\s+and\\s+time|transaction\\s+date|value\\s+date') ?? '')?.[0];
  const transactionId = labelled(text, 'txn\\s*id|transaction\\s+id');
  const reference = labelled(text, 'ref\\s*id|reference\\s*id|reference\\s+no\\.?|reference');
  const toLabel = labelled(text, 'to\\s+ac\\s+name|to\\s+account\\s+name|beneficiary|recipient');
  const account = labelled(text, 'to\\s+ac\\s+no|to\\s+account\\s+no|account\\s+no|account\\s*number');
  const accountNumber = /\d{6,}/.exec(account ?? '')?.[0];
  const status = labelled(text, 'txn\\s+status|transaction\\s+status|status')?.split(' ')[0];
  const said = (what: string, value: string | undefined) => (value ? `${what} ${value}` : '');
  return {
    kind: 'transaction_receipt',
    confident: true,
    label: /\bdeposit\b/i.test(text) ? 'Transaction Receipt / Deposit' : 'Transaction Receipt',
    amount,
    // Charges and balances may be in another one.
    currency: currencyOf(/\bamount\b.*/i.exec(text)?.[0] ?? '') ?? currencyOf(text),
    date,
    reference,
    transactionId,
    accountNumber,
    status,
    bankLabel,
    toLabel,
    fromLabel: labelled(text, 'depositor\\s+name|payer|from\\s+name'),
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
