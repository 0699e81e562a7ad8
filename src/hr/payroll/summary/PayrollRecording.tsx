import { type ComponentType, useDeferredValue } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { PayrollPaymentPanelProps, PayrollPaymentResult } from '@/hr/shell/hrPanelProps';
import type { HrMessage } from '@/hr/shell/hrShell';
import { INSTALLMENT_CHOICES, INSTALLMENTS } from '@/records/payroll/installmentNames';
import {
  installmentPart,
  type PayrollPaymentRow,
  payExclusion,
  paymentRow,
  selectedPayRows,
} from '@/records/payroll/payEligibility';
import { counted, payrollMoney, sumOf } from '@/records/payroll/payrollAmounts';
import { payrollHeadcount } from '@/records/payroll/payrollHeadcount';
import { type PayrollPlanRow, payrollPlanQuery } from '@/records/payroll/planRow';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChip, FilterChipRow, FilterChips } from '@/ui/buttons/FilterChips';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { useRevealed } from '@/ui/keyboard/useRevealed';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { StaysInSight } from '@/ui/lists/StaysInSight';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';

import { InstallmentStatusCard } from './InstallmentStatusCard';
import { exclusionLine } from './installmentTotals';
import { PayrollCorrectionForm } from './PayrollCorrectionForm';
import { PayrollEmployeeCard } from './PayrollEmployeeCard';
import { currentPlan, type PayrollDesk, secondInstallmentOf } from './payrollDesk';
import type { PayrollPlan } from './payrollPlan';
import {
  changeInstallment,
  clearSelection,
  closePayment,
  fix,
  openPayment,
  payOne,
  selectEligible,
  tick,
} from './payrollSelection';
import type { PayFilter, PayrollSort } from './visibleRows';

interface PayrollRecordingProps {
  readonly desk: PayrollDesk;
  readonly plan: PayrollPlan;
  readonly visible: readonly PayrollPlanRow[];
  readonly token: string;
  readonly onMessage: HrMessage;
  readonly PaymentPanel: ComponentType<PayrollPaymentPanelProps>;
}

const HELP =
  'Choose the month and the month-end installment, then select the eligible employees. This records the salaries in the books. No money is sent.';
const PAY_FILTERS: readonly { readonly value: PayFilter; readonly label: string }[] = [
  { value: 'all', label: 'All' },
  { value: 'paid', label: 'Paid' },
  { value: 'partial', label: 'Partially Paid' },
  { value: 'unpaid', label: 'Unpaid' },
];
const SORTS: readonly { readonly value: PayrollSort; readonly label: string }[] = [
  { value: 'name', label: 'Sort by name' },
  { value: 'allocation', label: 'Sort by truck or group' },
];
const INSTALLMENT_CHIPS = INSTALLMENT_CHOICES.map((value) => ({ value, label: INSTALLMENTS[value].title }));

