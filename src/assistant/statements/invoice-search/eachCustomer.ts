import { createCommand } from '@/assistant/statements/customerStatementReport';
import { textLinesOf } from '@/assistant/uploads/file-kinds/textLines';
import type { UploadedFile } from '@/assistant/uploads/upload';
import type { CustomerStatementLine } from '@/records/invoices/customer-statements/customerStatementLines';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';
import { lookupInvoicesForStatementNumbers } from './invoiceSearch';
import { customersNamed } from './whoseInvoices';

const MOST_CHIPS = 4;

/**
 * "HL-0384 · Karanga Oils", "QT-0385 · Jengo Cement Works": the company's own list has a customer in each line, and is the statement
 * of none of them. Each invoice is made by itself, for its own customer. Null for the list of one.
 */
export async function tellOfEachCustomer(
  file: UploadedFile,
  head: string,
  lines: readonly CustomerStatementLine[],
  token: string,
) {
  const [title, printed] = await Promise.all([
    customersNamed(token, [head, file.name.replace(/[_-]/g, ' ')]),
    textLinesOf(file).catch(() => []),
  ]);
  if (title.length > 0) return null;
  const read = lines.map(async (line) => {
    const row = printed.find((text) => text.includes(line.invoiceNumber)) ?? '';
    const [customer = '', another] = await customersNamed(token, [row.replace(line.invoiceNumber, ' ')]);
    return { number: line.invoiceNumber, customer: another ? '' : customer };
  });
  const named = await Promise.all(read);
  if (named.some(({ customer }) => !customer) || new Set(named.map(({ customer }) => customer)).size < 2) return null;
  const numbers = named.map(({ number }) => number);
  const { rows, notChecked } = await lookupInvoicesForStatementNumbers(token, numbers);
  const isInBooks = ({ number }: (typeof named)[number]) => findInvoicesByNumberQueryStrict(rows, number).length > 0;
  const missing = named.filter((each) => !isInBooks(each) && !notChecked.includes(each.number));
  const commands = missing.map(({ number, customer }) => createCommand(customer, number, lines));
  const known = named.filter(isInBooks).map(({ number, customer }) => `✓ ${number} · ${customer}: ipo kwenye vitabu`);
  return {
    message: [
      `Orodha hii ina invoice ${named.length} za wateja tofauti. Kila moja inatengenezwa peke yake, kwa mteja wake:`,
      ...known,
      ...notChecked.map((number) => `❔ ${number}: sikuweza kuangalia kama ipo kwenye vitabu`),
      ...commands.map((command) => `• ${command}`),
    ].join('\n'),
    suggestions: commands.slice(0, MOST_CHIPS),
  };
}
