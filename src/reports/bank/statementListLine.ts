import { joinFilled } from '@/core/json/recordFields';
import { truncateText } from '@/core/text/cutText';

import { reportCellText } from '@/reports/writers/reportModel';
import { isInvoicePaymentRow, type StatementRow } from './statementSheet';
import { formatLabelledValue } from './statementTexts';

/** The row must have all columns of a statement. */
export function formatBankStatementLineForList(row: StatementRow): string {
  const texts = row.map(reportCellText);
  const [, date, type, category, , debit, credit, balance] = texts;
  const [customer = '', invoice = '', truck = '', counterparty = '', detail, reference = ''] = texts.slice(8);
  const about = isInvoicePaymentRow(row)
    ? [detail || joinFilled([invoice && `Invoice ${invoice}`, formatLabelledValue('Customer', customer)], ' · ')]
    : [formatLabelledValue('Cust', customer), formatLabelledValue('Inv', invoice)];
  const parts = [
    date,
    type,
    category,
    (debit && `Dr ${debit}`) || (credit && `Cr ${credit}`) || '—',
    balance && `Bal ${balance}`,
    ...about,
    formatLabelledValue('Truck', truck),
    formatLabelledValue('With', counterparty),
    referencePart(reference),
  ];
  return joinFilled(parts, ' · ');
}

function referencePart(reference: string): string {
  return reference === '—' ? '' : formatLabelledValue('Ref', truncateText(reference, 80));
}
