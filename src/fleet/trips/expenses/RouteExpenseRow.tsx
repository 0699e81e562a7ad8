import { StyleSheet, View } from 'react-native';

import { useAuth } from '@/core/session/useAuth';
import { accentTextColour } from '@/core/theme/accentTextColour';
import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { canDeleteExpenseOrInvoice, canEditRecords } from '@/navigation/roles/recordRights';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { isClosedRoute } from '../cards/routeCardValues';
import type { ExpenseRecordProps } from '../cards/tripRecordProps';
import { useScrollTarget } from '../cards/useScrollTarget';
import { reopenTripRoute } from '../forms/reopenRoute';
import { getRunningTripChange } from '../forms/sendTripChange';
import { expenseRowId } from '../records/recordIdentity';
import { createPremiumStyles } from '../screen/tripsStyles';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { deleteRouteExpense, expenseChangeKeys, startRouteExpenseEdit } from './expenseFormActions';
import { RouteExpenseReviewCard } from './RouteExpenseReviewCard';

const ExpenseEditForm = createLazyComponent(async () => (await import('./ExpenseForms')).ExpenseEditForm);

interface RouteExpenseRowProps extends ExpenseRecordProps {
  readonly index: number;
}

/** One expense of a route with its buttons. "View expense" puts a frame around it. */
export function RouteExpenseRow({ index, ...of }: RouteExpenseRowProps) {
  const { expense, route } = of;
  const viewModel = useTripsViewModel();
  const styles = useStyles(buildStyles);
  const { cell } = useStyles(createPremiumStyles);
  const { currentRole } = useAuth();
  const id = expenseRowId(expense);
  const frame = useScrollTarget(id);
  const busy = useTripsState(getRunningTripChange);
  const { isChosen, isEdited } = useTripsState(({ highlightedExpenseId, forms }) => ({
    isChosen: id !== '' && highlightedExpenseId === id,
    isEdited: id !== '' && forms.editedExpense !== null && expenseRowId(forms.editedExpense) === id,
  }));
  const mayEdit = canEditRecords(currentRole, true);
  return (
    <View ref={frame} style={[cell, isEdited && styles.wholeLine, isChosen && styles.chosen]}>
      <RouteExpenseReviewCard
        expense={expense}
        index={index}
        closedRecord={isClosedRoute(route)}
        allowEdit={mayEdit && !isEdited}
        allowDelete={canDeleteExpenseOrInvoice(currentRole, true)}
        mutating={busy === expenseChangeKeys.edit(id) || busy === expenseChangeKeys.remove(id)}
        locked={busy !== ''}
        onView={id ? () => viewModel.write({ highlightedExpenseId: id }) : undefined}
        onEdit={id ? () => startRouteExpenseEdit(viewModel, expense) : undefined}
        onReopen={mayEdit ? () => void reopenTripRoute(viewModel, of) : undefined}
        onDelete={id ? () => void deleteRouteExpense(viewModel, of) : undefined}
        onMoved={id ? () => void viewModel.tripChanged(of.trip) : undefined}
        footer={isEdited && <ExpenseEditForm {...of} />}
      />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    wholeLine: { flexBasis: '100%' },
    chosen: { borderWidth: 2, borderColor: accentTextColour(palette), borderRadius: 10 },
  });
