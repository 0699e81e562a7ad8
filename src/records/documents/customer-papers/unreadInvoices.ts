import { linesUnread, plainWords } from '@/records/documents/whole-file/unreadTrucks';
import type { CustomerStatementLine } from '@/records/invoices/customer-statements/customerStatementLines';

/**
 * The lines of a customer's list that name a truck and are none of the invoices, trips and credits that were read from it:
 * none is lost without a word.
 */
export function invoicesUnread(texts: readonly string[], lines: readonly CustomerStatementLine[]): readonly string[] {
  const invoices = lines.flatMap((line) => [
    line,
    ...(line.parts ?? []),
    ...(line.unnumbered ?? []),
    ...(line.cancelled ?? []),
  ]);
  const credits = lines.flatMap((line) => line.credits ?? []);
  const read = [
    ...invoices.map(({ amountUsd, amount = 0, words = '', ...line }) => ({
      ...line,
      total: amountUsd ?? amount,
      description: words,
    })),
    ...credits.map(({ truckHint, size, number }) => ({ truckHint, total: size, description: number })),
  ];
  const own = new Set(invoices.map(({ words = '' }) => plainWords(words)));
  const others = texts.filter((text) => !own.has(plainWords(text)));
  return lines.length === 0 ? [] : linesUnread(others, read);
}
