import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import { sumBillsToPay } from '@/records/payroll/billPayment';
import {
  type HrMonthlyExpenseRow,
  MONTHLY_BILL_CATEGORIES,
  MONTHLY_BILL_STATUSES,
  monthlyBillLines,
} from '@/records/payroll/monthlyBills';
import { sumWholeShillings } from '@/records/payroll/payrollAmounts';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { BillCard } from './BillCard';
import { BillPaymentForm } from './BillPaymentForm';
import { BillsWithPayment } from './BillsWithPayment';
import { buildMonthlyBillsView, createMonthlyBillsViewModel } from './monthlyBillsViewModel';

interface HrMonthlyExpensePanelProps {
  readonly token: string;
  readonly canPay: boolean;
  readonly onMessage: ShowHrMessage;
}

const HELP =
  'These are the saved allocation costs for the month. Rent, office, and system stay in this list. A saved allocation is not an unpaid bill until a matching company expense exists.';

/** The monthly costs that HR has set up. Those that have a bill can be paid here. */
export function HrMonthlyExpensePanel({ token, canPay, onMessage }: HrMonthlyExpensePanelProps) {
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => createMonthlyBillsViewModel(token, onMessage));
  useAutoReload(viewModel);
  const state = useStore(viewModel.store);
  const { read, month, category, status, search, selected } = state;
  const { inView, toPay } = buildMonthlyBillsView(state);
  const shown = read.value;
  const total = sumBillsToPay(toPay);
  const money = formatMoneyWhole;
  const sums = shown && {
    paid: sumWholeShillings(inView, (bill) => bill.paid),
    unpaid: sumWholeShillings(inView, ({ isPayable, outstanding }) => (isPayable ? outstanding : 0)),
  };
  return (
    <View role="group" aria-label="HR monthly expenses" style={styles.section}>
      <PageHead title="HR monthly expenses" help={HELP} />
      <View style={[styles.fields, BOTTOM]}>
        <FormTextField
          label="Month YYYY-MM"
          autoCapitalize="none"
          maxLength={7}
          value={month}
          onChangeText={viewModel.typeMonth}
          containerStyle={MONTH}
        />
        <View style={styles.field}>
          <SearchTextField
            placeholder="Search expense, category, or group"
            value={search}
            onChangeText={(text) => viewModel.filter({ search: text })}
          />
        </View>
      </View>
      <View style={styles.chips}>
        <FilterChips
          label="Category"
          wraps
          choices={MONTHLY_BILL_CATEGORIES}
          chosen={category}
          onChoose={(next) => viewModel.filter({ category: next })}
        />
        <FilterChips
          label="Status"
          wraps
          choices={MONTHLY_BILL_STATUSES}
          chosen={status}
          onChoose={(next) => viewModel.filter({ status: next })}
        />
      </View>
      {read.status === 'loading' && <Text style={styles.hint}>Loading…</Text>}
      <ReadFailure message={read.message} onRetry={viewModel.load} />
      {shown && shown.month !== month && (
        <Text style={styles.message}>{`These are still the expenses of ${shown.month}.`}</Text>
      )}
      {shown && sums && (
        <BillsWithPayment
          count={canPay ? toPay.length : 0}
          payment={
            canPay ? (
              <BillPaymentForm
                token={token}
                form={state}
                presses={viewModel.form}
                total={total}
                onMessage={onMessage}
              />
            ) : (
              <Text style={styles.hint}>Payment confirmation is limited to payroll recording roles.</Text>
            )
          }
        >
          <Text style={styles.text}>
            {`Configured ${money(shown.totals.amount)} · allocated ${money(shown.totals.allocated)} · paid ${money(sums.paid)} · unpaid bills ${money(sums.unpaid)} · held ${money(shown.totals.held)}`}
          </Text>
          <Text style={styles.strong}>
            {`Showing ${inView.length}. Selected ${toPay.length} · ${money(total)}. Preview does not pay.`}
          </Text>
          {inView.length === 0 && <Text style={styles.hint}>No HR monthly expense matches this search.</Text>}
          <ShownInParts
            items={inView}
            renderItem={(bill) => (
              <BillCard
                key={bill.id}
                title={cardTitle(bill, selected.has(bill.id))}
                lines={monthlyBillLines(bill)}
                outstanding={bill.outstanding}
                isSelected={selected.has(bill.id)}
                isPayable={bill.isPayable}
                onPress={() => viewModel.pick(bill)}
              />
            )}
          />
        </BillsWithPayment>
      )}
    </View>
  );
}

function cardTitle({ name, isPayable }: HrMonthlyExpenseRow, isSelected: boolean): string {
  return `${isPayable ? (isSelected ? 'Selected' : 'Not selected') : 'Not payable'} · ${name}`;
}

const BOTTOM = { alignItems: 'flex-end' } as const;
const MONTH = { width: 160 };
