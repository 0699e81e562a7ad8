import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import type { BankStatement } from './statementFile';

type Named = Pick<BankStatement, 'metadata' | 'marks'>;

/** Shorter numbers may be part of other numbers. */
const SHORTEST_NUMBER = 6;
/**
 * Account numbers with hidden digits, as in "A/C ****6980" or "06619****80". In photos, stars may be read as crosses.
 */
const MASKED = /(?<!\d)(\d*)(?:[*x•+]{2,}|\.{3,})[\s-]?(\d{2,6})\b/gi;
/** With fewer visible digits, many accounts would match. */
const LEAST_SHOWN = 3;

export function normalizeAccountNumber(number: unknown): string {
  return fieldText(number)
    .replace(/[^a-z0-9]/gi, '')
    .toUpperCase();
}

export function mentionsAccountNumber(text: string, number: string): boolean {
  // Spreadsheets drop leading zeros.
  const digits = number.replace(/^0+/, '');
  const isWhole = digits.length >= SHORTEST_NUMBER && normalizeAccountNumber(text).includes(digits);
  const isMasked = ([, start = '', end = '']: RegExpExecArray) =>
    start.length + end.length >= LEAST_SHOWN &&
    number.endsWith(end) &&
    [number, digits].some((each) => each.startsWith(start));
  return isWhole || (number !== '' && [...text.matchAll(MASKED)].some(isMasked));
}

/** The company's account whose number is in the statement. Null if several match. */
export function findAccountByNumber({ metadata, marks }: Named, accounts: readonly JsonRecord[]): JsonRecord | null {
  // Other accounts may be named, too, so the statement's own number counts alone.
  const texts = metadata.accountNumber ? [metadata.accountNumber] : marks;
  const [account, another] = accounts.filter((each) =>
    texts.some((text) => mentionsAccountNumber(text, normalizeAccountNumber(each.account_number))),
  );
  return account && !another ? account : null;
}
