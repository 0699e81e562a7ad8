import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import type { StatementPeriod } from '@/core/server-calls/bankStatementRows';
import { normalizeStatementCurrency } from '@/records/treasury/accountCurrency';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import type { ReportRow, ReportSection } from '@/reports/writers/reportModel';

import { fmtMoney } from './statementMoney';
import { buildBankAccountStatementSheet } from './statementSheet';

/** An account's statement as a report. `summary` holds the server's totals for the same period. */
export function buildBankAccountStatementSections(
  accountLabel: string,
  lines: readonly JsonRecord[],
  period: StatementPeriod = {},
  accountCurrency = 'TZS',
  summary: JsonRecord | null = null,
): readonly ReportSection[] {
  const currency = normalizeStatementCurrency(fieldText(summary?.currency) || accountCurrency);
  const total = (name: string) => fmtMoney(summary?.[name], currency);
  const totals: readonly ReportRow[] = summary
    ? [
        ['Opening balance', total('opening_balance')],
        ['Receipts', total('receipts')],
        ['Payments', total('payments')],
        ['Closing balance', total('closing_balance')],
      ]
    : [];
  const bounds = [
    ['From date', fieldText(period.from)],
    ['To date', fieldText(period.to)],
  ];
  return [
    {
      heading: 'Summary',
      rows: [
        ['Field', 'Value'],
        ['Account', accountLabel],
        ['Currency', currency],
        ['Generated', formatExportGeneratedDate()],
        ['Lines', lines.length],
        ...totals,
        ...bounds.filter(([, day]) => day),
      ],
    },
    {
      heading: 'Transactions (oldest → newest, running balance)',
      // Calculated balances have to end at the closing balance above.
      rows: buildBankAccountStatementSheet(lines, currency, amountOrZero(summary?.opening_balance)),
    },
  ];
}
