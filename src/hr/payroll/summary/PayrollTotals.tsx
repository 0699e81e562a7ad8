import { Text, View } from 'react-native';

import { codeToWords } from '@/core/text/codeToWords';
import { useStyles } from '@/core/theme/useStyles';
import { fundingMoney } from '@/hr/funding/fundingLists';
import type { FundingSource } from '@/records/funding/fundingSources';
import { installmentName } from '@/records/payroll/installmentNames';
import { QA_EMPLOYEE_CODE } from '@/records/payroll/payEligibility';
import { formatPayrollAmount, moneyInt, sumWholeShillings } from '@/records/payroll/payrollAmounts';
import { installmentScope, monthlyNetScopes, type QaPerson } from '@/records/payroll/payrollScopes';
import { findInstallmentByLabel, type PayrollPlanRow } from '@/records/payroll/planRow';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { formatPayrollMonth } from './payrollMonths';
import type { FundingNeed, PayrollPlan } from './payrollPlan';
import type { HistoricalSalaryBatch } from './payrollState';

interface PayrollTotalsProps {
  readonly plan: PayrollPlan;
  readonly visible: readonly PayrollPlanRow[];
  readonly withQa: boolean;
  readonly salaryAccount: FundingSource | null | undefined;
  readonly batch: HistoricalSalaryBatch | null | undefined;
}

const WHO_IS_LISTED =
  'This list shows Active employees and employees with a blank status. Suspended employees are not listed. Stored payroll lines and payments stay as they are. Test payroll is excluded from genuine totals unless you turn Include test records on, and even then it stays labelled separately.';
const NAMED_BLOCKED = 20;

export function PayrollTotals({ plan, visible, withQa, salaryAccount, batch }: PayrollTotalsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { counts, payable, blockedEmployees } = plan;
  const fifteenth = payable?.['15th'];
  const said = (count: number | null) => count ?? '';
  return (
    <View style={styles.section}>
      <Text role="heading" style={styles.heading}>
        Payroll summary
      </Text>
      <View>
        <Text style={styles.strong}>
          {`${plan.companyName} · ${plan.periodLabel} · prepared ${plan.preparedOn || 'not yet'}`}
        </Text>
        <Text style={styles.text}>
          {`Status ${codeToWords(plan.periodStatus) || 'not calculated'}. Planned / Unpaid — not proof of payment.`}
        </Text>
        <Text style={styles.text}>
          {`Employees ${said(counts.records)} · salary configured ${said(counts.salaryConfigured)} · calculated ${said(counts.calculated)} · ready ${said(counts.ready)} · blocked ${said(counts.blocked)} · monthly net ${formatPayrollAmount(plan.monthlyNetTotal)}`}
        </Text>
        <Text style={styles.message}>
          {`The ${said(counts.calculated)} calculated employees are not all fully validated.`}
        </Text>
      </View>
      <View>
        {plan.funding.map((need) => (
          <Text key={`${need.label} ${need.dueOn}`} style={styles.text}>
            {fundingLine(need)}
          </Text>
        ))}
        {salaryAccount && (
          <Text style={styles.strong}>
            {`SALARY ACCOUNT available ${fundingMoney(salaryAccount.available, salaryAccount.currency)} (live ledger, not a preview).`}
          </Text>
        )}
        {batch && (
          <Text style={styles.text}>
            {`Saved batch ${batch.reference}: ${batch.count} paid employees, ${formatPayrollAmount(batch.amount)}. ${batch.zeroCount} original zero-amount rows are not paid. This is recorded history. Do not resubmit it.`}
          </Text>
        )}
        {plan.notes.map((note) => (
          <Text key={note} style={styles.hint}>
            {note}
          </Text>
        ))}
      </View>
      {blockedEmployees.length > 0 && (
        <View style={[styles.card, styles.taken]}>
          <Text style={styles.message}>
            {`${blockedEmployees.length} blocked employees. Installment or net mismatches stay on each row. Corrections are proposed, not saved.`}
          </Text>
          <View>
            {blockedEmployees.slice(0, NAMED_BLOCKED).map(({ employeeId, employeeCode, employeeName, reason }) => (
              <Text key={employeeId} style={styles.text}>{`${employeeCode} ${employeeName}: ${reason}`}</Text>
            ))}
          </View>
        </View>
      )}
      <ScopeTotals plan={plan} visible={visible} withQa={withQa} batch={batch} />
      <ExpandableDetails label="What these figures mean">
        <View style={styles.section}>
          <Text style={styles.hint}>
            {`Ready ${said(counts.ready)} means salary and schedule are saved and Prepare can run. Calculated ${said(counts.calculated)} means Prepare has written draft payroll lines. Payable is empty until those lines are approved and an installment still has remaining. Planned funding totals are not an open 15th batch.`}
          </Text>
          <Text style={styles.hint}>
            {`Scope: current calculated ${formatPayrollMonth(plan.month)} obligations, including an archived employee when that obligation is still unpaid. Test payroll is hidden from this list unless Include test records is on. It stays excluded from company totals and Prepare all. Superseded amounts stay historical. The workbook schedule is a separate source.`}
          </Text>
          {payable && (
            <Text style={styles.hint}>
              {`Approved 15th payable: ${fifteenth?.employees ?? 0} employees with a positive remaining amount, ${formatPayrollAmount(fifteenth?.total ?? 0)}. That count is not the 15th schedule headcount. Zero-amount 15ths and test payroll stay named in exclusions. Exclusions ${fifteenth?.exclusions ?? 0} are named blockers (planned only, mismatch, missing amounts, test payroll), not hidden rows.`}
            </Text>
          )}
          <Text style={styles.hint}>{WHO_IS_LISTED}</Text>
        </View>
      </ExpandableDetails>
    </View>
  );
}

