import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { fundingMoney } from '@/hr/funding/fundingLists';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import { sumBillsToPay } from '@/records/payroll/billPayment';
import type { PayrollObligation } from '@/records/payroll/obligations';
import { sumWholeShillings } from '@/records/payroll/payrollAmounts';
import { ActionButton } from '@/ui/buttons/ActionButton';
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
import {
  formatObligationAmount,
  formatObligationAmountTyping,
  type OwnerAndTruckNames,
  obligationLines,
  obligationTitle,
  PAID_FILTER_OPTIONS,
} from './obligations';
import { buildObligationsView, createObligationsViewModel, type ObligationsViewModel } from './obligationsViewModel';

interface PersonalRentPayPanelProps {
  readonly token: string;
  readonly onMessage: ShowHrMessage;
  /** Leaves out rent, because the company's rent is listed under the monthly expenses. */
  readonly personalOnly?: boolean;
}

const PERSONAL_HINT =
  'Only genuine personal expenses. Company rent, system, and office stay on HR monthly expenses. Owner-personal treatment is unchanged. Selecting a row does not move money.';
const RENT_HINT =
  'Select the expenses, choose a bank or supplier, review, then confirm. These are not salary payments and they are not allocated to trucks. A personal record that mentions rent or yard stays personal. No money is sent.';

/** Personal expenses and recorded rent. Each can be paid in full or in part. */
export function PersonalRentPayPanel({ token, onMessage, personalOnly = false }: PersonalRentPayPanelProps) {
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => createObligationsViewModel(token, personalOnly, onMessage));
  useAutoReload(viewModel);
  const state = useStore(viewModel.store);
  const { rows, status, search } = state;
  const { inView, toPay, names } = buildObligationsView(state);
  const personal = inView.filter(({ kind }) => kind !== 'rent');
  const total = sumBillsToPay(toPay);
  // Shows a dash instead of the total if one of the amounts isn't a number.
  const totalWords = fundingMoney(total);
  const money = formatMoneyWhole;
  const title = personalOnly ? 'Personal expenses' : 'Pay personal expenses and rent';
  return (
    <View role="group" aria-label={title} style={styles.section}>
      <PageHead title={title} help={personalOnly ? PERSONAL_HINT : RENT_HINT} />
      <SearchTextField
        placeholder="Search name, description, owner, or truck"
        value={search}
        onChangeText={(text) => viewModel.filter({ search: text })}
      />
      <FilterChips
        withoutMargin
        label="Status"
        wraps
        choices={PAID_FILTER_OPTIONS}
        chosen={status}
        onChoose={(next) => viewModel.filter({ status: next })}
      />
      {rows.status === 'loading' && <Text style={styles.hint}>Loading…</Text>}
      <ReadFailure message={rows.message} onRetry={viewModel.load} />
      {rows.value && (
        <BillsWithPayment
          count={toPay.length}
          payment={
            <BillPaymentForm
              token={token}
              form={state}
              presses={viewModel.form}
              total={total}
              summary={`Selected ${toPay.length}. Total ${totalWords}.`}
              onMessage={onMessage}
            />
          }
        >
          <View style={styles.links}>
            <ActionButton label="Select all eligible" tone="quiet" onPress={viewModel.selectAll} />
            <ActionButton
              label="Clear"
              tone="quiet"
              accessibilityLabel="Clear the selection"
              onPress={() => viewModel.form.change({ selected: new Set() })}
            />
          </View>
          <Text style={styles.strong}>
            {`Showing ${personal.length}. Selected ${toPay.length} · ${totalWords}. Paid in view ${money(sumWholeShillings(personal, ({ paid }) => paid))}. Unpaid in view ${money(sumWholeShillings(personal, ({ outstanding }) => outstanding))}.`}
          </Text>
          {!personalOnly && <Text style={styles.strong}>Personal expenses</Text>}
          {personal.length === 0 && <Text style={styles.hint}>No personal expense matches this search.</Text>}
          <ObligationCards viewModel={viewModel} rows={personal} names={names} />
          {!personalOnly && (
            <Rent viewModel={viewModel} rows={inView.filter(({ kind }) => kind === 'rent')} names={names} />
          )}
        </BillsWithPayment>
      )}
    </View>
  );
}

interface ObligationCardsProps {
  readonly viewModel: ObligationsViewModel;
  readonly rows: readonly PayrollObligation[];
  readonly names: OwnerAndTruckNames;
}

function Rent({ rows, ...shared }: ObligationCardsProps) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <>
      <Text style={styles.strong}>Rent</Text>
      {rows.length === 0 && (
        <Text style={styles.hint}>No unpaid recorded rent. Company RENT YARD is listed under HR monthly expenses.</Text>
      )}
      <ObligationCards rows={rows} {...shared} />
    </>
  );
}

function ObligationCards({ viewModel, rows, names }: ObligationCardsProps) {
  const { selected, typed } = useStore(viewModel.store);
  return (
    <ShownInParts
      items={rows}
      renderItem={(row) => {
        const isSelected = selected.has(row.id);
        const isPayable = row.outstanding > 0;
        return (
          <BillCard
            key={row.id}
            title={obligationTitle(row, isSelected)}
            lines={obligationLines(row, names)}
            outstanding={row.outstanding}
            isSelected={isSelected}
            isPayable={isPayable}
            onPress={() => isPayable && viewModel.form.toggle(row.id)}
          >
            {isSelected && isPayable && (
              <FormTextField
                placeholder="Amount"
                accessibilityLabel={`Amount, ${row.beneficiary}`}
                number="whole"
                value={formatObligationAmount(row, typed)}
                onChangeText={(text) => viewModel.typeAmount(row.id, formatObligationAmountTyping(text))}
                containerStyle={AMOUNT}
              />
            )}
          </BillCard>
        );
      }}
    />
  );
}

const AMOUNT = { maxWidth: 240 };