/** Who is on an installment, and who of them is paid now. */
export function PayrollRecording({ desk, plan, visible, token, onMessage, PaymentPanel }: PayrollRecordingProps) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(desk.store);
  const { installment, selected, isPaying, toShow, said } = state;
  const isOld = !currentPlan(state);
  const secondOn = secondInstallmentOf(state);
  const shown = () => desk.change(() => ({ toShow: null }));
  const paymentPanel = useRevealed(toShow === 'payment', shown);
  const correction = useRevealed(toShow === 'correction', shown);
  // Those of another month aren't paid by mistake.
  const payRows = isOld ? [] : selectedPayRows(plan.rows, selected, installment);
  const chosen = !isOld && selected.length === 1 && plan.rows.find(({ employeeId }) => employeeId === selected[0]);
  const onlyOne = chosen ? paymentRow(chosen, installment) : null;

  async function showRecorded(result?: PayrollPaymentResult) {
    // After a reversal, what was said of the payment isn't true any more.
    if (!result) desk.change(() => ({ said: '' }));
    await desk.load();
    const now = desk.store.getState();
    // It would read as if it were of the installment that the user has gone on to.
    if (!result || now.installment !== installment || now.month !== plan.month) return;
    const people = `${counted(result.count, 'employee')}, ${payrollMoney(result.amount)}`;
    desk.change(() => ({
      said:
        result.remainingAfter === 0
          ? 'All matching installments paid. The funding source and receipts were refreshed from saved payments.'
          : `Payment recorded. ${people}. Funding available and receipts now follow the saved batch.`,
    }));
  }

  return (
    <>
      <View style={styles.folds}>
        <PageHead title="Record salaries" help={HELP} />
        <View style={layout.chips}>
          <FilterChips
            label="Installment"
            wraps
            choices={INSTALLMENT_CHIPS}
            chosen={installment}
            onChoose={(next) => desk.change((now) => changeInstallment(now, next, plan.rows))}
          />
        </View>
      </View>
      <InstallmentStatusCard token={token} plan={plan} installment={installment} secondOn={secondOn} />
      <View ref={paymentPanel} style={isPaying && layout.payment}>
        {isPaying && (
          <PaymentPanel
            token={token}
            onMessage={onMessage}
            month={plan.month}
            payrollMonth={plan.periodLabel || plan.month}
            installment={installment}
            installmentDueOn={installment === '15th' ? plan.fifteenthOn : plan.secondInstallmentOn}
            periodStart={plan.periodStart}
            periodEnd={plan.periodEnd}
            query={payrollPlanQuery(plan.month, isOld ? plan.secondInstallmentOn : secondOn)}
            rows={payRows}
            onlyOne={onlyOne}
            onRecorded={showRecorded}
            onCancel={() => desk.change(closePayment)}
          />
        )}
      </View>
      <ListTools desk={desk} />
      <View ref={correction} style={styles.folds}>
        <View style={[styles.row, layout.buttons]}>
          <ActionButton
            tone="plain"
            label="Select All Eligible Employees"
            onPress={() => desk.change(() => selectEligible(visible, installment))}
          />
          <ActionButton
            tone="quiet"
            label="Clear selection"
            disabled={selected.length === 0 && !isPaying}
            onPress={() => desk.change(clearSelection)}
          />
        </View>
        <ExpandableDetails label="Advanced details">
          <Exclusions plan={plan} state={state} />
        </ExpandableDetails>
        <ExpandableDetails
          label="Owner-confirmed correction"
          isOpen={state.isCorrecting}
          onToggle={(isCorrecting) => desk.change(() => ({ isCorrecting }))}
        >
          <PayrollCorrectionForm desk={desk} />
        </ExpandableDetails>
      </View>
      {said !== '' && (
        <Text role="status" style={styles.text}>
          {said}
        </Text>
      )}
      <View style={styles.section}>
        <EmployeeCards desk={desk} visible={visible} secondOn={secondOn} isOld={isOld} />
        <StaysInSight>
          <SelectedForPayment payRows={payRows} onlyOne={onlyOne} onContinue={() => desk.change(openPayment)} />
        </StaysInSight>
      </View>
    </>
  );
}

interface SelectedForPaymentProps {
  readonly payRows: readonly PayrollPaymentRow[];
  readonly onlyOne: PayrollPaymentRow | null;
  onContinue(): void;
}

function SelectedForPayment({ payRows, onlyOne, onContinue }: SelectedForPaymentProps) {
  const styles = useStyles(buildCardPageStyles);
  const { employees } = payrollHeadcount(payRows);
  return (
    <View role="group" aria-label="Selected for payment" style={[styles.card, styles.row, layout.selected]}>
      <View style={layout.words}>
        <Text style={styles.strong}>Selected for payment</Text>
        <Text style={styles.text}>
          {`${employees} eligible employees. ${payrollMoney(sumOf(payRows, ({ remaining }) => remaining))}.`}
        </Text>
      </View>
      {payRows.length === 0 && onlyOne && onlyOne.paid > 0 ? (
        <ActionButton tone="plain" label="Payment history" onPress={onContinue} />
      ) : (
        <ActionButton
          label="Continue"
          accessibilityLabel="Continue to salary payment"
          disabled={payRows.length === 0}
          onPress={onContinue}
        />
      )}
    </View>
  );
}

