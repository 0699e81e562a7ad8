/*
 * Puts together the month page: warnings at the top, then the installment cards, the payment
 * methods, the posting status and the folded audit and import details. All figures come from one
 * summary object, which is handed down unchanged. The page keeps only what is opened or about to
 * be scrolled to. Buttons that point at a set of employees report a title or key and the ids
 * through onFocus, and what happens with them is up to the parent.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import type { OctoberControlPanelProps } from '@/hr/shell/hrPanelProps';
import type { PayKind } from '@/records/payroll/installmentNames';
import {
  type ControlInstallmentCard,
  type CountedIds,
  idsOf,
  type MonthControlSummary,
} from '@/records/payroll/monthControl';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { MonthControlCards } from './MonthControlCards';
import {
  buildUnapprovedAmountLines,
  buildWorkbookImportLines,
  gapBanner,
  monthNameWithoutYear,
  testPayrollMessage,
} from './monthControlTexts';
import { PaymentMethodsTable } from './PaymentMethodsTable';

/**
 * canPay falls back to false, so a caller that leaves it out gets no Pay buttons even if it passes
 * onPay.
 */
interface MonthOverviewProps extends Pick<OctoberControlPanelProps, 'onFocus' | 'canPay' | 'onPay'> {
  readonly summary: MonthControlSummary;
}

/**
 * The keys that onFocus receives when a card is toggled. The Record type makes a new PayKind a
 * compile error until it has a key here.
 */
const CARD_KEYS: Readonly<Record<PayKind, string>> = {
  '15th': 'fifteenth',
  'month-end': 'month-end',
  monthly: 'monthly',
};

/**
 * Shows the month's scheduled, paid and outstanding salaries, and employees whose figures need a check. Changes
 * nothing.
 */
export function MonthOverview({ summary, onFocus, canPay = false, onPay }: MonthOverviewProps) {
  const styles = useStyles(buildCardPageStyles);
  // One value for all cards, so opening a card closes the one that was open before.
  const [opened, setOpened] = useState<PayKind | null>(null);
  const [isReviewOpen, setReviewOpen] = useState(false);
  // Kept apart from isReviewOpen: this is a single request to scroll, while the other says whether
  // the section is unfolded. Unfolding the section by hand therefore does not ask for a scroll.
  const [isReviewWanted, setReviewWanted] = useState(false);
  // The callback clears the request, so that a later press on "Review" changes it from false to
  // true again.
  const review = useScrollIntoView(isReviewWanted, () => setReviewWanted(false));
  const { workbook, discrepancy, posting } = summary;

  // Pressing the button of the opened card closes it, and pressing another one switches to that
  // card.
  function toggle(card: ControlInstallmentCard) {
    setOpened(card.kind === opened ? null : card.kind);
    // People still to be paid take precedence. With 3 outstanding and 40 paid, the 3 are passed
    // on; with none outstanding, the 40 are.
    const people = card.outstandingPeople.length > 0 ? card.outstandingPeople : card.paidPeople;
    // Runs on closing as well as on opening, so the parent's focus stays on this installment after
    // its details are hidden.
    onFocus?.(CARD_KEYS[card.kind], idsOf(people));
  }

  return (
    <>
      <Text role="heading" style={styles.heading}>
        {summary.period}
      </Text>
      {workbook.unconfirmedCount > 0 && (
        <Alert
          text={`${workbook.unconfirmedCount} workbook rows need identity confirmation`}
          action="Review"
          onPress={() => {
            // Both states are set in one event, so React renders them together and the section is
            // already unfolded when the scroll is requested.
            setReviewOpen(true);
            setReviewWanted(true);
            // Passes null instead of a list of employee ids, unlike the other calls to onFocus on
            // this page.
            onFocus?.('Workbook rows awaiting identity confirmation', null);
          }}
        />
      )}
      {discrepancy && (
        <Alert
          text={`${discrepancy.count} employees still have an installment total that does not match take-home (${formatMoneyWhole(discrepancy.amount)}). Salaries were not changed to force a match.`}
          action="View affected employees"
          onPress={
            onFocus &&
            (() => {
              // Closes the details of any card, so that its people are not listed while the focus
              // is on the affected employees.
              setOpened(null);
              onFocus('People whose installment total still differs from take-home', discrepancy.ids);
            })
          }
        />
      )}
      <MonthControlCards cards={summary.cards} opened={opened} onToggle={toggle} onPay={canPay ? onPay : undefined} />
      <PaymentMethodsTable summary={summary} onFocus={onFocus} />
      {posting && (
        <Text style={styles.text}>
          {`Month-end posting ${posting.status}. Next run ${posting.nextRun}. Last run ${posting.lastRun}. Posted ${formatMoneyWhole(posting.posted)}. Unpaid net not posted ${formatMoneyWhole(posting.accrual)}. Blocked ${posting.blocked}. ${posting.note}`}
        </Text>
      )}
      <View>
        <ExpandableDetails label="Reconciliation / Audit details">
          <Audit summary={summary} onFocus={onFocus} />
        </ExpandableDetails>
        <View ref={review}>
          <ExpandableDetails
            label="Review / import details"
            openLabel="Hide review details"
            isOpen={isReviewOpen}
            onToggle={setReviewOpen}
          >
            <Lines lines={buildWorkbookImportLines(summary)} />
          </ExpandableDetails>
        </View>
      </View>
    </>
  );
}

