import { ActionButton } from '@/ui/buttons/ActionButton';
import { lazyPart } from '@/ui/lazy/lazyPart';

import type { RoutePieceProps } from '../cards/pieceProps';
import { changeBeingSent } from '../forms/sendTripChange';
import { useTrips, useTripsViewModel } from '../screen/useTrips';
import { closeExpenseForm, openExpenseForm } from './expenseWrites';

const NewExpenseForm = lazyPart(async () => (await import('./ExpenseForms')).NewExpenseForm);

export function NewExpense(of: RoutePieceProps) {
  const { routeId } = of;
  const viewModel = useTripsViewModel();
  const isOpen = useTrips(({ forms }) => forms.newExpenseRouteId === routeId);
  const isBusy = useTrips((state) => changeBeingSent(state) !== '');
  return (
    <>
      <ActionButton
        label={isOpen ? 'Cancel' : 'Add expense'}
        accessibilityLabel={isOpen ? 'Cancel new expense' : undefined}
        tone="plain"
        disabled={isBusy}
        style={{ alignSelf: 'flex-start' }}
        onPress={() => (isOpen ? closeExpenseForm(viewModel) : void openExpenseForm(viewModel, routeId))}
      />
      {isOpen && <NewExpenseForm {...of} />}
    </>
  );
}
