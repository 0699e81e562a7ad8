/*
 * Draws one employee in the payroll list: the checkbox, the figures of the chosen installment,
 * warnings, and buttons for payment, payslips and details. Everything shown is derived from the
 * row and the chosen installment on each render, and the card itself remembers only whether its
 * details are open. Other presses go to the parent through callbacks that receive the row. Wide
 * and narrow layouts share the same parts, but the amounts appear as columns on wide screens and
 * as one sentence elsewhere.
 */
import { memo, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import {
  INSTALLMENT_NAMES,
  type InstallmentChoice,
  type PlanInstallmentLabel,
} from '@/records/payroll/installmentNames';
import { installmentPart, payClass } from '@/records/payroll/payEligibility';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import { stageLabel } from '@/records/payroll/payrollStatus';
import { allocationHeadline, type PayrollPlanRow, type PlanInstallment } from '@/records/payroll/planRow';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CheckPressable } from '@/ui/buttons/CheckPressable';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { Icon } from '@/ui/icons/Icon';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { PayrollEmployeeDetails } from './PayrollEmployeeDetails';
import { paymentBlockReason } from './payrollSelection';

interface PayrollEmployeeCardProps {
  /**
   * Pass a new object when the data changes. The memoized card compares references, so a change
   * made inside the same row would not be drawn.
   */
  readonly row: PayrollPlanRow;
  /**
   * The parent holds the selection. onCheck passes the row but not the new value, so the parent
   * has to work out the toggle.
   */
  readonly checked: boolean;
  /**
   * This note and the next are left out of the card when missing or empty.
   */
  readonly nssfNote?: string;
  readonly advanceNote?: string;
  /** Due date of the second installment. */
  readonly secondOn: string;
  /**
   * Decides the figures, the paid state and the block reason. The two payslip buttons don't depend
   * on it.
   */
  readonly installment: InstallmentChoice;
  /** The loaded payroll is of another month than the chosen one, so it can only be viewed. */
  readonly isOld: boolean;
  /** The user has just come back from this employee's payment. */
  readonly isReturnedTo: boolean;
  /** Pass the same functions on every render. The card is memoized and renders only when its properties change. */
  onReturned(): void;
  onCheck(row: PayrollPlanRow): void;
  /**
   * Reached only from the Pay button, which is drawn when the installment is neither paid nor
   * blocked.
   */
  onPay(row: PayrollPlanRow): void;
  /**
   * Called from both the missing salary warning and the line of flags.
   */
  onFix(row: PayrollPlanRow): void;
  /**
   * The receipt button passes the label of the chosen installment, while the payslip buttons pass
   * their own.
   */
  onSlip(row: PayrollPlanRow, label: PlanInstallmentLabel): void;
}

/**
 * Shown only if there is neither a configured salary nor a saved net amount.
 */
const SALARY_MISSING =
  'Salary missing. Enter a salary and effective date before this person can be calculated. Fix / Edit';
/** Warnings that no longer matter once the employee's payroll line is calculated. */
const SETTLED_BY_LINE = ['Salary missing', 'Missing payment schedule'];

/** Height of the app's tabs and the selection bar above them, which cover the bottom of the screen. */
const LOWER_BARS = 170;