interface AlertProps {
  readonly text: string;
  readonly action: string;
  /**
   * When undefined, the warning is shown without a button. This happens to the discrepancy warning
   * if the parent gives no onFocus.
   */
  readonly onPress: (() => void) | undefined;
}

function Alert({ text, action, onPress }: AlertProps) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View style={[styles.card, styles.taken, styles.row]}>
      <Text style={[styles.message, { flexShrink: 1 }]}>{text}</Text>
      {onPress && <ActionButton tone="quiet" label={action} onPress={onPress} />}
    </View>
  );
}

/**
 * Each line serves as its own React key, so the lines of one call have to differ from each other.
 */
function Lines({ lines }: { readonly lines: readonly string[] }) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View>
      {lines.map((line) => (
        <Text key={line} style={styles.text}>
          {line}
        </Text>
      ))}
    </View>
  );
}

/**
 * Shows the historical and test record notes, buttons for three sets of employees, and the gross
 * breakdown. The buttons only report to onFocus, so the whole row is left out without it.
 */
function Audit({ summary, onFocus }: Pick<MonthOverviewProps, 'summary' | 'onFocus'>) {
  const styles = useStyles(buildCardPageStyles);
  const { payroll, unallocated, withoutLine, archivedHidden } = summary;
  const month = monthNameWithoutYear(summary);
  // The label goes on the button together with the count, and the title goes to onFocus and serves
  // as React key. For October, a withoutLine count of 4 gives the button "No October payroll line
  // (4)".
  const lists: readonly (readonly [label: string, title: string, people: CountedIds])[] = [
    ['Calculated, no allocation', `Calculated ${month} employees with no allocation`, unallocated],
    [`No ${month} payroll line`, `Employees with no ${month} payroll line`, withoutLine],
    ['Archived records', 'Archived records with no allocation', archivedHidden],
  ];
  return (
    <View style={styles.section}>
      <Text role="heading" style={styles.heading}>
        Historical records
      </Text>
      <Lines lines={buildUnapprovedAmountLines(summary)} />
      <Text role="heading" style={styles.heading}>
        Test records
      </Text>
      <Lines lines={[testPayrollMessage(summary)]} />
      {onFocus && (
        <View style={styles.row}>
          {lists.map(([label, title, { count, ids }]) => (
            <ActionButton key={title} tone="plain" label={`${label} (${count})`} onPress={() => onFocus(title, ids)} />
          ))}
        </View>
      )}
      <ExpandableDetails label="View gross breakdown" openLabel="Hide gross breakdown">
        <Lines
          lines={[
            `Gross ${formatMoneyWhole(payroll.gross)} · NSSF ${formatMoneyWhole(payroll.nssf)} · loans ${formatMoneyWhole(payroll.loan)} · other ${formatMoneyWhole(payroll.other)} · take-home ${formatMoneyWhole(payroll.net)}`,
            `Non-employee costs ${formatMoneyWhole(summary.nonEmployeeCosts)}`,
            gapBanner(summary),
          ]}
        />
      </ExpandableDetails>
    </View>
  );
}
