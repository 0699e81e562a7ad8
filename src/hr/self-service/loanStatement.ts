import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, nestedRecord } from '@/core/json/recordFields';

import { wholeShillings } from './wholeShillings';

const REMAINING = fieldList('remaining', 'balance');
const PLANNED = fieldList('plannedFuture', 'nextInstallment');

/** One line about a loan. What was approved isn't paid out yet, and only what was paid out is owed. */
export function formatMyLoanSummary(loan: JsonRecord): string {
  const { approvedAmount, undisbursedAmount, remaining, recoverable, balance } = nestedRecord(loan, 'statement') ?? {};
  const owed = remaining ?? (recoverable === false ? 0 : balance);
  return [
    `Approved ${wholeShillings(approvedAmount)}`,
    `undisbursed ${wholeShillings(undisbursedAmount)}`,
    `recoverable outstanding ${wholeShillings(owed)}`,
  ].join(' · ');
}

/** The lines of a loan statement, as the server sent it. */
export function loanStatementLines(reply: unknown, loanId: string): readonly string[] {
  const row = isJsonRecord(reply) ? reply : {};
  const disbursedOn = fieldText(row.disbursedOn);
  const disbursed = `Disbursed ${wholeShillings(row.disbursedAmount)} ${disbursedOn ? `on ${disbursedOn}` : '(not disbursed)'}`;
  return [
    `Reference ${fieldText(row.loanId) || loanId}`,
    `Loan date ${fieldText(row.datedOn) || '—'}`,
    `Approved ${wholeShillings(row.approvedAmount)} · ${disbursed}`,
    `Opening (disbursed) ${wholeShillings(row.openingBalance)}`,
    `Posted recoveries ${wholeShillings(row.postedRecoveries)}`,
    `Remaining ${wholeShillings(firstPresent(row, REMAINING))}`,
    `Planned next deduction ${wholeShillings(firstPresent(row, PLANNED))} (not posted)`,
    ...recordsIn(row.movements).map(movementLine),
  ];
}

function movementLine({ date, kind, amount, reason, posted }: JsonRecord): string {
  const movement = [fieldText(date), fieldText(kind), wholeShillings(amount), fieldText(reason)].join(' · ');
  return posted === true ? movement : `${movement} · not posted`;
}