export const PayrollEmployeeCard = memo(function PayrollEmployeeCard(props: PayrollEmployeeCardProps) {
  const { row, checked, nssfNote, advanceNote, secondOn, installment: choice, isOld } = props;
  const page = useStyles(buildCardPageStyles);
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  // Pressing the name only opens the details, while the Details button also closes them. The state
  // is lost when the card unmounts.
  const [isOpen, setOpen] = useState(false);
  // The offset is passed so that a card scrolled to after a payment doesn't end up behind the
  // bars.
  const card = useScrollIntoView(props.isReturnedTo, props.onReturned, LOWER_BARS);
  // label is the text for the screen; planLabel is the value that onSlip expects.
  const { name: label, planLabel } = INSTALLMENT_NAMES[choice];
  // Undefined if the employee's schedule doesn't include the chosen installment.
  const installment = installmentPart(row, choice);
  // Needs a calculated line and an amount for the chosen installment. An amount of 0 counts, since
  // only null is refused.
  const hasSavedNet = row.calculated && installment !== undefined && installment.amount !== null;
  // Without a saved net, every flag stays. With one, a list of "Salary missing" and "No bank
  // account" keeps only the second.
  const flags = row.flags.filter((flag) => !hasSavedNet || !SETTLED_BY_LINE.includes(flag));
  // Uses the filtered flags, so a settled warning no longer highlights the card. An unresolved
  // deduction highlights it even without any flag.
  const isProblem = flags.length > 0 || row.unresolvedDeduction;
  const isPaid = payClass(row, choice) === 'paid';
  // An empty string means that nothing blocks the payment. Any other text is shown as a hint and
  // takes the place of the Pay button, except on a paid installment, which shows the receipt
  // button and no reason.
  const blocked = paymentBlockReason(row, choice);
  // An employee on the monthly schedule gets a "Monthly" payslip from the second button, where
  // others get the one for the second installment.
  const isMonthly = row.schedule === 'monthly';
  const name = row.employeeName;
  const cost = row.allocationLabel || allocationHeadline(row);
  // Left out if the allocation text already names the truck, so that the card doesn't repeat it.
  const truck = cost.includes(row.assignedTruck) ? '' : row.assignedTruck;
  return (
    <View
      ref={card}
      role="group"
      aria-label={`${row.employeeCode} ${name}`}
      style={[page.card, styles.card, isProblem && page.taken, checked && page.chosen]}
    >
      <View style={[styles.line, isWide && styles.wide]}>
        <CheckPressable
          checked={checked}
          aria-label={`Select ${name}`}
          onPress={() => props.onCheck(row)}
          style={styles.check}
        >
          <View style={[styles.box, checked && styles.ticked]}>
            {checked && <Icon name="checkmark" size={18} color="#FFFFFF" />}
          </View>
        </CheckPressable>
        <View style={[styles.who, isWide && styles.column]}>
          <Pressable role="button" aria-label={`View ${name}`} onPress={() => setOpen(true)}>
            <Text style={page.strong}>{name}</Text>
          </Pressable>
          <Text style={page.hint}>
            {joinFilled([row.employeeCode || 'No employee code', row.jobTitle || 'No job title', truck], ' · ')}
          </Text>
          <Text style={page.hint}>{`Salary-cost allocation: ${cost}`}</Text>
        </View>
        {isWide && <InstallmentFigures label={label} installment={installment} />}
        <View style={[styles.pay, isWide && styles.facts]}>
          {!isWide && <Text style={page.text}>{installmentSentence(label, installment)}</Text>}
          <Text style={page.hint}>
            {`Base salary ${baseSalary(row, hasSavedNet)}${row.salaryEffectiveOn && ` effective ${row.salaryEffectiveOn}`}`}
          </Text>
          <Text style={page.hint}>
            {`Payroll status: ${stageLabel(row.stage)}${row.fullyValidated ? '' : ' · not fully validated'}`}
          </Text>
          {row.configuredSalary === null && !hasSavedNet && (
            <Flag text={SALARY_MISSING} onPress={() => props.onFix(row)} />
          )}
          {flags.length > 0 && <Flag text={`${flags.join(' · ')} · Fix / Edit`} onPress={() => props.onFix(row)} />}
          {nssfNote ? <Text style={page.hint}>{`NSSF: ${nssfNote}`}</Text> : null}
          {advanceNote ? <Text style={page.hint}>{`Advance: ${advanceNote}`}</Text> : null}
          {!isPaid && blocked !== '' && <Text style={page.hint}>{blocked}</Text>}
        </View>
        <View style={[styles.actions, isWide && styles.narrow]}>
          <View style={page.row}>
            {isPaid ? (
              <ActionButton
                tone="quiet"
                label="Paid / View receipt"
                disabled={isOld}
                onPress={() => props.onSlip(row, planLabel)}
              />
            ) : (
              blocked === '' && (
                <ActionButton
                  tone="plain"
                  label="Pay"
                  accessibilityLabel={`Pay ${name}`}
                  disabled={isOld}
                  onPress={() => props.onPay(row)}
                  style={styles.button}
                />
              )
            )}
            <ActionButton
              tone="quiet"
              label={isOpen ? 'Hide details' : 'Details'}
              accessibilityLabel={`${isOpen ? 'Hide details' : 'Details'} of ${name}`}
              onPress={() => setOpen(!isOpen)}
            />
          </View>
          <View style={page.row}>
            <ExportButton
              label="Payslip 15th"
              aria-label={`Payslip 15th of ${name}`}
              disabled={isOld}
              onPress={() => props.onSlip(row, '15th')}
            />
            <ExportButton
              label={`Payslip ${isMonthly ? 'monthly' : secondOn}`}
              aria-label={`Payslip ${isMonthly ? 'monthly' : secondOn} of ${name}`}
              disabled={isOld}
              onPress={() => props.onSlip(row, isMonthly ? 'Monthly' : 'Second installment')}
            />
          </View>
        </View>
      </View>
      {isOpen && <PayrollEmployeeDetails row={row} notes={[nssfNote, advanceNote]} />}
    </View>
  );
});

