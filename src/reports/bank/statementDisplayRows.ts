import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { type BankStatementRowMutate, resolveBankStatementRowMutate } from '@/records/treasury/statementActions';
import { formatBankStatementCategoryLabel, normalizeStatementCategory } from '@/records/treasury/statementCategory';
import { type AccountStatementLine, readAccountStatementLines } from '@/records/treasury/statementLines';
import { formatExportDateCell } from '@/reports/writers/exportDates';

import { formatCustomerPaymentDetails } from './formatCustomerPaymentDetails';
import { fmtMoney } from './statementMoney';
import { formatStatementBalance } from './statementSheet';
import { formatLabelledValue } from './statementTexts';

export interface BankStatementDisplayRow {
  /** Unique within the list. */
  readonly key: string;
  readonly raw: JsonRecord;
  readonly date: string;
  readonly isCredit: boolean;
  readonly amountText: string;
  readonly balanceText: string;
  readonly categoryLabel: string;
  readonly headline: string;
  readonly detailLines: readonly string[];
  readonly status: string;
  readonly mutate: BankStatementRowMutate | null;
}

const DESCRIPTION = fieldList('description', 'notes', 'note');
const KEY = fieldList('reference', 'id');
const MOST_DETAIL_LINES = 4;

/** Returns the lines oldest first, like the printed statement. */
export function buildBankStatementDisplayRows(
  lines: readonly JsonRecord[],
  currency = 'TZS',
  openingBalance = 0,
): readonly BankStatementDisplayRow[] {
  return readAccountStatementLines(lines, openingBalance).map((line, index) => {
    const { record, isCredit, amount, category, status } = line;
    const date = formatExportDateCell(line.date);
    const description = firstFilledText(record, DESCRIPTION);
    const headline = headlineOf(line, description);
    const details = line.isInvoicePayment
      ? [
          formatLabelledValue('Truck', line.truck),
          ...formatCustomerPaymentDetails(line, currency).split(' · ').slice(0, 5),
        ]
      : [
          formatLabelledValue('Invoice', line.invoiceNumber),
          formatLabelledValue('Truck', line.truck),
          line.counterparty,
          description,
        ];
    return {
      key: [date, normalizeStatementCategory(category), firstFilledText(record, KEY) || index, index].join('|'),
      raw: record,
      date,
      isCredit,
      amountText: fmtMoney(amount, currency),
      balanceText: formatStatementBalance(line, currency),
      categoryLabel: formatBankStatementCategoryLabel(category),
      headline,
      detailLines: newsBeside(headline, details).slice(0, MOST_DETAIL_LINES),
      status,
      mutate: resolveBankStatementRowMutate(record),
    };
  });
}

function headlineOf(line: AccountStatementLine, description: string): string {
  const { isInvoicePayment, invoiceNumber, customer, counterparty, category } = line;
  const subject = customer || description || counterparty || formatBankStatementCategoryLabel(category);
  if (!isInvoicePayment || !invoiceNumber) return subject;
  const invoice = `Invoice ${invoiceNumber}`;
  return customer && !invoice.includes(customer) ? `${invoice} — ${customer}` : invoice;
}

/** Removes duplicates, and details that are in the headline. */
function newsBeside(headline: string, details: readonly string[]): readonly string[] {
  const texts = details.map((text) => text.trim());
  return [...new Set(texts)].filter((text) => !headline.includes(text));
}
