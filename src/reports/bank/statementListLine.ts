import { joinFilled } from '@/core/json/recordFields';
import { shortenedText } from '@/core/text/cutText';

import { reportCellText } from '@/reports/writers/reportModel';
import { isInvoicePaymentRow, type StatementRow } from './statementSheet';
import { labelled } from './statementTexts';

/** The row must have all columns of a statement. */
export function formatBankStatementLineForList(row: StatementRow): string {
  const texts = row.map(reportCellText);
  const [, date, type, category, , debit, credit, balance] = texts;
  const [customer = '', invoice = '', truck = '', counterparty = '', detail, reference = ''] = texts.slice(8);
  const about = isInvoicePaymentRow(row)
    ? [detail || joinFilled([invoice && `Invoice ${invoice}`, labelled('Customer', customer)], ' · ')]
    : [labelled('Cust', customer), labelled('Inv', invoice)];
  const parts = [
    date,
    type,
    category,
    (debit && `Dr ${debit}`) || (credit && `Cr ${credit}`) || '—',
    balance && `Bal ${balance}`,
    ...about,
    labelled('Truck', truck),
    labelled('With', counterparty),
    referencePart(reference),
  ];
  return joinFilled(parts, ' · ');
}

function referencePart(reference: string): string {
  return reference === '—' ? '' : labelled('Ref', shortenedText(reference, 80));
}