function baseSalary({ configuredSalary, monthlyNet }: PayrollPlanRow, hasSavedNet: boolean): string {
  // Only null is skipped, so a configured salary of 0 is shown as an amount.
  if (configuredSalary !== null) return formatPayrollAmount(configuredSalary);
  // The saved net stands in only if the chosen installment has a saved amount. With no configured
  // salary and a monthlyNet of 450000, the text is "saved payroll net" and that amount if
  // hasSavedNet is true, and "Salary missing" if it is false.
  return hasSavedNet && monthlyNet !== null ? `saved payroll net ${formatPayrollAmount(monthlyNet)}` : 'Salary missing';
}

/**
 * Serves as the visible text on narrow screens and as the accessible label of the columns on wide
 * ones, so both give the same facts.
 */
function installmentSentence(label: string, installment: PlanInstallment | undefined): string {
  if (!installment) return `${label} is not on this employee’s schedule`;
  const { dueOn, amount, paid, remaining } = installment;
  return `${label} ${dueOn}: ${formatPayrollAmount(amount)} · paid ${formatPayrollAmount(paid)} · outstanding ${formatPayrollAmount(remaining)}`;
}

interface InstallmentFiguresProps {
  readonly label: string;
  readonly installment: PlanInstallment | undefined;
}

/** On wide screens, amounts are in columns, so that they line up for all employees. */
function InstallmentFigures({ label, installment }: InstallmentFiguresProps) {
  const page = useStyles(buildCardPageStyles);
  const styles = useStyles(buildStyles);
  const sentence = installmentSentence(label, installment);
  // The message keeps the width of the figures, so the columns after it still line up with those
  // of other employees.
  if (!installment) return <Text style={[page.hint, styles.figures]}>{sentence}</Text>;
  // The due date is the caption of the scheduled amount. Captions are the React keys, so they must
  // differ. Without as const, each pair would be typed as a mixed array, and its amount could be a
  // string to the type checker.
  const figures = [
    [installment.dueOn, installment.amount],
    ['paid', installment.paid],
    ['outstanding', installment.remaining],
  ] as const;
  return (
    <View role="group" aria-label={sentence} style={styles.figures}>
      {figures.map(([caption, amount]) => (
        <View key={caption} style={styles.figure}>
          <Text style={[page.strong, styles.amount]}>{formatPayrollAmount(amount)}</Text>
          <Text style={[page.hint, styles.amount]}>{caption}</Text>
        </View>
      ))}
    </View>
  );
}

/** A problem of this employee. Pressing it opens the form that corrects it. */
function Flag({ text, onPress }: { readonly text: string; onPress(): void }) {
  const page = useStyles(buildCardPageStyles);
  return (
    <Pressable role="button" aria-label={text} onPress={onPress}>
      <Text style={page.message}>{text}</Text>
    </Pressable>
  );
}

/**
 * The wide styles come last in the style arrays and override the narrow ones. On a wide card the
 * checkbox takes 44, the figures 300 and the actions 230; the name and the facts share the rest in
 * the ratio 4 to 5. Their basis of 0 keeps the text length out of that split, so 900 left over
 * gives 400 and 500 on every card.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: { paddingVertical: PREMIUM_SPACE.sm },
    line: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    wide: { flexWrap: 'nowrap', alignItems: 'flex-start', gap: PREMIUM_SPACE.md },
    check: { width: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
    box: {
      width: 24,
      height: 24,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 2,
      borderColor: palette.lineStrong,
      borderRadius: PREMIUM_RADIUS.control / 2,
      backgroundColor: palette.card,
    },
    ticked: { borderColor: accentTextColour(palette), backgroundColor: palette.accent },
    // On a phone, the name is beside the checkbox, and everything else is below.
    who: { flexGrow: 1, flexBasis: '70%', maxWidth: '100%' },
    pay: { flexBasis: '100%' },
    column: { flexGrow: 4, flexShrink: 1, flexBasis: 0 },
    // Wide enough for a salary with its date.
    facts: { flexGrow: 5, flexShrink: 1, flexBasis: 0 },
    actions: { flexBasis: '100%' },
    narrow: { flexBasis: 230, flexGrow: 0, flexShrink: 0 },
    figures: { flexDirection: 'row', width: 300 },
    figure: { flex: 1 },
    amount: { textAlign: 'right', fontVariant: ['tabular-nums'] },
    button: { minHeight: 44, paddingVertical: PREMIUM_SPACE.xs },
  });
