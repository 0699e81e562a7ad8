import type { JsonRecord } from '@/core/json/jsonRecord';
import { isNumberIn, plainNumber } from '@/records/treasury/accountNumbers';

import type { BankStatement } from './statementFile';

type Named = Pick<BankStatement, 'metadata' | 'marks'>;

/** "0700***118": the number of the account, as far as its paper shows it. */
export const maskedNumberIn = (texts: readonly string[]): string | undefined =>
  texts.flatMap((text) => /\b\d{2,6}\*{2,}\d{2,6}\b/.exec(text)?.[0] ?? [])[0];

/** Under whichever heading its number stands, an account of the company is known by it: the only one that is named. */
export function accountIn({ metadata, marks }: Named, accounts: readonly JsonRecord[]): JsonRecord | null {
  // Another account may be named beside its own; but words beside a number are none of it.
  const texts = metadata.accountNumber ? [metadata.accountNumber] : marks;
  const [account, another] = accounts.filter((each) =>
    texts.some((text) => isNumberIn(text, plainNumber(each.account_number))),
  );
  return account && !another ? account : null;
}