/** What the list is narrowed to. */
function ListTools({ desk }: Pick<PayrollRecordingProps, 'desk'>) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(desk.store);
  const { change } = desk;
  const { search, filter } = state;
  return (
    <View style={styles.section}>
      <View style={styles.fields}>
        <SearchTextField
          value={search}
          onChangeText={(text) => change(() => ({ search: text }))}
          placeholder="Search name, employee ID, or truck"
          accessibilityLabel="Search payroll by name, employee ID, or truck"
          containerStyle={styles.field}
        />
        <SearchTextField
          value={filter}
          onChangeText={(text) => change(() => ({ filter: text }))}
          placeholder="Filter name, employee ID, or truck"
          accessibilityLabel="Filter payroll by name, employee ID, or truck"
          containerStyle={styles.field}
        />
      </View>
      <View style={[layout.chips, layout.groups]}>
        <FilterChips
          label="Paid or unpaid"
          wraps
          choices={PAY_FILTERS}
          chosen={state.payFilter}
          onChoose={(payFilter) => change(() => ({ payFilter }))}
        />
        <FilterChips
          label="Order"
          wraps
          choices={SORTS}
          chosen={state.sort}
          onChoose={(sort) => change(() => ({ sort }))}
        />
        <FilterChipRow label="Who else is listed" wraps>
          <FilterChip
            label={state.onlyMissingSalary ? 'Showing salary missing only' : 'Salary missing'}
            selected={state.onlyMissingSalary}
            onPress={() => change((now) => ({ onlyMissingSalary: !now.onlyMissingSalary }))}
          />
          <FilterChip
            label={state.withQa ? 'Showing QA/test records' : 'Include QA/test records'}
            selected={state.withQa}
            onPress={() => change((now) => ({ withQa: !now.withQa }))}
          />
          {filter !== '' && <FilterChip label="Clear filters" onPress={() => change(() => ({ filter: '' }))} />}
        </FilterChipRow>
      </View>
    </View>
  );
}

interface ExclusionsProps {
  readonly plan: PayrollPlan;
  readonly state: Pick<ReturnType<PayrollDesk['store']['getState']>, 'installment' | 'selected'>;
}

/** Who can't be paid with this installment, and why. */
function Exclusions({ plan, state: { installment, selected } }: ExclusionsProps) {
  const styles = useStyles(buildCardPageStyles);
  const excluded = plan.rows.filter((row) => installmentPart(row, installment) && payExclusion(row, installment));
  return (
    <View>
      <Text style={styles.text}>{`Excluded employees: ${excluded.length}`}</Text>
      <Text style={styles.text}>{payrollHeadcount(selectedPayRows(plan.rows, selected, installment)).copy}</Text>
      <ShownInParts
        items={excluded}
        renderItem={(row) => (
          <Text key={row.employeeId} style={styles.hint}>
            {exclusionLine(row, installment)}
          </Text>
        )}
      />
    </View>
  );
}

interface EmployeeCardsProps {
  readonly desk: PayrollDesk;
  readonly visible: readonly PayrollPlanRow[];
  readonly secondOn: string;
  readonly isOld: boolean;
}

function EmployeeCards({ desk, visible: found, secondOn, isOld }: EmployeeCardsProps) {
  // The next letter doesn't wait for the cards.
  const visible = useDeferredValue(found);
  const styles = useStyles(buildCardPageStyles);
  const { selected, installment, notes, toShow, employeeId } = useStore(desk.store);
  const returnedTo = toShow === 'employee' ? employeeId : '';
  const chosen = new Set(selected);
  const onCheck = (row: PayrollPlanRow) => desk.change((now) => tick(now, row));
  const onPay = (row: PayrollPlanRow) => desk.change((now) => payOne(now, row));
  const onFix = (row: PayrollPlanRow) => desk.change((now) => fix(now, row));
  const onReturned = () => desk.change(() => ({ toShow: null }));
  if (visible.length === 0) return <Text style={styles.text}>Nobody in this month fits the search and filters.</Text>;
  return (
    <View role="group" aria-label="Employees" style={layout.cards}>
      <ShownInParts
        items={visible}
        renderItem={(row) => (
          <PayrollEmployeeCard
            key={row.employeeId}
            row={row}
            checked={chosen.has(row.employeeId)}
            {...notes.value?.get(row.employeeId)}
            secondOn={secondOn}
            installment={installment}
            isOld={isOld}
            isReturnedTo={row.employeeId === returnedTo}
            onReturned={onReturned}
            onCheck={onCheck}
            onPay={onPay}
            onFix={onFix}
            onSlip={desk.openSlip}
          />
        )}
      />
    </View>
  );
}

const layout = StyleSheet.create({
  // The rows of chips have an edge of their own.
  chips: { flexShrink: 1, marginHorizontal: -PREMIUM_SPACE.md },
  groups: { flexDirection: 'row', flexWrap: 'wrap' },
  buttons: { maxWidth: '100%' },
  cards: { gap: PREMIUM_SPACE.sm },
  // Its place is brought into view while its code is still on the way.
  payment: { minHeight: 200 },
  selected: { justifyContent: 'space-between' },
  words: { flexGrow: 1, flexShrink: 1, flexBasis: 140 },
});
