import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { namesCash } from '@/records/funding/fundingSources';
import { readBankAccountSearchHaystack } from '@/records/matching/bankAccounts';

import type { LinePayer } from './importTypes';

type Rows = readonly JsonRecord[];

const JOINS = new Set(
  'from by with via paid na kutoka kwa kwenye ya za wa imelipwa zimelipwa the our akaunti account'.split(' '),
);

/** "Cash Tunduma": the only account in use that has all of these words. */
export function payerNamed(accounts: Rows, text: string): LinePayer | undefined {
  const words = (text.toLowerCase().match(/[\p{L}\d]+/gu) ?? []).filter((word) => !JOINS.has(word));
  const [only, another] = accounts.filter((account) => {
    const known = readBankAccountSearchHaystack(account).split(/[^\p{L}\d]+/u);
    const isInUse = fieldText(account.status) !== 'inactive' && fieldText(account.currency).toUpperCase() !== 'USD';
    return isInUse && words.length > 0 && words.every((word) => known.some((each) => each.startsWith(word)));
  });
  if (!only || another) return undefined;
  const label = fieldText(only.account_name) || fieldText(only.bank_name);
  return { id: fieldText(only.id), label, isCash: namesCash(`${fieldText(only.bank_name)} ${label}`) };
}

const IS_PAYER = /\b(?:cash|petty|float|till|benki?|bank|account|akaunti)\b/i;
/** "Parking yard Cash Dar", "Parking (cash Dar)" */
const TILL_BEHIND = /\s+\(?(?:petty\s+)?cash(?:\s+\p{L}+){1,4}\)?$/iu;
const TILL_IN_TITLE = /\b(?:petty\s+)?cash(?:\s+\p{L}+){1,4}?(?=\s*(?:[^\p{L}\s]|\d|$))/iu;

/** Whatever names the till or account that has paid a line: its own column, the supplier's, its words, or the file's title. */
export function withPayer(file: ExpenseFileRow, accounts: Rows, title: string) {
  const { paidFrom = '', supplierName, description } = file;
  const [tail = ''] = TILL_BEHIND.exec(description) ?? [];
  const ofSupplier = IS_PAYER.test(supplierName) ? payerNamed(accounts, supplierName) : undefined;
  const behind = tail ? payerNamed(accounts, tail) : undefined;
  const ofLine = payerNamed(accounts, paidFrom) ?? ofSupplier ?? behind;
  const [ofTitle = ''] = TILL_IN_TITLE.exec(title) ?? [];
  const paidBy = ofLine ?? (supplierName ? undefined : payerNamed(accounts, ofTitle));
  return {
    paidBy,
    file: {
      ...file,
      // A till sells nothing.
      ...(ofSupplier && { supplierName: '' }),
      ...(behind && { description: description.slice(0, -tail.length) }),
    },
  };
}
