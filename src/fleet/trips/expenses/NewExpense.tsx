/*
 * Shows the button that opens or cancels the new expense form of a route, and the form itself
 * below it while it is open.
 */
import { ActionButton } from '@/ui/buttons/ActionButton';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import type { RouteRecordProps } from '../cards/tripRecordProps';
import { getRunningTripChange } from '../forms/sendTripChange';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { closeNewExpenseForm, openNewExpenseForm } from './expenseFormActions';

/**
 * The form's module is imported on demand, which keeps it and its pickers out of the first load of
 * this button.
 */
const NewExpenseForm = createLazyComponent(async () => (await import('./ExpenseForms')).NewExpenseForm);

export function NewExpense(of: RouteRecordProps) {
  const { routeId } = of;
  const viewModel = useTripsViewModel();
  // One route id is stored for the whole screen, so opening the form on one route closes it on
  // another.
  const isOpen = useTripsState(({ forms }) => forms.newExpenseRouteId === routeId);
  const isBusy = useTripsState((state) => getRunningTripChange(state) !== '');
  return (
    <>
      <ActionButton
        label={isOpen ? 'Cancel' : 'Add expense'}
        accessibilityLabel={isOpen ? 'Cancel new expense' : undefined}
        tone="plain"
        disabled={isBusy}
        style={{ alignSelf: 'flex-start' }}
        onPress={() => (isOpen ? closeNewExpenseForm(viewModel) : void openNewExpenseForm(viewModel, routeId))}
      />
      {isOpen && <NewExpenseForm {...of} />}
    </>
  );
}
