import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { creditsOf } from '@/records/invoices/customer-statements/customerStatementLines';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';
import { truckPlatesMatch } from '@/records/trucks/plates';
import type { MissingPayment } from './paidByCustomer';

type Lines = CustomerStatementDraft['lines'];
type Statement = Pick<CustomerStatementDraft, 'lines' | 'result'>;

/** By how much the payments are more than what the paper says was paid in all. */
export const paidTooMuch = (lines: Lines) => lines.reduce((sum, { paidTooMuch: more = 0 }) => sum + more, 0);

/** The changed lines, and what they are still too much by. */
export function withTotalKept(before: Lines, after: Lines): Lines {
  const more = paidTooMuch(before);
  if (more === 0) return after;
  const sumOf = (lines: Lines) => lines.reduce((sum, { paid = 0 }) => sum + paid, 0);
  const now = more - (sumOf(before) - sumOf(after));
  return after.map((line, at) => ({ ...line, paidTooMuch: at === 0 && Math.abs(now) >= 1 ? now : undefined }));
}

/** "Damaged cartons T 793 DJN -150.00", below payments that are 150 more than their total: that truck's invoice was paid less. */
export function withClaimsTakenOff({ lines, result }: Statement): Lines {
  const claims = creditsOf(lines).map(({ truckHint = '', amount, amountUsd, rowIndex = 0 }) => ({
    size: amountUsd ?? amount ?? 0,
    truckHint,
    rowIndex,
  }));
  const isWhole = Math.abs(claims.reduce((sum, { size }) => sum + size, 0) - paidTooMuch(lines)) < 1;
  const truckOf = (number: string) =>
    result.rows.find(({ query }) => normalizeInvoiceNumberKey(query) === normalizeInvoiceNumberKey(number))?.matches[0]
      ?.truck ?? '';
  const last = Math.max(...lines.map(({ rowIndex }) => rowIndex));
  const taken = claims.map(({ size, truckHint, rowIndex }) => {
    // Right below one of several invoices, it is that one's.
    const isBetween = !truckHint && rowIndex < last;
    const [only, another] = lines.filter(
      ({ invoiceNumber, paid = 0, rowIndex: at }) =>
        paid > size && (isBetween ? at === rowIndex - 1 : truckPlatesMatch(truckOf(invoiceNumber), truckHint)),
    );
    return another ? undefined : only && { number: only.invoiceNumber, size };
  });
  if (claims.length === 0 || !isWhole || taken.includes(undefined)) return lines;
  const less = lines.map((line) => {
    const own = taken.reduce((sum, each) => (each?.number === line.invoiceNumber ? sum + each.size : sum), 0);
    return own > 0 && line.paid ? { ...line, paid: line.paid - own } : line;
  });
  return withTotalKept(lines, less);
}

/** Until somebody says which of the payments was another amount, none of them is booked. */
export function askWhichWasLess(payments: readonly MissingPayment[], lines: Lines) {
  const more = paidTooMuch(lines);
  const [first] = payments;
  if (Math.abs(more) < 1 || !first) return null;
  const { currency } = first;
  const sum = lines.reduce((left, { paid = 0 }) => left + paid, 0);
  const [listed, stated, apart] = [sum, sum - more, Math.abs(more)].map((each) => formatMoneyWithCents(each, currency));
  const booked = lines.flatMap(({ invoiceNumber, paidInBooks }) => (paidInBooks ? invoiceNumber : []));
  const listedAmounts = payments
    .filter(({ amount }) => amount > more)
    .map(({ number, amount }) => `${number} ni ${formatMoneyWithCents(amount - more, currency)}`);
  // It may as well be one that the books have: then a single choice would be a wrong one.
  const chips = booked.length > 0 && listedAmounts.length === 1 ? [] : listedAmounts;
  const which = more > 0 ? `Ipi imelipwa pungufu kwa ${apart}?` : `Ipi imelipwa zaidi kwa ${apart}?`;
  const question = booked.length > 0 ? `${which} Huenda ni ${booked.join(' au ')}, iliyo kwenye vitabu tayari.` : which;
  return {
    message: `⚠️ Jumla iliyolipwa ni ${stated}, na malipo haya ni ${listed}. ${question}`,
    chips,
  };
}
