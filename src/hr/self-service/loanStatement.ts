import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, nestedRecord } from '@/core/json/recordFields';
import { wholeShillings } from '@/records/payroll/wholeShillings';

import { type HrText, hrWordsInSwahili } from './hrWords';

const REMAINING = fieldList('remaining', 'balance');
const PLANNED = fieldList('plannedFuture', 'nextInstallment');

/** Describes a loan in one line. Only the part that was paid out is owed, not the full approved amount. */
export function formatMyLoanSummary(loan: JsonRecord, t: HrText): string {
  const { approvedAmount, undisbursedAmount, remaining, recoverable, balance } = nestedRecord(loan, 'statement') ?? {};
  const owed = remaining ?? (recoverable === false ? 0 : balance);
  return [
    `${t('Ulioidhinishwa', 'Approved')} ${wholeShillings(approvedAmount)}`,
    `${t('haujatolewa', 'undisbursed')} ${wholeShillings(undisbursedAmount)}`,
    `${t('unadaiwa', 'recoverable outstanding')} ${wholeShillings(owed)}`,
  ].join(' · ');
}

export function loanStatementLines(reply: unknown, loanId: string, t: HrText): readonly string[] {
  const row = isJsonRecord(reply) ? reply : {};
  const disbursedOn = fieldText(row.disbursedOn);
  const paidOut = disbursedOn
    ? t(`tarehe ${disbursedOn}`, `on ${disbursedOn}`)
    : t('(bado haujatolewa)', '(not disbursed)');
  const disbursed = `${t('Uliotolewa', 'Disbursed')} ${wholeShillings(row.disbursedAmount)} ${paidOut}`;
  return [
    `${t('Namba ya mkopo', 'Reference')} ${fieldText(row.loanId) || loanId}`,
    `${t('Tarehe ya mkopo', 'Loan date')} ${fieldText(row.datedOn) || '—'}`,
    `${t('Ulioidhinishwa', 'Approved')} ${wholeShillings(row.approvedAmount)} · ${disbursed}`,
    `${t('Mwanzo (uliotolewa)', 'Opening (disbursed)')} ${wholeShillings(row.openingBalance)}`,
    `${t('Uliokwisha kukatwa', 'Posted recoveries')} ${wholeShillings(row.postedRecoveries)}`,
    `${t('Uliobaki', 'Remaining')} ${wholeShillings(firstPresent(row, REMAINING))}`,
    `${t('Makato yajayo yaliyopangwa', 'Planned next deduction')} ${wholeShillings(firstPresent(row, PLANNED))} ${t('(bado hayajakatwa)', '(not posted)')}`,
    ...recordsIn(row.movements).map((movement) => movementLine(movement, t)),
  ];
}

function movementLine({ date, kind, amount, reason, posted }: JsonRecord, t: HrText): string {
  const words = (field: unknown) => t(hrWordsInSwahili(fieldText(field)), fieldText(field));
  const movement = [fieldText(date), words(kind), wholeShillings(amount), words(reason)].join(' · ');
  return posted === true ? movement : `${movement} · ${t('bado hayajakatwa', 'not posted')}`;
}
