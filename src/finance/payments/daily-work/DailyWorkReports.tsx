/*
 * Renders an expandable block of report boxes on payments, approvals, the funding account and the
 * next salary. Data comes in through `work`, whose summary may still be null; an empty summary
 * then stands in, so the boxes appear with loading or failure text. Each counter gets its text and
 * its press handler from one helper, and a press leaves through `onOpen` with the target action.
 * Permissions from the summary decide which boxes appear, while the funding box also needs a token
 * and the salary box also needs `paysSalaries`.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { DailyMoneyAction } from '@/navigation/modules/dailyMoneyActions';
import { dailyWorkTarget } from '@/navigation/modules/dailyWork';
import { type DailyWorkCard, dailyWorkCardLine, operationalTotalsQaNote } from '@/records/funding/dailyWorkCard';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';

import { buildPaymentStyles } from '../paymentStyles';
import { FundingDashboardCard } from '../selcom-balance/FundingDashboardCard';
import { EMPTY_DAILY_WORK_SUMMARY, formatNextSalary, formatSalaryInstallment } from './dailyWorkSummary';
import type { DailyWork } from './useDailyWork';

interface DailyWorkReportsProps {
  readonly token: string | null;
  readonly work: DailyWork;
  /**
   * Goes beside `work.error` into each counter line. The salary box heeds it only while there is
   * no summary, so a failed reload doesn't wipe out a salary that is already known.
   */
  readonly hasFailed: boolean;
  /**
   * Joined by "or" with the summary's own `qaIncluded`, so either one is enough to change the note
   * above the boxes.
   */
  readonly qaIncluded: boolean;
  readonly paysSalaries: boolean;
  onOpen(action: DailyMoneyAction): void;
}

/**
 * Sent to `onOpen` by the funding card. `FUND` is spread from it, so a change to `id` or
 * `moduleId` here changes both actions; they differ in label and in `workflow`.
 */
const STATEMENT: DailyMoneyAction = {
  id: 'make_payment',
  label: 'Selcom statement',
  help: '',
  moduleId: 'selcom-disbursement',
};
const FUND: DailyMoneyAction = { ...STATEMENT, label: 'Fund account', workflow: 'fund' };

/** Waiting payments and approvals. A press on a number opens the matching list. */
export function DailyWorkReports(props: DailyWorkReportsProps) {
  const { token, work, hasFailed, qaIncluded, paysSalaries, onOpen } = props;
  const styles = useStyles(buildPaymentStyles);
  const own = useStyles(buildStyles);
  // Before the first answer the empty summary has its permissions set to true and null cards, so
  // the boxes are already in place while their numbers load. A null `makePayment` keeps its box,
  // but a hidden one removes the whole box, including the two parts inside it.
  const { cards, canApprove, canPay, canFinance, nextSalary, ...summary } = work.summary ?? EMPTY_DAILY_WORK_SUMMARY;
  // Builds the props that the counters share, ready to be spread into `Counter`. Loading is
  // reported only while there is no summary, so a reload keeps the old numbers on screen. A null
  // row isn't hidden; it goes to `dailyWorkCardLine` as null.
  const counter = (row: DailyWorkCard | null, target: string) => ({
    isHidden: row?.hidden === true,
    value: dailyWorkCardLine({
      loading: work.isRefreshing && !work.summary,
      failed: hasFailed,
      error: work.error,
      row,
    }),
    onPress: () => onOpen(dailyWorkTarget(target)),
  });
  const isOfPayments = 'Of Approved unpaid';
  return (
    <ExpandableDetails label="View reports">
      <View style={styles.rows}>
        <Text style={styles.hint}>
          {`${operationalTotalsQaNote(qaIncluded || summary.qaIncluded)} Totals keep TZS and USD separate. Paid and unpaid use this same daily-work scope and period.`}
        </Text>
        <View style={own.blocks}>
          {canApprove && (
            <Counter title="Awaiting approval" {...counter(cards.awaitingApproval, 'awaiting_approval')} />
          )}
          {canPay && !cards.makePayment?.hidden && (
            <View style={own.block}>
              <Counter title="Approved unpaid" {...counter(cards.makePayment, 'make_payment')} isInside />
              <View style={own.parts}>
                <Counter
                  title="Ready"
                  name="Ready to pay"
                  note={isOfPayments}
                  {...counter(cards.ready, 'ready')}
                  isInside
                />
                <Counter
                  title="Needs attention"
                  note={isOfPayments}
                  {...counter(cards.attention, 'attention')}
                  isInside
                />
              </View>
            </View>
          )}
          {canPay && <Counter title="Processing" {...counter(cards.processing, 'processing')} />}
          {canFinance && token && (
            <View style={[own.block, own.filled]}>
              <FundingDashboardCard
                view="home"
                token={token}
                onViewStatement={() => onOpen(STATEMENT)}
                onFundAccount={() => onOpen(FUND)}
              />
            </View>
          )}
          {paysSalaries && nextSalary.isVisible && <Salary {...props} />}
        </View>
      </View>
    </ExpandableDetails>
  );
}

