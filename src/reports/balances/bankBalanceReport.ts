import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText, firstPresent, joinFilled } from '@/core/json/recordFields';
import { fetchBankAccountStatementRows, peekBankStatementSummary } from '@/core/server-calls/bankStatementRows';
import { pickBestBankAccount } from '@/records/matching/bankAccounts';
import { bankQueryTokens } from '@/records/matching/bankRequest';
import { normalizeStatementCurrency } from '@/records/treasury/accountCurrency';
import { enrichBankStatementRowsForExport } from '@/reports/bank/statementEnrichment';
import { buildBankAccountStatementSections } from '@/reports/bank/statementSections';
import { numericCell } from '@/reports/writers/recordSheet';
import { type ReportCell, type ReportRow, reportCellText } from '@/reports/writers/reportModel';
import { type RequestedFileFormat, shareReportTables } from '@/reports/writers/shareReportTables';

import { noMatchReply, type ReportReply, shareListReport } from './listReport';

export interface BankBalanceReportRequest {
  readonly bankQuery: string;
  readonly format: RequestedFileFormat;
  readonly scope: 'account' | 'all';
}

const ID = fieldList('id', 'account_id');
const LABEL = fieldList('bank_name', 'account_name', 'account_number', 'currency');
const BALANCE = fieldList('current_balance', 'balance');
const MOST_HINTS = 8;

/** Exports the balances of all accounts, or the statement of one. */
export async function runExportBankBalanceReport(token: string, wish: BankBalanceReportRequest): Promise<ReportReply> {
  const { bankQuery, format, scope } = wish;
  const accounts = normalizeApiListResponse(await fetchAuthedResource('/bank-accounts', token));
  const count = accounts.length;
  if (count === 0) return { message: 'No bank accounts found.' };
  if (scope === 'all' || bankQuery.trim() === '') {
    const title = 'Bank accounts — balances';
    const facts = [
      ['Report', title],
      ['Accounts', count],
    ];
    const shared = await shareListReport(title, facts, buildBankBalancesListSheet(accounts), 'bank-balances', format);
    return { message: `Bank balance report exported (${count} account(s), ${shared}).` };
  }
  const words = bankQueryTokens(bankQuery);
  if (words.length === 0) {
    return { message: 'Say which bank account — e.g. "Export bank balance report NMB TZS PDF".' };
  }
  const account = pickBestBankAccount(accounts, bankQuery);
  if (!account) {
    return noMatchReply('bank account', words.join(' '), accounts.slice(0, MOST_HINTS).map(bankLabel).join(', '));
  }
  return exportStatement(token, account, format);
}

async function exportStatement(token: string, account: JsonRecord, format: RequestedFileFormat): Promise<ReportReply> {
  const id = firstFilledText(account, ID);
  const label = bankLabel(account);
  const currency = normalizeStatementCurrency(account.currency);
  const read = await fetchBankAccountStatementRows(token, id);
  const summary = peekBankStatementSummary(id);
  const lines = await enrichBankStatementRowsForExport(token, read);
  const sections = buildBankAccountStatementSections(label, lines, {}, currency, summary);
  const sheets = [{ heading: 'Statement', rows: sections.flatMap(({ rows }) => rows) }];
  const tables = format === 'xlsx' ? sheets : sections;
  const options = { landscape: true };
  const shared = await shareReportTables(
    `Bank statement — ${label}`,
    tables,
    `bank-statement-${label}`,
    format,
    options,
  );
  const balance = reportCellText(bankBalanceCell(account));
  return {
    message: [
      `Bank balance report exported (${shared}).`,
      `Account: ${label}`,
      `Current balance: ${balance === '—' ? balance : `${balance} ${currency}`}`,
      `Statement lines: ${lines.length}`,
    ].join('\n'),
  };
}

export function buildBankBalancesListSheet(accounts: readonly JsonRecord[]): readonly ReportRow[] {
  return [
    [
      '#',
      'Bank',
      'Account name',
      'Account number',
      'Currency',
      'Current balance',
      'Total deposits',
      'Total withdrawals',
      'Status',
    ],
    ...accounts.map((account, place) => [
      place + 1,
      fieldText(account.bank_name),
      fieldText(account.account_name),
      fieldText(account.account_number),
      fieldText(account.currency) || 'TZS',
      bankBalanceCell(account),
      figure(account.total_deposits),
      figure(account.total_withdrawals),
      fieldText(account.status),
    ]),
  ];
}

export function bankLabel(account: JsonRecord): string {
  return joinFilled(fieldTexts(account, LABEL), ' · ') || fieldText(account.id) || 'account';
}

export function bankBalanceCell(account: JsonRecord): ReportCell {
  return figure(firstPresent(account, BALANCE));
}

/** Shows an unknown figure as "—", not as 0. */
function figure(value: unknown): ReportCell {
  return numericCell(value) || '—';
}
