import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import type { BankStatement } from './statementFile';

type Named = Pick<BankStatement, 'metadata' | 'marks'>;

/** Shorter ones stand in other numbers. */
const SHORTEST_NUMBER = 6;
/** "A/C ****6980", "06619****80"; a photo shows the stars as crosses. */
const MASKED = /(?<!\d)(\d*)(?:[*x•+]{2,}|\.{3,})[\s-]?(\d{2,6})\b/gi;
/** Fewer digits around the stars are those of many accounts. */
const LEAST_SHOWN = 3;

export function plainNumber(number: unknown): string {
  return fieldText(number)
    .replace(/[^a-z0-9]/gi, '')
    .toUpperCase();
}

export function isNumberIn(text: string, number: string): boolean {
  // Spreadsheets lose the zeros in front.
  const digits = number.replace(/^0+/, '');
  const isWhole = digits.length >= SHORTEST_NUMBER && plainNumber(text).includes(digits);
  const isMasked = ([, start = '', end = '']: RegExpExecArray) =>
    start.length + end.length >= LEAST_SHOWN &&
    number.endsWith(end) &&
    [number, digits].some((each) => each.startsWith(start));
  return isWhole || (number !== '' && [...text.matchAll(MASKED)].some(isMasked));
}

/** Under whichever heading its number stands, an account of the company is known by it: the only one that is named. */
export function accountIn({ metadata, marks }: Named, accounts: readonly JsonRecord[]): JsonRecord | null {
  // Another account may be named beside its own; but words beside a number are none of it.
  const texts = metadata.accountNumber ? [metadata.accountNumber] : marks;
  const [account, another] = accounts.filter((each) =>
    texts.some((text) => isNumberIn(text, plainNumber(each.account_number))),
  );
  return account && !another ? account : null;
}