/**
 * Reads the summary again from `work`, with the same fallback as the parent, because it receives
 * the parent's props unchanged.
 */
function Salary({ work, hasFailed, onOpen }: DailyWorkReportsProps) {
  const styles = useStyles(buildPaymentStyles);
  const own = useStyles(buildStyles);
  const { nextSalary } = work.summary ?? EMPTY_DAILY_WORK_SUMMARY;
  // A failed load makes the salary unknown only if no summary exists. With a summary from an
  // earlier load and `hasFailed` true, the earlier salary stays, unless the server marked it
  // unavailable.
  const isUnknown = nextSalary.isUnavailable || (hasFailed && !work.summary);
  const known = isUnknown ? work.error || 'Unavailable' : formatNextSalary(nextSalary);
  return (
    <View style={own.block}>
      <Counter
        title="Next salary"
        name="Next salary payment"
        value={work.isRefreshing && !work.summary ? 'Loading…' : known}
        onPress={() => onOpen(dailyWorkTarget('payroll_payment'))}
        isInside
      />
      <ExpandableDetails label="History / Details">
        {nextSalary.otherInstallments.map((installment) => (
          <Text key={installment.key} style={styles.text}>
            {formatSalaryInstallment(installment)}
          </Text>
        ))}
        {nextSalary.action !== '' && <Text style={styles.hint}>{nextSalary.action}</Text>}
      </ExpandableDetails>
    </View>
  );
}

interface CounterProps {
  readonly title: string;
  /** Name for screen readers, if it differs from the title. */
  readonly name?: string;
  readonly value: string;
  readonly note?: string;
  readonly isHidden?: boolean;
  /** True if the counter shares a box with other counters. */
  readonly isInside?: boolean;
  onPress(): void;
}

/**
 * Hidden counters return null after both style hooks have run, because React needs the same hooks
 * in the same order on each render. `name` replaces the title only in the label for screen
 * readers, which also carries the value.
 */
function Counter({ title, name = title, value, note, isHidden = false, isInside = false, onPress }: CounterProps) {
  const styles = useStyles(buildPaymentStyles);
  const own = useStyles(buildStyles);
  if (isHidden) return null;
  return (
    <Pressable
      role="button"
      aria-label={`${name}: ${value}`}
      onPress={onPress}
      style={({ pressed }) => [isInside ? own.inside : own.block, pressed && own.pressed]}
    >
      <Text style={styles.section}>{title}</Text>
      <Text style={styles.strong}>{value}</Text>
      {note && <Text style={styles.hint}>{note}</Text>}
    </Pressable>
  );
}

/**
 * `filled` must follow `block` in a style array, since its zero padding overrides the padding
 * there. A `flexBasis` of 280 puts two blocks side by side once the row has 560 plus one gap;
 * below that they wrap.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    blocks: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    block: {
      flexGrow: 1,
      flexBasis: 280,
      maxWidth: '100%',
      minHeight: 52,
      gap: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
    },
    parts: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.md },
    filled: { padding: 0, overflow: 'hidden', backgroundColor: palette.canvas },
    inside: { flexGrow: 1, minHeight: 44, gap: PREMIUM_SPACE.xs },
    pressed: { opacity: 0.7 },
  });
