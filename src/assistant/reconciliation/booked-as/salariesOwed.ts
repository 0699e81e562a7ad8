import { loadPlan } from '@/assistant/answers/records/hr/staffRows';
import type { BankReconDraft, BankReconFinding } from '@/assistant/reconciliation/reconciliationTypes';
import { addCalendarDays } from '@/core/time/calendarDays';
import { textWords } from '@/records/matching/mentions';
import { isApprovedStage } from '@/records/payroll/payFacts';
import { isPlainWithdrawal } from './officeBills';

interface OwedSalary {
  readonly month: string;
  /** The words of the name; none for what is due to all on one day. */
  readonly name: readonly string[];
  readonly amount: number;
}

const wordsOf = (text: string) => textWords(text).map(({ word }) => word);

/** What the approved payroll of a month still owes: to each, and to all of one day, whom a bank pays at once. */
async function salariesOwed(token: string, month: string): Promise<readonly OwedSalary[]> {
  const rows = await loadPlan(token, month).catch(() => []);
  const owed = rows.flatMap(({ stage, employeeName, installments }) =>
    isApprovedStage(stage)
      ? installments.map(({ dueOn, remaining }) => ({
          dueOn,
          month,
          name: wordsOf(employeeName),
          amount: remaining ?? 0,
        }))
      : [],
  );
  const ofAll = [...new Set(owed.map(({ dueOn }) => dueOn))].map((day) => ({
    ...{ month, name: [] },
    amount: owed.reduce((sum, { dueOn, amount }) => (dueOn === day ? sum + amount : sum), 0),
  }));
  return [...owed, ...ofAll].filter(({ amount }) => amount > 0);
}

/** What a bank has paid to staff as the payroll owes it: whoever books it hears that it is still open there. */
export async function withSalariesOwed(
  findings: readonly BankReconFinding[],
  { currency }: Pick<BankReconDraft, 'currency'>,
  token: string,
): Promise<readonly BankReconFinding[]> {
  const days = findings.flatMap((finding) =>
    isPlainWithdrawal(finding) && !finding.bill ? (finding.bankLine?.date ?? []) : [],
  );
  if (currency !== 'TZS' || days.length === 0) return findings;
  const months = new Set(
    days.flatMap((day) => [day, addCalendarDays(`${day.slice(0, 7)}-01`, -1)]).map((day) => day.slice(0, 7)),
  );
  const owed = (await Promise.all([...months].map((month) => salariesOwed(token, month)))).flat();
  return findings.map((finding) => {
    const { bankLine: line, bill } = finding;
    if (!line || bill || !isPlainWithdrawal(finding)) return finding;
    const said = new Set(wordsOf(line.narration));
    const salary = owed.find(({ name, amount }) => amount === line.debit && name.every((word) => said.has(word)));
    return salary ? { ...finding, owedInPayroll: salary.month } : finding;
  });
}
