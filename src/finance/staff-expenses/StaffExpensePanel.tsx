import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useNewVisit } from '@/core/navigation/newVisit';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { Spinner } from '@/ui/icons/Spinner';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { ExpenseEntryForm } from './ExpenseEntryForm';
import { PaymentApprovals, TransferApprovals } from './MoneyApprovalCards';
import { StaffExpenseCard } from './StaffExpenseCard';
import { EXPENSE_STATUS_FILTERS, type ExpenseStatusFilter, formatWholeOrZero } from './staffExpenseLine';
import { getStaffExpensePermissions, messageAboveLists } from './staffExpenseState';
import { createStaffExpenseViewModel, type StaffExpenseViewModel } from './staffExpenseViewModel';
import { TransferRequestForm } from './TransferRequestForm';

type PanelProps = AppScreenProps['StaffExpensePanel'];

/** Office staff enter supplier expenses here, and managers approve them. */
export function StaffExpensePanel({ token, currentRole }: PanelProps) {
  const rights = getStaffExpensePermissions(currentRole);
  return token ? <Expenses key={JSON.stringify(rights)} token={token} currentRole={currentRole} /> : null;
}

function Expenses({ token, currentRole }: PanelProps) {
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => createStaffExpenseViewModel(token, getStaffExpensePermissions(currentRole)));
  useAutoReload(viewModel);
  useNewVisit(() => void viewModel.showLines('waiting_approval'));
  const known = useStore(viewModel.store, ({ waiting }) => waiting);
  const { isCompact } = useLayoutBreakpoint();
  const figures = known ? `${known.count} · ${formatWholeOrZero(known.total)} TZS` : '—';
  const waiting = `Waiting expense approval: ${figures}.`;
  const money = (
    <>
      <PaymentApprovals viewModel={viewModel} />
      <TransferApprovals viewModel={viewModel} />
    </>
  );
  return (
    <FormScrollView style={styles.screen} contentContainerStyle={styles.content}>
      <PageHead
        title="Supplier expenses, payments and transfers"
        help={`Expense approval, Payment approval and Balance transfer approval are separate. ${waiting} One request can hold several lines. The request shows the requester and truck from when it was made. Each line has its own truck or trip to charge.`}
      />
      <View style={styles.halves}>
        {viewModel.rights.enters && (
          <View style={styles.half}>
            <ExpenseEntryForm viewModel={viewModel} token={token} />
            {isCompact ? (
              <ExpandableDetails label="Request a balance transfer">
                <TransferRequestForm viewModel={viewModel} />
              </ExpandableDetails>
            ) : (
              <TransferRequestForm viewModel={viewModel} />
            )}
          </View>
        )}
        <View style={styles.half}>
          <Text style={styles.strong}>{waiting}</Text>
          <Lines viewModel={viewModel} token={token} />
          {viewModel.rights.enters && money}
        </View>
        {!viewModel.rights.enters && <View style={styles.half}>{money}</View>}
      </View>
    </FormScrollView>
  );
}

/** The label for "waiting_approval" is "Waiting Approval". */
const FILTERS = EXPENSE_STATUS_FILTERS.map((value) => ({
  value,
  label: value.replace(/(^|_)([a-z])/g, (_all, gap: string, letter: string) => (gap && ' ') + letter.toUpperCase()),
}));

function Lines({ viewModel, token }: { readonly viewModel: StaffExpenseViewModel; readonly token: string }) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(viewModel.store);
  const { filter, lines } = state;
  return (
    <>
      <View style={layout.filters}>
        <FilterChips<ExpenseStatusFilter>
          wraps
          label="Status"
          choices={FILTERS}
          chosen={filter}
          onChoose={(chosen) => void viewModel.showLines(chosen)}
        />
      </View>
      <Notice message={messageAboveLists(state)} />
      <ReadFailure message={lines.message} onRetry={viewModel.load} />
      {lines.status === 'loading' && <Spinner />}
      {lines.status === 'ready' && lines.value.length === 0 && (
        <Text style={styles.hint}>There are no expenses in this list.</Text>
      )}
      <ShownInParts
        key={filter}
        items={lines.value ?? []}
        renderItem={(line) => <StaffExpenseCard key={line.id} viewModel={viewModel} token={token} line={line} />}
      />
    </>
  );
}

/** Aligns the filter chips with the cards. */
const layout = StyleSheet.create({ filters: { marginHorizontal: -PREMIUM_SPACE.md } });
