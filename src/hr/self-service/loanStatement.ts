import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, nestedRecord } from '@/core/json/recordFields';
import { formatWholeShillings } from '@/records/payroll/formatWholeShillings';

import { type HrText, hrWordsToSwahili } from './hrWords';

const REMAINING = fieldList('remaining', 'balance');
const PLANNED = fieldList('plannedFuture', 'nextInstallment');

/** Describes a loan in one line. Only the part that was paid out is owed, not the full approved amount. */
export function formatMyLoanSummary(loan: JsonRecord, t: HrText): string {
  const { approvedAmount, undisbursedAmount, remaining, recoverable, balance } = nestedRecord(loan, 'statement') ?? {};
  const owed = remaining ?? (recoverable === false ? 0 : balance);
  return [
    `${t('Ulioidhinishwa', 'Approved')} ${formatWholeShillings(approvedAmount)}`,
    `${t('haujatolewa', 'undisbursed')} ${formatWholeShillings(undisbursedAmount)}`,
    `${t('unadaiwa', 'recoverable outstanding')} ${formatWholeShillings(owed)}`,
  ].join(' · ');
}

export function loanStatementLines(reply: unknown, loanId: string, t: HrText): readonly string[] {
  const row = isJsonRecord(reply) ? reply : {};
  const disbursedOn = fieldText(row.disbursedOn);
  const paidOut = disbursedOn
    ? t(`tarehe ${disbursedOn}`, `on ${disbursedOn}`)
    : t('(bado haujatolewa)', '(not disbursed)');
  const disbursed = `${t('Uliotolewa', 'Disbursed')} ${formatWholeShillings(row.disbursedAmount)} ${paidOut}`;
  return [
    `${t('Namba ya mkopo', 'Reference')} ${fieldText(row.loanId) || loanId}`,
    `${t('Tarehe ya mkopo', 'Loan date')} ${fieldText(row.datedOn) || '—'}`,
    `${t('Ulioidhinishwa', 'Approved')} ${formatWholeShillings(row.approvedAmount)} · ${disbursed}`,
    `${t('Mwanzo (uliotolewa)', 'Opening (disbursed)')} ${formatWholeShillings(row.openingBalance)}`,
    `${t('Uliokwisha kukatwa', 'Posted recoveries')} ${formatWholeShillings(row.postedRecoveries)}`,
    `${t('Uliobaki', 'Remaining')} ${formatWholeShillings(firstPresent(row, REMAINING))}`,
    `${t('Makato yajayo yaliyopangwa', 'Planned next deduction')} ${formatWholeShillings(firstPresent(row, PLANNED))} ${t('(bado hayajakatwa)', '(not posted)')}`,
    ...readRecords(row.movements).map((movement) => movementLine(movement, t)),
  ];
}

function movementLine({ date, kind, amount, reason, posted }: JsonRecord, t: HrText): string {
  const words = (field: unknown) => t(hrWordsToSwahili(fieldText(field)), fieldText(field));
  const movement = [fieldText(date), words(kind), formatWholeShillings(amount), words(reason)].join(' · ');
  return posted === true ? movement : `${movement} · ${t('bado hayajakatwa', 'not posted')}`;
}