function fundingLine(need: FundingNeed): string {
  const paid = `paid ${formatPayrollAmount(need.amountPaid)} / ${need.paidEmployees} employees`;
  const outstanding = `outstanding ${formatPayrollAmount(need.amountRequired)} / ${need.employees ?? ''} employees`;
  const parts = [
    need.scheduledAmount !== null && `scheduled ${formatPayrollAmount(need.scheduledAmount)}`,
    need.zeroAmounts > 0 && `${need.zeroAmounts} original zero-amount rows (not payable)`,
    need.missing > 0 && `${need.missing} missing amount`,
    need.note,
  ];
  return [`${installmentName(need.label)} due ${need.dueOn}: ${paid}`, outstanding, ...parts.filter(Boolean)].join(
    ' · ',
  );
}

type ScopeTotalsProps = Omit<PayrollTotalsProps, 'salaryAccount'>;

/** Totals of the company's employees. Test employees are shown separately and never included. */
function ScopeTotals({ plan, visible, withQa, batch }: ScopeTotalsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { rows, payable } = plan;
  const net = monthlyNetScopes(rows);
  const first = installmentScope(rows, '15th');
  const second = installmentScope(rows, 'Second installment');
  const monthly = installmentScope(rows, 'Monthly');
  const firstPaid = sumWholeShillings(rows, (row) => findInstallmentByLabel(row, '15th')?.paid);
  const zeros = first.zero > 0 ? ` and ${first.zero} zero-amount 15th rows. Those zeros are not payable` : '';
  const approved = `${formatPayrollAmount(payable?.['15th']?.total ?? 0)} / ${payable?.['15th']?.employees ?? 0} employees`;
  const saved = batch
    ? ` · saved 15th batch ${batch.reference} ${formatPayrollAmount(batch.amount)} / ${batch.count} paid employees${
        batch.zeroCount > 0 ? ` · ${batch.zeroCount} original zeros (not paid)` : ''
      }`
    : '';
  return (
    <View>
      <Text style={styles.text}>
        {`Current list showing ${visible.length} people${withQa ? ' including test records' : ' (test records hidden)'}. Genuine monthly net ${formatPayrollAmount(net.genuine)} — same scope as the company monthly total. ${qaNet(net)}`}
      </Text>
      <Text style={styles.text}>
        {`Genuine 15th scheduled ${formatPayrollAmount(first.amount)} across ${first.positive} positive-amount employees${zeros}. Approved 15th payable ${approved}. ${
          first.qaPeople.length > 0
            ? `Test 15th ${formatPayrollAmount(first.qaAmount)} ${named(first.qaPeople)} stays outside genuine totals.`
            : ''
        }`}
      </Text>
      <Text style={styles.text}>
        {`Genuine month-end ${formatPayrollAmount(second.amount)} / ${second.positive} employees — this is approved month-end payable ${formatPayrollAmount(payable?.['Month end']?.total ?? 0)}. Genuine monthly schedules ${formatPayrollAmount(monthly.amount)} / ${monthly.positive} employees due on the stored month-end date. Do not add monthly schedules into the month-end total. QA month-end ${formatPayrollAmount(second.qaAmount)}; QA monthly ${formatPayrollAmount(monthly.qaAmount)}.`}
      </Text>
      <Text style={styles.text}>
        {`Paid on the visible list ${formatPayrollAmount(sumWholeShillings(visible, ({ paidTotal }) => moneyInt(paidTotal)))} · 15th paid ${formatPayrollAmount(firstPaid)}${saved}.`}
      </Text>
    </View>
  );
}

function qaNet({ qa, qaPeople }: ReturnType<typeof monthlyNetScopes>): string {
  const own = qaPeople.find(({ code }) => code === QA_EMPLOYEE_CODE)?.amount ?? 0;
  const who = QA_EMPLOYEE_CODE ? ` is ${QA_EMPLOYEE_CODE} ${formatPayrollAmount(own)} plus other test records and` : '';
  return `Test monthly net ${formatPayrollAmount(qa)}${who} is not added to genuine totals.`;
}

function named(people: readonly QaPerson[]): string {
  return people.map(({ code, amount }) => `${code} ${formatPayrollAmount(amount)}`).join(', ');
}
