/*
 * Shows what is due, paid and outstanding for the chosen installment of a payroll plan, with the
 * planned, draft and blocked amounts explained in a folded section. The outer component works out
 * the totals once and hands them to Standing, which draws the figures and the texts. On compact
 * layouts the whole card is folded too, under a label that already gives the outstanding amount.
 */
import { Text, View } from 'react-native';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { AppScreen } from '@/navigation/screens/AppScreen';
import { INSTALLMENT_NAMES, type InstallmentChoice } from '@/records/payroll/installmentNames';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import { describeSavedInstallmentStatus } from '@/records/payroll/savedInstallmentStatus';
import { FigureCards } from '@/ui/figures/FigureCards';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { type InstallmentTotals, installmentTotals } from './installmentTotals';
import type { PayableBucket, PayrollPlan } from './payrollPlan';

interface InstallmentStatusCardProps {
  /**
   * Needed only by the Selcom statement screen; the figures come from the plan.
   */
  readonly token: string;
  readonly plan: PayrollPlan;
  readonly installment: InstallmentChoice;
  /**
   * Due date of the month-end installment if the plan has none of its own.
   */
  readonly secondOn: string;
}

export function InstallmentStatusCard(props: InstallmentStatusCardProps) {
  const { isCompact } = useLayoutBreakpoint();
  const { plan, installment } = props;
  // The folded label and the card use this one result, so they can't show different amounts.
  // Without payable data, installmentTotals receives undefined or null as its last argument and
  // has only the rows.
  const totals = installmentTotals(plan.rows, installment, plan.payable?.[installment]);
  const card = <Standing {...props} totals={totals} />;
  if (!isCompact) return card;
  // Collapsed on a phone, to leave room for the list of employees.
  return <ExpandableDetails label={`Outstanding ${formatPayrollAmount(totals.outstanding)}`}>{card}</ExpandableDetails>;
}

interface StandingProps extends InstallmentStatusCardProps {
  readonly totals: InstallmentTotals;
}

function Standing({ token, plan, installment, secondOn, totals }: StandingProps) {
  const styles = useStyles(buildCardPageStyles);
  // Gives the title of the fold and further lines inside it. Those lines serve as React keys, as
  // do the blocked ones, so equal lines in one list would clash. The two payable lines always
  // cover both the 15th and the month end, whichever installment is chosen.
  const saved = describeSavedInstallmentStatus(totals);
  return (
    <View role="group" aria-label={INSTALLMENT_NAMES[installment].title} style={styles.card}>
      <FigureCards
        figures={[
          { label: 'Approved due', text: formatPayrollAmount(totals.due) },
          { label: 'Already paid', text: formatPayrollAmount(totals.paid) },
          { label: 'Outstanding', text: formatPayrollAmount(totals.outstanding), copies: totals.outstanding },
        ]}
      />
      <View style={styles.folds}>
        <ExpandableDetails label={saved.title}>
          <View>
            <Text style={styles.text}>{payableLine(INSTALLMENT_NAMES['15th'].name, plan.payable?.['15th'])}</Text>
            <Text style={styles.text}>
              {payableLine(INSTALLMENT_NAMES['Month end'].name, plan.payable?.['Month end'])}
            </Text>
            <Text style={styles.text}>
              {`Saved installment due ${dueOn(plan, installment, secondOn)}. Period end ${plan.periodEnd}. The actual payment date is entered on the payment panel and is not this due date.`}
            </Text>
            <Text style={styles.hint}>
              Each employee is counted once. Reversed, failed and pending payments are not in the paid amount. Select
              people still to pay uses approved unpaid amounts only.
            </Text>
            <Text style={styles.text}>
              {`Planned, not calculated: ${totals.planned} employees, ${formatPayrollAmount(totals.plannedAmount)}.`}
            </Text>
            <Text style={styles.text}>
              {`Calculated draft, not line-approved: ${totals.calculated} employees, ${formatPayrollAmount(totals.calculatedAmount)}. Period approval does not make these payable.`}
            </Text>
            {saved.lines.map((line) => (
              <Text key={line} style={styles.text}>
                {line}
              </Text>
            ))}
            <Text style={styles.text}>
              {`Blocked or excluded: ${totals.blocked.length}. These are not counted as unpaid payable employees. Every reason is listed.`}
            </Text>
            <ShownInParts
              items={totals.blocked}
              renderItem={(line) => (
                <Text key={line} style={styles.hint}>
                  {line}
                </Text>
              )}
            />
          </View>
        </ExpandableDetails>
        <ExpandableDetails label="Selcom statement">
          <AppScreen name="SelcomFundingSummary" props={{ token }} whileLoading={null} />
        </ExpandableDetails>
      </View>
    </View>
  );
}

function dueOn(plan: PayrollPlan, installment: InstallmentChoice, secondOn: string): string {
  // An empty date falls through to the next source because of ||. For the month 2031-04 without a
  // fifteenthOn, the result is 2031-04-15.
  if (installment === '15th') return plan.fifteenthOn || `${plan.month}-15`;
  // A choice that is neither the 15th nor the month end gets the period end.
  return installment === 'Month end' ? plan.secondInstallmentOn || secondOn : plan.periodEnd;
}

function payableLine(name: string, bucket: PayableBucket | null | undefined): string {
  // A missing bucket, part or total is written as zero, so the sentence keeps all three figures. A
  // bucket with a total of 900 and nothing else gives 900, 0 and 0.
  const money = (amount: number | null | undefined) => formatPayrollAmount(amount ?? 0);
  return `${name} payable outstanding ${money(bucket?.total)}. Planned ${money(bucket?.planned?.total)}. Calculated draft ${money(bucket?.calculated?.total)}.`;
}
